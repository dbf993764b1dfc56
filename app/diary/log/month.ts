import { formatDateCompact } from '../../core/dates'
import type { Month } from './useCalendar'

/** Six weeks of seven days, from the Sunday on or before the first of the month. */
export function monthCells({ year, month }: Month) {
  const first = new Date(year, month - 1, 1)
  return Array.from({ length: 42 }, (_, index) => {
    const date = new Date(year, month - 1, 1 - first.getDay() + index)
    return { day: date.getDate(), dateYmd: formatDateCompact(date), isCurrentMonth: date.getMonth() === month - 1 }
  })
}

export const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']
