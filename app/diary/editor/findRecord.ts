import { getDateRecords, getMoreRecords } from '../diaryData'
import type { RecordKind } from '../kinds'
import { readTime } from '../recordTime'

/** How others name a record: by what tells it from the rest of its day, else by its time. */
export interface RecordName {
  petId: number
  type: RecordKind
  /** "YYYY-MM-DD" */
  date: string
  /** "HH:mm" */
  time?: string
  id?: string | number
}

/** The record as the host has it now. Nothing when there is none. */
export async function findRecord({ petId, type, date, time, id }: RecordName) {
  const day = date.replaceAll('-', '')
  const days = { petId, start: day, end: day, types: [type] }
  let page = (await getDateRecords(days, { forceRefresh: true }))[type]
  while (page) {
    const found = page.records.find(record =>
      id
        ? [record.tsId, record.time, 'name' in record && record.name].includes(String(id))
        : readTime(record.time)?.clock === time,
    )
    if (found || !page.next) return found
    page = await getMoreRecords(type, days, page.next)
  }
}
