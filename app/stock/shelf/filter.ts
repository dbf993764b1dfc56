import type { StockItem } from '../../../api/stock'
import { formatApiDateYmd } from '../fields/days'
import { isInState, itemStates, type ItemState } from '../states'

/** Chosen in the sheet: any of the states, any of the classes, and in those any of their tags. */
export interface AdvancedFilters {
  itemStatus: readonly ItemState[]
  selectedCategories: readonly string[]
  selectedTags: Readonly<Record<string, readonly string[]>>
}
/** Stands for every tag of a class, as no tag at all does. */
export const ALL_TAGS = '全部'
export const noFilters: AdvancedFilters = { itemStatus: [], selectedCategories: [], selectedTags: {} }

/** A class may have a name that every object knows, such as "constructor". */
export const chosenTags = ({ selectedTags }: AdvancedFilters, name: string) =>
  Object.hasOwn(selectedTags, name) ? selectedTags[name] : undefined

/** One chip over the list. */
export interface FilterOption {
  type: 'all' | 'status' | 'category'
  value: string
  label: string
}
export const everything: FilterOption = { type: 'all', value: '', label: '全部' }

export interface Filter {
  searchKeyword: string
  chosen: FilterOption
  /** Takes the chip's place. */
  advancedFilters?: AdvancedFilters
  /** "YYYYMMDD" */
  today: number
}

/** What a search looks at. */
const wordsOf = ({ itemname, itemclass, itembigclass, production_date, details_msg }: StockItem) =>
  [itemname, itemclass, itembigclass, formatApiDateYmd(production_date), ...(details_msg?.eatmeatlist ?? [])]
    .join('\n')
    .toLowerCase()

function fits(item: StockItem, { chosen, advancedFilters, today }: Filter) {
  if (!advancedFilters) {
    if (chosen.type === 'category') return item.itembigclass === chosen.value
    return chosen.type === 'all' || isInState(item, chosen.value as ItemState, today)
  }
  const { itemStatus, selectedCategories } = advancedFilters
  const tags = chosenTags(advancedFilters, item.itembigclass) ?? []
  return (
    (!selectedCategories.length || selectedCategories.includes(item.itembigclass)) &&
    (!itemStatus.length || itemStatus.some(state => isInState(item, state, today))) &&
    (!tags.length || tags.includes(ALL_TAGS) || tags.includes(item.itemclass))
  )
}

export function displayItems(items: readonly StockItem[], filter: Filter) {
  const keyword = filter.searchKeyword.trim().toLowerCase()
  return items.filter(item => wordsOf(item).includes(keyword) && fits(item, filter))
}

const classesOf = (items: readonly StockItem[]) => [
  ...new Set(items.map(item => item.itembigclass).filter(name => name.trim())),
]

/** The chips: only states that something is in, and the classes, that of the unsorted things first. */
export function filterOptionsList(items: readonly StockItem[], today: number): FilterOption[] {
  const classes = classesOf(items)
  const unsorted = classes.filter(name => name.includes('默认'))
  return [
    everything,
    ...itemStates
      .filter(state => items.some(item => isInState(item, state, today)))
      .map(value => ({ type: 'status' as const, value, label: value })),
    ...[...unsorted, ...classes.filter(name => !unsorted.includes(name)).reverse()].map(value => ({
      type: 'category' as const,
      value,
      label: value,
    })),
  ]
}

/** The classes of the sheet, each with its tags. */
export function categoryTagsMap(items: readonly StockItem[]) {
  const tagsOf = (name: string) =>
    items.filter(item => item.itembigclass === name && item.itemclass.trim()).map(item => item.itemclass)
  return new Map(
    classesOf(items)
      .sort()
      .map(name => [name, [...new Set(tagsOf(name))].sort()]),
  )
}
