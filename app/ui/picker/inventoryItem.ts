import * as categoryItem from './categoryItem'
import { listChoice } from './list'
import type { PickerOptions } from './types'

// An item under a big class and a class: the user's stock, or districts.

export type State = categoryItem.State

export function preset(value: unknown, options: PickerOptions): State {
  const state = categoryItem.preset(value, options)
  return state.item.own && !options.allowInput ? { category: 0, item: listChoice() } : state
}

export function result(state: State, options: PickerOptions) {
  const choice = categoryItem.picked(state, options)
  if (!choice?.category?.itemClass) return choice?.name
  const { itemBigClass = '', itemClass } = choice.category
  return { itemBigClass, itemClass, itemName: choice.name }
}
