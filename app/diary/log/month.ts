import { formatDateCompact } from '../../core/values/dates'

export interface Month {
  year: number
  /** 1 to 12 */
  month: number
}

/** Of a day "YYYYMMDD"; without one, that of today. */
export function monthOf(day = formatDateCompact()): Month {
  return { year: Number(day.slice(0, 4)), month: Number(day.slice(4, 6)) }
}

/** "YYYY-MM" */
export const monthKey = ({ year, month }: Month) => `${year}-${String(month).padStart(2, '0')}`

/** Six weeks of seven days, from the Sunday on or before the first of the month. */
export function monthCells({ year, month }: Month) {
  const first = new Date(year, month - 1, 1)
  return Array.from({ length: 42 }, (_, index) => {
    const date = new Date(year, month - 1, 1 - first.getDay() + index)
    return { day: date.getDate(), dateYmd: formatDateCompact(date), isCurrentMonth: date.getMonth() === month - 1 }
  })
}

export const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']
