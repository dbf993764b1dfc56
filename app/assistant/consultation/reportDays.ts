import { toDate } from '../../core/values/dates'

/** A day that the month doesn't have lies in the next one. */
export const monthsLater = (day: Date, months: number) =>
  new Date(day.getFullYear(), day.getMonth() + months, day.getDate())

/** Why there can't be a report between two days, if so. */
export function whyNotReport(start: string, end: string) {
  const [first, last] = [toDate(start), toDate(end)]
  if (!first || !last) return '请选择日期区间'
  if (last < first || last > monthsLater(first, 3)) return '日期区间不能超过3个月'
}
