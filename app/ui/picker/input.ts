import { decimalOf, finishDecimal, wholeOf } from './text'
import type { PickerOptions } from './types'
import { within } from './wheels'

export interface State {
  text: string
}

export const preset = (value: unknown): State => ({ text: value ? String(value) : '' })

/** What stays of a typed text. */
export function clean(text: string, { inputType, min, max }: PickerOptions) {
  if (inputType === 'text') return text
  let number = inputType === 'digit' ? decimalOf(text) : wholeOf(text)
  if (inputType === 'number' && max > 0) number = number.slice(0, String(max).length)
  if (!/\d/.test(number) || within(Number(number), min, max) === Number(number)) return number
  return String(within(Number(number), min, max))
}

const numberIn = (text: string) => parseFloat(text) || 0
const decimalsIn = (text: string) => text.split('.')[1]?.length ?? 0

export function canStep({ text }: State, direction: 1 | -1, { min, max }: PickerOptions) {
  return direction > 0 ? numberIn(text) < max : numberIn(text) > min
}

export function step(state: State, direction: 1 | -1, { min, max, step }: PickerOptions) {
  const next = numberIn(state.text) + direction * step
  const decimals = Math.max(decimalsIn(state.text), decimalsIn(String(step)))
  state.text = String(within(Number(next.toFixed(decimals)), min, max))
}

export const result = ({ text }: State, { inputType }: PickerOptions) =>
  inputType === 'text' ? text : finishDecimal(text)
