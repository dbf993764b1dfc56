import type { StockItem } from '../../api/stock'
import { calculateDaysBetweenDates, isNoExpiryDate, normalizeApiDate } from './fields/days'

export const itemStates = ['已临期', '已过期', '已使用'] as const
export type ItemState = (typeof itemStates)[number]

type Dated = Partial<Pick<StockItem, 'overdue_date' | 'remind_date' | 'expiration_preday'>>

/** It is good through its last day. Days are numbers "YYYYMMDD". */
export const isItemExpired = ({ overdue_date }: Dated, today: number) =>
  !isNoExpiryDate(overdue_date) && normalizeApiDate(overdue_date) < today

/** Its reminder is due: on the day that was chosen for it, else so many days before it expires. */
export function isItemExpiring(item: Dated, today: number) {
  if (isItemExpired(item, today)) return false
  const remind = normalizeApiDate(item.remind_date)
  if (remind !== -1) return remind <= today
  const last = normalizeApiDate(item.overdue_date)
  const before = item.expiration_preday ?? -1
  return before > 0 && last !== -1 && (last === today || calculateDaysBetweenDates(today, last) <= before)
}

export const isItemOpened = ({ using_amount }: Pick<StockItem, 'using_amount'>) => using_amount > 0

export function isInState(item: StockItem, state: ItemState, today: number) {
  if (state === '已使用') return isItemOpened(item)
  return state === '已过期' ? isItemExpired(item, today) : isItemExpiring(item, today)
}
