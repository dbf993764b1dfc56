import type { ReportType } from '../../api/reports'
import { dayAfter } from '../core/time'

/** The days that a report is about, and the one on which it comes out. */
export interface Period {
  type: ReportType
  first: string
  last: string
  /** The day after the last. */
  out: string
}

const weekday = (day: string) => new Date(`${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}T00:00Z`).getUTCDay()
const firstOfMonth = (day: string) => `${day.slice(0, 6)}01`

/** The report in which a day is told: a week begins on a Sunday, as that is when its letter is written. */
export function periodOf(type: ReportType, day: string): Period {
  const first = type === 'weekly' ? dayAfter(day, -weekday(day)) : firstOfMonth(day)
  const out = type === 'weekly' ? dayAfter(first, 7) : firstOfMonth(dayAfter(first, 31))
  return { type, first, last: dayAfter(out, -1), out }
}

export const periodBefore = ({ type, first }: Period) => periodOf(type, dayAfter(first, -1))
