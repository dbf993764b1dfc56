import { formatDate, parseApiDate } from '../../core/values/dates'

/** How the host writes that something keeps for ever. */
export const NEVER = 30010101

/** A day "YYYYMMDD" as a number, -1 for none, however that is written. */
export function normalizeApiDate(day?: number | string | null) {
  const number = Math.trunc(Number(day || -1))
  return number > 0 && number < NEVER ? number : -1
}

export const isNoExpiryDate = (day?: number | string | null) => normalizeApiDate(day) === -1

/** "YYYY-MM-DD", or nothing. */
export const formatApiDateYmd = (day?: number | string | null) => formatDate(parseApiDate(normalizeApiDate(day)))

export function toServerOverdueDate(day?: number | string | null) {
  const normal = normalizeApiDate(day)
  return normal === -1 ? NEVER : normal
}

/** The day so many days before another, -1 without one of both. */
export function calculateDateMinusDays(day: number, days: number) {
  const date = parseApiDate(day)
  if (!date || !(days > 0)) return -1
  date.setDate(date.getDate() - days)
  return Number(formatDate(date, 'YYYYMMDD'))
}

/** Days from one day to a later one, -1 without one of both. */
export function calculateDaysBetweenDates(first: number, last: number) {
  const [from, to] = [first, last].map(day => parseApiDate(day)?.getTime() ?? NaN) as [number, number]
  // Rounded: the clocks may have changed between them.
  const days = Math.round((to - from) / 86_400_000)
  return days > 0 ? days : -1
}
