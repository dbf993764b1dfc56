/*
 * Keeps the ticked texts in a state that `tick` and `tickAll` replace; stale ones stay in it until
 * `result` filters them out.
 */
import { contains } from './text'
import { textsOf, type PickerOptions } from './types'

// Several of a list. What the list no longer has isn't ticked.

export interface State {
  search: string
  /** In the order ticked. */
  ticked: string[]
}

export const preset = (value: unknown): State => ({ search: '', ticked: Array.isArray(value) ? value.map(String) : [] })

export const shown = ({ search }: State, options: PickerOptions) =>
  search ? textsOf(options).filter(item => contains(item, search)) : textsOf(options)

/**
 * Takes the item out before adding it, so ticking 可乐 again in ['可乐', '布丁'] gives ['布丁', '可乐'],
 * without a duplicate.
 */
export function tick(state: State, item: string, on: boolean) {
  const others = state.ticked.filter(each => each !== item)
  state.ticked = on ? [...others, item] : others
}

export function allTicked({ ticked }: State, options: PickerOptions) {
  const chosen = new Set(ticked)
  // `every` is true for an empty list, hence the check of its length.
  return textsOf(options).length > 0 && textsOf(options).every(item => chosen.has(item))
}

export function tickAll(state: State, options: PickerOptions) {
  state.ticked = allTicked(state, options) ? [] : [...textsOf(options)]
}

export function result({ ticked }: State, options: PickerOptions) {
  const range = new Set(textsOf(options))
  return ticked.filter(item => range.has(item))
}
