import { cutText } from '../text/characters'
import { entryOf, listChoice, listFor, ownChoice, type ListChoice } from './list'
import { decimalOf, finishDecimal } from './text'
import { textsOf, type PickerOptions } from './types'

// A number with its unit, which may be the user's own with `unitEditable`.

export interface State {
  number: string
  unit: ListChoice
}

export const unitLength = 5

/** What stays of a typed number: there is no less than nothing. */
export const numberOf = (text: string) => decimalOf(text).replace('-', '')

export function preset(value: unknown, options: PickerOptions): State {
  const given = (value && typeof value === 'object' ? value : {}) as Record<string, unknown>
  const unit = String(given.unit ?? '')
  const own = options.unitEditable && unit !== '' && !textsOf(options).includes(unit)
  return {
    number: Number(given.number) > 0 ? String(given.number) : '',
    unit: own ? ownChoice(unit) : listChoice(unit),
  }
}

export const units = ({ unit }: State, options: PickerOptions) => listFor(unit, textsOf(options), options.unitEditable)

export function result(state: State, options: PickerOptions) {
  const unit = entryOf(state.unit, units(state, options)) ?? cutText(state.unit.search, unitLength)
  if (!unit && options.unitEditable) return undefined
  return { number: finishDecimal(state.number) || '0', unit }
}
