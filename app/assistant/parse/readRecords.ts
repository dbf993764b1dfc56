import type { ParsedRecord } from '../../../api/sentences'
import { convertYYYYMMDDToYYYY_MM_DD } from '../../core/values/dates'
import { generateRequestId } from '../../core/requests/globalData'
import { newRecord } from '../../diary/editor/newRecord'
import type { BasicKind, RecordKind } from '../../diary/kinds'
import type { NewContents, NewRecord } from '../../diary/record'
import { moveTime, readTime } from '../../diary/recordTime'
import { fromSlots } from '../../diary/slots'
import { kindOf } from '../kindNames'

/** A record that was read out of a sentence and isn't written yet. */
export interface Proposal {
  /** Goes with it wherever it goes, also to the host: however often it is sent, it stands in the diary once. */
  readonly key: string
  readonly petId: number
  /** Missing where the app can't tell what it is to be. */
  readonly record?: NewRecord
  /** What the host calls its kind. */
  readonly kindName: string
  /** Why the host didn't take it. */
  readonly failure?: string
}

type Reader<K extends RecordKind> = (given: ParsedRecord, list: readonly unknown[]) => NewContents[K][]

const text = (value: unknown) => String(value ?? '').trim()
const names = (list: readonly unknown[]) => list.map(text).filter(Boolean)
const taken = <K extends BasicKind>(kind: K, list: readonly unknown[]) => [fromSlots(kind, list.length ? list : [''])!]
/** What was done together is remarked on, changed and deleted one by one. */
const eachDone = (remarks: Record<string, string> = {}) =>
  Object.entries(remarks).map(([name, remark]) => ({ name: name.replace('剔脚毛', '剃脚毛'), remark: text(remark) }))
const given = ({ irtype_list }: ParsedRecord, list: readonly unknown[]) => [{ names: names(irtype_list ?? list) }]

const readers: { [K in RecordKind]: Reader<K> } = {
  eat: (_, list) => taken('eat', list),
  drink: (_, [type, amount, ...rest]) => taken('drink', [type, amount || '适中', ...rest]),
  health: (_, list) => taken('health', list),
  medication: (_, list) => taken('medication', list),
  treatment: ({ hospitalname, doctorconclusion, doctortreatment, cat_health_indicators }, [remark]) => [
    {
      hospitalname: text(hospitalname),
      doctorconclusion: text(doctorconclusion),
      doctortreatment: text(doctortreatment ?? remark),
      cat_health_indicators: Object.fromEntries(
        Object.entries(cat_health_indicators ?? {}).filter(([, results]) => results && typeof results === 'object'),
      ),
    },
  ],
  playplay: ({ msg_json, ...said }, list) => {
    const { playtype = list[0], playname = list[1] } = { ...(list.length ? {} : (msg_json as object)), ...said }
    return [{ playtype: text(playtype), playname: text(playname) }]
  },
  pupuniao: ({ urinevolume, pupu, notes }, list) => [
    {
      urinevolume: text(urinevolume ?? list[0]),
      pupu: text(pupu ?? list[1]),
      notes: text(notes ?? list[2]),
    },
  ],
  cleaningcare: ({ cleaning_care_type_list }) => eachDone(cleaning_care_type_list),
  cleaningdisinf: ({ cleaning_disinf_type_list }) => eachDone(cleaning_disinf_type_list),
  insectrepellent: given,
  vaccinum: given,
  weight: ({ weight }, [first]) => {
    const kilograms = Math.round(Number(weight ?? first) * 10) / 10
    return [{ weight: kilograms > 0 ? kilograms : undefined }]
  },
}

/** In the form that the kind has: a second, or only a day. What nobody said is now. */
function timeOf(kind: RecordKind, { record_ts = '', dateymd = '' }: ParsedRecord) {
  const now = newRecord(kind).time
  const said = readTime(record_ts)
  const day = readTime(dateymd)?.day
  if (now.length === 8) return day ?? said?.day ?? now
  if (said?.clock) return String(record_ts).slice(0, 10)
  return day ? moveTime(now, convertYYYYMMDDToYYYY_MM_DD(day), readTime(now)!.clock) : now
}

/** Takes over what the host made of a sentence: once, when it arrives. */
export function readRecords(list: readonly ParsedRecord[]): Proposal[] {
  return list.flatMap(each => {
    const { input_type, edit_fc, petid, weight, msg_json } = each
    const kindName = input_type || edit_fc || (weight === undefined ? '' : 'weight')
    const kind = kindOf(kindName)
    const slots = Array.isArray(msg_json) ? msg_json : typeof msg_json === 'string' ? [msg_json] : []
    const contents = kind ? (readers[kind] as Reader<RecordKind>)(each, slots) : []
    const about = { petId: Number(petid), kindName }
    if (!contents.length) return { key: generateRequestId(), ...about }
    return contents.map(content => ({
      key: generateRequestId(),
      ...about,
      record: { kind, ...content, time: timeOf(kind!, each), photos: [] } as unknown as NewRecord,
    }))
  })
}
