import { contains } from './text'
import type { PickerOptions } from './types'

export interface State {
  search: string
  chosen: string
}

/** Chinese and English name. */
type Breed = [string, string]

export const preset = (value: unknown): State => ({ search: '', chosen: typeof value === 'string' ? value : '' })

export function groups({ range }: PickerOptions) {
  if (!range || Array.isArray(range)) return []
  const all = range as Record<string, unknown>
  return Object.entries((all.pinyin_catbreeds ?? all) as Record<string, unknown>)
    .map(([letter, breeds]) => ({ letter, breeds: Array.isArray(breeds) ? (breeds as Breed[]) : [] }))
    .filter(group => group.breeds.length)
    .sort((a, b) => (a.letter < b.letter ? -1 : 1))
}

/** "英短" is short for "英国短毛猫": all its signs stand there in their order. */
function shortens(search: string, name: string) {
  const missing = [...search.trim()]
  for (const sign of name) if (sign === missing[0]) missing.shift()
  return !missing.length
}
const isMeant = (search: string, [chinese, english]: Breed) => shortens(search, chinese) || contains(english, search)

export const shown = ({ search }: State, options: PickerOptions) =>
  groups(options)
    .map(group => ({ ...group, breeds: group.breeds.filter(breed => isMeant(search, breed)) }))
    .filter(group => group.breeds.length)

/** The breed that a confirm takes: while searching the typed one, else the first that the search leaves. */
export function marked(state: State, options: PickerOptions) {
  const typed = state.search.trim()
  if (!typed) return state.chosen
  const names = shown(state, options).flatMap(group => group.breeds.map(([name]) => name))
  return names.includes(typed) ? typed : names[0]
}

/** A typed breed that the list doesn't know is meant as it stands. */
export function result(state: State, options: PickerOptions) {
  const typed = options.allowInput ? state.search.trim() : ''
  return marked(state, options) || typed || (shown(state, options).length ? '' : undefined)
}
