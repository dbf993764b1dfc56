import { contains } from './text'
import { textsOf, type PickerOptions } from './types'

// Tags from a list, which may be parted into categories, and typed ones that the list doesn't have.

export interface State {
  search: string
  /** In the order added. */
  tags: string[]
  category: number
}

export const searchLength = 15

export const preset = (value: unknown): State => ({
  search: '',
  tags: Array.isArray(value) ? value.map(String) : [],
  category: 0,
})

/** The names of `{ 肉类: ['鸡肉'] }` or `{ 肉类: { 鸡肉: … } }`. */
export function categories({ range }: PickerOptions) {
  if (!range || Array.isArray(range)) return []
  const all = range as Record<string, unknown>
  return Object.entries((all.cat_allergens ?? all) as Record<string, unknown>).map(([name, items]) => ({
    name,
    items: Array.isArray(items) ? items.map(String) : items && typeof items === 'object' ? Object.keys(items) : [],
  }))
}

export function shown({ search, category }: State, options: PickerOptions) {
  const parts = categories(options)
  const items = !parts.length
    ? textsOf(options)
    : search
      ? [...new Set(parts.flatMap(part => part.items))]
      : (parts[category]?.items ?? [])
  return search ? items.filter(item => contains(item, search)) : items
}

/** "None" can't stand beside others. */
const loneTag = ({ fieldName }: PickerOptions) => ({ medical: '无病史', allergy: '无过敏' })[fieldName]

export function tick(state: State, item: string, on: boolean, options: PickerOptions) {
  const lone = loneTag(options)
  if (on && state.tags.includes(item)) return
  const others = state.tags.filter(tag => tag !== item && !(on && tag === lone))
  state.tags = !on ? others : item === lone ? [item] : [...others, item]
}

/** Adds the typed text where the list has nothing like it. */
export function addTyped(state: State, options: PickerOptions) {
  const typed = state.search.trim()
  if (!typed || state.tags.includes(typed) || shown(state, options).length) return
  tick(state, typed, true, options)
  state.search = ''
}

const company = (options: PickerOptions) => textsOf(options).filter(item => item !== loneTag(options))

export function allTicked(state: State, options: PickerOptions) {
  const chosen = new Set(state.tags)
  return company(options).length > 0 && company(options).every(item => chosen.has(item))
}

/** All of the list or none of it. Typed tags stay. */
export function tickAll(state: State, options: PickerOptions) {
  const range = new Set(textsOf(options))
  const typed = state.tags.filter(tag => !range.has(tag) && tag !== loneTag(options))
  state.tags = allTicked(state, options) ? typed : [...typed, ...company(options)]
}

export function result(state: State, options: PickerOptions) {
  const last = { ...state }
  addTyped(last, options)
  return [...last.tags]
}
