/*
 * Offers ready-made looks at the stock without keeping items of its own: the item views start from
 * stockStore. What depends on the clock is a plain function, because a computed value wouldn't
 * notice that time has passed.
 */
import { computed, reactive } from 'vue'
import type { StockItem } from '../../../api/stock'
import { formatDateCompact } from '../../core/values/dates'
import { calculateDaysBetweenDates, normalizeApiDate } from '../fields/days'
import { replyCache } from '../replyCache'
import { stockStore } from '../stockStore'
import { versionManager } from '../versionManager'

/**
 * Leaves out empty names and keeps the order of first appearance.
 */
const distinct = (names: string[]) => [...new Set(names.filter(Boolean))]
export const itemBigClasses = computed(() => distinct(stockStore.items.map(item => item.itembigclass)))
export const itemClasses = computed(() => distinct(stockStore.items.map(item => item.itemclass)))

export const filters = reactive({ itembigclass: '', itemclass: '', searchKeyword: '' })
/**
 * An empty filter lets everything through. The line break between the joined fields stops a match
 * across their border: 鸡肉罐 and 罐头 would otherwise contain 罐罐.
 */
export const filteredItems = computed(() => {
  const { itembigclass, itemclass, searchKeyword } = filters
  return stockStore.items.filter(
    item =>
      (!itembigclass || item.itembigclass === itembigclass) &&
      (!itemclass || item.itemclass === itemclass) &&
      [item.itemname, item.itemclass, item.itembigclass].join('\n').toLowerCase().includes(searchKeyword.toLowerCase()),
  )
})

const FEW = 5
/**
 * Exactly 5 still counts as low, and so does 0.
 */
export const lowStockItems = computed(() => stockStore.items.filter(item => item.stock_amount <= FEW))

const SOON = 30
/** They go off in the coming days, today not counted. */
export const expiringItems = () =>
  stockStore.items.filter(({ overdue_date }) => {
    const days = calculateDaysBetweenDates(Number(formatDateCompact()), normalizeApiDate(overdue_date))
    // An item with 30 days left is in, one with 31 is not.
    return days > 0 && days <= SOON
  })

/** What the pieces in stock cost, in fen. */
export const valueOf = (items: readonly StockItem[]) =>
  items.reduce((sum, { price, stock_amount }) => sum + Math.max(0, price) * stock_amount, 0)

export const versionInfo = () => ({
  currentVersion: versionManager.getVersion(),
  versionDetails: versionManager.getVersionInfo(),
})
export const cacheStats = replyCache.getCacheStats

/** Milliseconds of an item's last change; now for one that isn't here. */
export function getItemLastModified(itemId: string) {
  const item = stockStore.find(itemId)
  // A time of 0 counts as missing too and falls through to the next.
  return item?.updated_at || item?.create_time || Date.now()
}
const FRESH = 5 * 60_000
/**
 * An unknown item passes as fresh. For a known one a gap of 299999 ms is fresh in either
 * direction, 300000 no longer.
 */
export const checkDataFreshness = (itemId: string, lastModified: number) =>
  !stockStore.find(itemId) || Math.abs(getItemLastModified(itemId) - lastModified) < FRESH
