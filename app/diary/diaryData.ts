import type { BodyOf } from '../../api'
import { apiPost } from '../core/client'
import { askAndKeep, clearExpiredCache, daysPlace, lookUp, monthPlace } from './diaryCache'
import { kinds, RECORD_TYPE_LIST, type RecordKind } from './kinds'
import { firstPage, readBlock, readBlocks, type Cursor, type RecordsByType } from './recordAdapter'

export interface Days {
  petId: number
  /** Days "YYYYMMDD", both of them included. */
  start: string
  end: string
}

/** Kinds by day "YYYYMMDD"; at most four, the first in their order. */
export type DayMap = Record<string, RecordKind[]>

type ReadPath = (typeof kinds)[RecordKind]['read']

/** Whoever asks shows what went wrong, and reading again does no harm. */
const asReader = { showNativeToast: false, repeatable: true, timeout: 10_000 }

/** What is kept of these days from earlier, and whether it is still good. */
export const storedRecords = ({ petId, start, end }: Days, types = RECORD_TYPE_LIST) =>
  lookUp<RecordsByType>(daysPlace(petId, start, end, types))

/** The newest records of each kind, from the host. */
export async function getDateRecords({ petId, start, end }: Days, types = RECORD_TYPE_LIST) {
  clearExpiredCache()
  return askAndKeep(daysPlace(petId, start, end, types), async () => {
    const answer = await apiPost(
      '/daily_data/get_date_msg',
      {
        petid: petId,
        start_date: start,
        end_date: end,
        search_params: Object.fromEntries(types.map(kind => [kind, firstPage(kind)])),
      },
      asReader,
    )
    return readBlocks(answer, types)
  })
}

/** More records of one kind, from where the page before ended. */
export async function getMoreRecords(kind: RecordKind, { petId, start, end }: Days, cursor: Cursor) {
  const body = { petid: petId, start_date: start, end_date: end, ...cursor }
  return readBlock(kind, await apiPost(kinds[kind].read, body as BodyOf<ReadPath>, asReader))
}

/** Which kinds the days of a month "YYYY-MM" hold. */
export async function getMonthSummary(petId: number, month: string, types = RECORD_TYPE_LIST, forceRefresh = false) {
  const place = monthPlace(petId, month, types)
  const kept = lookUp<DayMap>(place)
  if (kept?.fresh && !forceRefresh) return kept.data
  return askAndKeep(place, async (): Promise<DayMap> => {
    const { record_list } = await apiPost(
      '/daily_data/check_record_data_sqlserver',
      { petid: petId, date: month, select_time_type: 1 },
      asReader,
    )
    const days = record_list.map(day => {
      const held = RECORD_TYPE_LIST.filter(kind => types.includes(kind) && Number(day[kind]) > 0)
      return [String(day.dateymd), held.slice(0, 4)] as const
    })
    return Object.fromEntries(days.filter(([, held]) => held.length))
  })
}
