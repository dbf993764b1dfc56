import { marksPlace, pagePlace } from '../diaryCache'
import { getMoreRecords, read, type Days, type ReadOptions } from '../diaryData'
import type { RecordKind } from '../kinds'
import { firstPage, type CalendarMarks } from '../recordAdapter'
import { recordApi } from '../recordApi'

/** Records of one kind, the newest first. */
export const getSingleTypeRecords = (kind: RecordKind, days: Days, cursor = firstPage(kind), options?: ReadOptions) =>
  read(pagePlace(days.petId, kind, days.start, days.end, cursor), () => getMoreRecords(kind, days, cursor), options)

/** The days with records of the newest month before a day; "-1" begins with the last. */
export const getCalendarMarks = (petId: number, lastDate = '-1', options?: ReadOptions) =>
  read<CalendarMarks>(marksPlace(petId, lastDate), () => recordApi.searchRecordData(lastDate, { petId }), options)
