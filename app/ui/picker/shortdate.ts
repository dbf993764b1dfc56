import * as date from './date'
import { Refusal, type PickerOptions } from './types'
import { monthColumn, yearColumn } from './wheels'

// A year and a month, written as one of their days.

export type State = date.State
export { preset, rowsAt, turn } from './date'

export const columns = ({ years }: State) => [yearColumn(years), monthColumn]

export function result(state: State, options: PickerOptions) {
  const day = date.result(state, options)
  return day instanceof Refusal ? day : day.replaceAll('-', '')
}
