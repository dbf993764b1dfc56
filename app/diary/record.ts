import type { Excretion, Play, RecordKind, Slot, Visit } from '../../api/diary'

/** What a pet took, as the stock or its owner names it. */
interface Taken {
  type: string
  itemName: string
  /** -1 when nobody measured it. */
  quantity: number
  unit: string
  notes: string
  /** All of this as the host keeps it, where the app would write it otherwise. */
  slots?: readonly Slot[]
}

export interface BasicContents {
  eat: Taken & { foodClass: string; flavours: string[]; amount: string }
  drink: Taken & { amount: string }
  health: Taken & { name: string }
  medication: Taken & { name: string }
}

interface Contents extends BasicContents {
  treatment: Visit
  playplay: Play
  pupuniao: Excretion
  /** What was done, and a remark. */
  cleaningcare: { name: string; remark: string }
  cleaningdisinf: { name: string; remark: string }
  /** What was given. */
  insectrepellent: { name: string }
  vaccinum: { name: string }
  /** Kilograms. */
  weight: { weight: number | undefined }
}

interface Written<K extends RecordKind> {
  kind: K
  /** Unix seconds as text, or the day "YYYYMMDD" where the kind has no time of day. `readTime` reads both. */
  time: string
  /** Addresses, three at most. */
  photos: readonly string[]
}

/** One record of a pet's diary, whatever form the host sends it in. */
export type DiaryRecord<K extends RecordKind = RecordKind> = {
  [Each in K]: Contents[Each] &
    Written<Each> & {
      /** Tells records of one second apart. Empty where the time and the name are enough. */
      tsId: string
      /** When it was last written, in Unix seconds as text, where the host says so. */
      updated?: string
    }
}[K]

/** What is given on one day is written down together, and read as one record each. */
export interface NewContents extends Omit<Contents, 'insectrepellent' | 'vaccinum'> {
  insectrepellent: { names: string[] }
  vaccinum: { names: string[] }
}

/** A record that is yet to be written. */
export type NewRecord<K extends RecordKind = RecordKind> = { [Each in K]: NewContents[Each] & Written<Each> }[K]

/** The same for the same record, however often it is read. */
export const keyOf = (record: DiaryRecord) =>
  [record.kind, record.time, record.tsId, 'name' in record ? record.name : ''].join(' ')

/** Addresses of pictures, three at most. Some lists hold blanks. */
export const normalizePicDatas = (list: unknown): string[] =>
  Array.isArray(list)
    ? list
        .filter(each => typeof each === 'string')
        .map(each => each.trim())
        .filter(Boolean)
        .slice(0, 3)
    : []
