import type { BasicKind, Excretion, Play, RecordKind, Slot, Visit } from '../../../api/diary'

interface Timed {
  /** Unix seconds as text. */
  record_ts: string
}
interface Dated {
  /** "YYYYMMDD". */
  dateymd: string
}

/** What each kind of record needs to be written. */
interface Fields extends Record<BasicKind, Timed & { msg_json: Slot[] }> {
  treatment: Timed & Visit
  playplay: Timed & Play
  pupuniao: Timed & Excretion
  /** A remark for everything that was done that day. */
  cleaningcare: Dated & { cleaning_care_type_list: Record<string, string> }
  cleaningdisinf: Dated & { cleaning_disinf_type_list: Record<string, string> }
  insectrepellent: Dated & { irtype_list: string[] }
  vaccinum: Dated & { irtype_list: string[] }
  /** Kilograms. */
  weight: Timed & { weight: number }
}

/** A record that was read from a sentence, with all that its kind needs. */
export type ParsedRecord<K extends RecordKind = RecordKind> = {
  [Each in K]: Fields[Each] & { input_type: Each; petid: number }
}[K]
