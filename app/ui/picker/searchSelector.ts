/*
 * Builds on the shared list choice and adds texts outside the list, both as the starting value and
 * as typed.
 */
import { entryOf, listChoice, listFor, ownChoice, searchList, turnList, type ListChoice } from './list'
import { textsOf, type PickerOptions } from './types'

// One of a list, or with `allowInput` a text of the user's own.

export type State = ListChoice

export function preset(value: unknown, options: PickerOptions): State {
  const text = typeof value === 'string' || typeof value === 'number' ? String(value) : ''
  // Only a whole entry counts as listed: 莓 stays the user's own beside 草莓.
  return options.allowInput && text && !textsOf(options).includes(text) ? ownChoice(text) : listChoice(text)
}

export const list = (state: State, options: PickerOptions) => listFor(state, textsOf(options), options.allowInput)
export const search = searchList
export const turn = turnList

export function result(state: State, options: PickerOptions) {
  // Entries go first; the typed text counts only where none stands.
  return entryOf(state, list(state, options)) ?? (options.allowInput ? state.search : undefined)
}
