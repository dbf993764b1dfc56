import { getRecentNDaysRange, oneDay, type Span } from '../days'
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

/** The days that a filter means today. */
export function rangeOf({ dateMode, selectedDate, dateRange }: FilterInfo, today: string) {
  if (dateMode === 'single') return oneDay(selectedDate ?? today)
  return dateRange ?? getRecentNDaysRange(7, today)
}
