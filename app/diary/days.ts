import { formatDateCompact, toDate } from '../core/values/dates'

/** Days "YYYYMMDD", both of them included. */
export interface Span {
  start: string
  end: string
}

export const oneDay = (day: string): Span => ({ start: day, end: day })

/** So many days up to the last, which is one of them. */
export function getRecentNDaysRange(count: number, last = formatDateCompact()): Span {
  const first = toDate(last)!
  first.setDate(first.getDate() - count + 1)
  return { start: formatDateCompact(first), end: last }
}
