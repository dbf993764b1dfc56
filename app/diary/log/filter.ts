import { formatDateCompact, toDate } from '../../core/dates'
import type { Span } from '../diaryCache'
import { RECORD_TYPE_LIST, type RecordKind } from '../kinds'

/** What the log shows in its list. */
export interface FilterInfo {
  dateMode: 'single' | 'range'
  /** "YYYYMMDD"; today, if nobody chose another day. */
  selectedDate?: string
  /** The last seven days, if nobody chose others. */
  dateRange?: Span
  selectedTypes: readonly RecordKind[]
}

export const unfiltered: FilterInfo = { dateMode: 'range', selectedTypes: RECORD_TYPE_LIST }

export function getRecentNDaysRange(count: number, today: string): Span {
  const first = toDate(today)!
  first.setDate(first.getDate() - count + 1)
  return { start: formatDateCompact(first), end: today }
}

export const oneDay = (day: string): Span => ({ start: day, end: day })

/** The days that a filter means today. */
export function rangeOf({ dateMode, selectedDate, dateRange }: FilterInfo, today: string) {
  if (dateMode === 'single') return oneDay(selectedDate ?? today)
  return dateRange ?? getRecentNDaysRange(7, today)
}
