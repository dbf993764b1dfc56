import { entryOf, listChoice, listFor, searchList, turnList, type List, type ListChoice } from './list'
import { contains } from './text'
import { textsOf, type PickerOptions } from './types'

// One of a list. A search that finds nothing leaves the whole list.

export interface State extends ListChoice {
  /** Where the wheel goes back to when a search is given up. */
  kept: string
}

export const preset = (value: unknown): State => ({ ...listChoice(String(value ?? '')), kept: String(value ?? '') })

const finds = (search: string, options: PickerOptions) => textsOf(options).some(item => contains(item, search))

export function list(state: State, options: PickerOptions) {
  return listFor(finds(state.search, options) ? state : listChoice(), textsOf(options), false)
}

export function search(state: State, text: string, options: PickerOptions) {
  searchList(state, text)
  if (!text || !finds(text, options)) state.chosen = state.kept
}

export function turn(state: State, rows: List, row: number) {
  turnList(state, rows, row)
  state.kept = state.chosen
}

export const result = (state: State, options: PickerOptions) => entryOf(state, list(state, options)) ?? ''
