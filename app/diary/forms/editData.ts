import type { Visit } from '../../../api/diary'
import type { Entry } from '../diaryWriter'
import type { RecordKind } from '../kinds'
import { normalizePicDatas } from '../record'
import { readTime } from '../recordTime'
import { RECORD_PIC_SLOT_INDEX, type RecordTuple } from '../recordTuples'

declare module '../../platform/events' {
  interface AppEvents {
    /** A form that the assistant opened is saving, or not any more. */
    'doctorCat:recordSaving': boolean
    /** A record that the assistant had read from a text was corrected in its form, and saved as this. */
    'doctorCat:recordSaved': { originalRecord: OriginalRecord; saved: readonly Entry[] }
  }
}

/** A record as the assistant knows it. */
export interface OriginalRecord {
  /** Its entry's id: whoever saves it, it stands in the diary once. */
  key?: string
  msg_json?: unknown
}

/** What the assistant hands to a form, so that its owner corrects a record before it is saved. */
export interface EditData extends Partial<Visit> {
  petId?: number | string
  /** "YYYYMMDD" */
  date?: string | number
  /** "HH:mm", empty when nothing was said of it. */
  time?: string
  /** In any form that `readTime` reads, as is the next. */
  record_ts?: string | number
  timestamp?: string | number
  isEdit?: boolean
  /** Handed back as it came. */
  originalRecord?: OriginalRecord
  pic_url_list?: string[]
  /** The record as a list, where it has been written already. What isn't given otherwise is read from it. */
  originalItem?: RecordTuple

  /** Of the kinds that are collected in a list. */
  allRecordsForDate?: { records?: Partial<Record<RecordKind, unknown[][]>> }
  playtype?: string
  playname?: string
  /** The same, in another spelling. */
  playType?: string
  playName?: string
  urineVolume?: string
  pupuType?: string
  notes?: string
  /** Vaccines. */
  irtype_list?: string[]
  /** How a pet was treated against parasites. */
  irtype?: string
  /** What was done for it, or for its surroundings. */
  careType?: string
  disinfType?: string
  remark?: string
  key_pic_url_list?: Record<string, string[]>
}

/** Of a page's arguments. Throws when the data can't be read. */
export function readEditData({ edit, data }: Record<string, string>) {
  if (edit !== 'true' || !data) return
  const read: unknown = JSON.parse(data)
  if (typeof read !== 'object' || !read) throw new TypeError('edit data is no object')
  return read as EditData
}

/** Empty when the assistant couldn't tell. */
export const timeOf = ({ time, timestamp = '', record_ts = timestamp }: EditData) =>
  time || readTime(record_ts)?.clock || ''

export const photosOf = (kind: RecordKind, { pic_url_list, key_pic_url_list, originalItem, ...read }: EditData) =>
  normalizePicDatas(
    (key_pic_url_list ? key_pic_url_list[read.careType ?? read.disinfType ?? ''] : pic_url_list) ??
      originalItem?.[RECORD_PIC_SLOT_INDEX[kind] ?? -1],
  )
