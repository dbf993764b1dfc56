import type { ClassTags, StockItem } from '../../../api/stock'

/** How the host writes that an item has no class of its own, and how the forms say it of the finer one. */
export const DEFAULT_ITEM_CLASS_SERVER = '默认'
export const DEFAULT_ITEM_CLASS_LABEL = '默认标签'

let order: Intl.Collator | undefined
/** The order of names. A phone needs a moment to learn it, so that isn't done before there is something to sort. */
export const byName = (one: string, other: string) => (order ??= new Intl.Collator('zh-CN')).compare(one, other)
const isDefault = (name: string) => ['', DEFAULT_ITEM_CLASS_SERVER, DEFAULT_ITEM_CLASS_LABEL].includes(name)
/** Each once, sorted, without those that stand for none. */
const named = (names: Iterable<string>) => [...new Set(names)].filter(name => !isDefault(name)).sort(byName)
const trimmed = (name?: string) => name?.trim() ?? ''

type Classed = Pick<StockItem, 'itembigclass' | 'itemclass'>
const tagOf = (item: Classed) => trimmed(item.itemclass)

/** The classes in use, each with its tags: what the host may choose from. */
export function buildClassTagsFromItems(items: readonly Classed[]): ClassTags {
  const classes = new Set(items.map(item => trimmed(item.itembigclass)).filter(name => !isDefault(name)))
  const tagsOf = (name: string) => named(items.filter(item => trimmed(item.itembigclass) === name).map(tagOf))
  return Object.fromEntries([...classes].map(name => [name, tagsOf(name)]))
}

export const getItemBigClassPickerRange = (items: readonly Classed[]) =>
  named(items.map(item => trimmed(item.itembigclass)))

/** The tags of every class, below the one that stands for none. */
export const getItemClassPickerRange = (items: readonly Classed[]) => [
  DEFAULT_ITEM_CLASS_LABEL,
  ...named(items.map(tagOf)),
]

export const normalizeItemClassForServer = (name: string) =>
  isDefault(name.trim()) ? DEFAULT_ITEM_CLASS_SERVER : name.trim()

export const toItemClassFormDisplay = (name?: string) => (isDefault(trimmed(name)) ? DEFAULT_ITEM_CLASS_LABEL : name!)
