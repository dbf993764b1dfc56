import { entryOf, listChoice, listFor, ownChoice, searchList, type ListChoice } from './list'
import { contains } from './text'
import type { Category, PickerOptions } from './types'

// An item inside a category, or with `allowInput` a text of the user's own.

export interface State {
  /** Position of the chosen one among all. */
  category: number
  item: ListChoice
}

export const categories = ({ range }: PickerOptions) => (Array.isArray(range) ? (range as Category[]) : [])
const itemsIn = (category: Category | undefined) => category?.itemNames ?? []
/** Where only what is there can be chosen, a category is found by its own name, too, with all that is in it. */
const isNamed = (category: Category | undefined, search: string, { allowInput }: PickerOptions) =>
  !allowInput && search !== '' && contains(`${category?.itemBigClass ?? ''}${category?.itemClass ?? ''}`, search)
const finds = (category: Category | undefined, search: string, options: PickerOptions) =>
  isNamed(category, search, options) || itemsIn(category).some(item => contains(item, search))

export function preset(value: unknown, options: PickerOptions): State {
  const [category, item] = find(categories(options), value)
  if (category >= 0) return { category, item: listChoice(item) }
  const typed = typeof value === 'string' ? value.trim() : ''
  return { category: 0, item: typed ? ownChoice(typed) : listChoice() }
}

/** The value is an object, "class/item" or an item alone. */
function find(all: Category[], value: unknown): [number, string] {
  if (value && typeof value === 'object') {
    const { itemBigClass, itemClass, itemName } = value as Record<string, string | undefined>
    if (!itemClass || !itemName) return [-1, '']
    const exact = all.findIndex(each => each.itemClass === itemClass && each.itemBigClass === itemBigClass)
    return [exact >= 0 ? exact : all.findIndex(each => each.itemClass === itemClass), itemName]
  }
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text) return [-1, '']
  const [itemClass, item] = text.split(/\/(.*)/s).map(part => part.trim())
  const category = all.findIndex(each => each.itemClass === itemClass)
  if (item && itemsIn(all[category]).includes(item)) return [category, item]
  return [all.findIndex(each => itemsIn(each).includes(text)), text]
}

/** The categories that the search leaves, with their position among all. */
export const shown = ({ item }: State, options: PickerOptions) =>
  categories(options)
    .map((category, index) => ({ ...category, index }))
    .filter(category => !item.search || finds(category, item.search, options))

export function items({ category, item }: State, options: PickerOptions) {
  const chosen = categories(options)[category]
  const search = isNamed(chosen, item.search, options) ? '' : item.search
  return listFor({ ...item, search }, itemsIn(chosen), options.allowInput)
}

export function choose(state: State, category: number) {
  state.category = category
  searchList(state.item, state.item.search)
}

/** Goes to the first category that has such an item, unless the chosen one does. */
export function search(state: State, text: string, options: PickerOptions) {
  searchList(state.item, text)
  const all = categories(options)
  if (!text || finds(all[state.category], text, options)) return
  const other = all.findIndex(each => finds(each, text, options))
  if (other >= 0) state.category = other
}

/** The chosen item with its category, or the typed text alone. */
export function picked(state: State, options: PickerOptions) {
  const name = entryOf(state.item, items(state, options))
  if (name !== undefined) return { name, category: categories(options)[state.category] }
  const typed = state.item.search.trim()
  return options.allowInput && typed ? { name: typed } : undefined
}

export function result(state: State, options: PickerOptions) {
  const choice = picked(state, options)
  const itemClass = choice?.category?.itemClass
  return choice && itemClass ? { itemClass, itemName: choice.name } : choice?.name
}
