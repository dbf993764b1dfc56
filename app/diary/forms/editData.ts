import type { RecordKind } from '../kinds'

declare module '../../platform/events' {
  interface AppEvents {
    /** A record that the assistant had read from a text was corrected in its form, and saved. */
    'doctorCat:recordSaved': { originalRecord: unknown }
  }
}

/** What the assistant hands to a form, so that its owner corrects a record before it is saved. */
export interface EditData {
  petId?: number | string
  /** "YYYYMMDD" */
  date?: string
  isEdit?: boolean
  /** Handed back as it came. */
  originalRecord?: unknown
  allRecordsForDate?: { records?: Partial<Record<RecordKind, unknown[][]>> }
}

/** Of a page's arguments. Throws when the data can't be read. */
export function readEditData({ edit, data }: Record<string, string>) {
  if (edit !== 'true' || !data) return
  const read: unknown = JSON.parse(data)
  if (typeof read !== 'object' || !read) throw new TypeError('edit data is no object')
  return read as EditData
}
