import type { StockItem } from '../../api/stock'
import { byName, DEFAULT_ITEM_CLASS_SERVER } from '../stock/fields/classes'
import { isItemExpired } from '../stock/states'
import type { DrawnItem } from './drawStorage'

/** What can be drawn: it is good, and there is some of it. `today` is a number "YYYYMMDD". */
export const filterGachaCandidateItems = (items: readonly StockItem[], today: number) =>
  items.filter(
    item => String(item.item_id ?? '') && item.stock_amount + item.using_amount > 0 && !isItemExpired(item, today),
  )

export function filterGachaPickerItems(items: readonly StockItem[], { keyword = '', bigclass = '' } = {}) {
  const wanted = keyword.trim().toLowerCase()
  return items.filter(
    ({ itemname, itembigclass }) => itemname.toLowerCase().includes(wanted) && (!bigclass || itembigclass === bigclass),
  )
}

/** Unsorted things first, as everywhere. */
export function getGachaItemBigClasses(items: readonly StockItem[]) {
  const isUnsorted = (name: string) => Number(name.includes(DEFAULT_ITEM_CLASS_SERVER))
  return [...new Set(items.map(item => item.itembigclass).filter(name => name?.trim()))].sort(
    (one, other) => isUnsorted(other) - isUnsorted(one) || byName(one, other),
  )
}

/** On which the choice opens: everything else is no meal. */
export const FOOD_CLASS = '食物'

export const formatGachaItemMeta = (item: DrawnItem & { stock_amount?: number }) =>
  [item.itembigclass || '默认大类', item.itemclass || '未分类', `库存 ${item.stock_amount ?? 0}`].join(' · ')

export const getEatMeatList = ({ details_msg }: DrawnItem) => (details_msg?.eatmeatlist ?? []).filter(Boolean)
