import type { InjectionKey } from 'vue'
import { plainNumber } from '../../core/values/numbers'
import { notInPhoneNumbers } from '../../core/values/phoneNumbers'
import { wholeOf } from '../picker/text'
import { characters } from '../text/characters'

/** What the rows of forms show and take. */

export type LengthMode = 'grapheme' | 'raw'
export type InputType = 'text' | 'digit' | 'number' | 'integer' | 'phone'
export type OptionValue = string | number | readonly string[] | null | undefined

const pickerTypes = [
  'date',
  'time',
  'selector',
  'search-selector',
  'search-multi-selector',
  'search-multi-selector-input',
  'input',
  'textarea',
  'multi-selector',
  'inventory-category-item',
  'category-item',
] as const
const typedTypes = ['direct', 'integer-direct'] as const
export type OptionCardType = (typeof pickerTypes)[number] | (typeof typedTypes)[number] | 'display'

export type RowColour = 'blue' | 'pink' | 'white'
/** Whoever draws many rows provides their colour once. */
export const rowColour: InjectionKey<RowColour> = Symbol('rowColour')

const has = (list: readonly string[], type: OptionCardType) => list.includes(type)
export const isTyped = (type: OptionCardType) => has(typedTypes, type)
export const canBeTapped = (type: OptionCardType) => type !== 'display'
export const takesList = (type: OptionCardType) => type.includes('multi-selector')

export const hasValue = (value: OptionValue) =>
  typeof value === 'string' ? value.trim() !== '' : Array.isArray(value) ? value.length > 0 : Boolean(value)

export function shownValue(type: OptionCardType, value: OptionValue, placeholder: string) {
  if (!value || (Array.isArray(value) && !value.length)) return placeholder || (type === 'input' ? '请输入' : '')
  if (Array.isArray(value)) return value.join('、')
  if (type !== 'date' || typeof value !== 'string') return String(value)
  return value.replace(/^(\d{4})(\d{2})(\d{2})$/, '$1-$2-$3').replaceAll('-', '.')
}

/** A limit that isn't a number above 0 is the usual one. */
export const maxLengthOf = (limit: unknown) => {
  const number = Math.floor(Number(limit))
  return number > 0 && number < Infinity ? number : 12
}

export const lengthOf = (text: string, mode: LengthMode) => (mode === 'raw' ? text.length : characters(text).length)

interface Field {
  multiline: boolean
  /** A whole number, or one with decimals: that may have anything else in it, on which the page has the last word. */
  number?: 'whole' | 'decimal' | 'phone'
  max: number
  mode: LengthMode
}
interface Typed {
  text: string
  caret: number
}

/**
 * What an edit leaves in the field. Like a browser's own limit, a text that is full takes nothing more in, wherever it
 * is typed, and loses nothing that was there.
 */
export function cleanEdit({ text, caret }: Typed, before: string, { multiline, number, max, mode }: Field): Typed {
  const clean = (part: string) => {
    if (multiline) part = part.replace(/\r\n|[\r\n]/g, ' ')
    if (number === 'decimal') return plainNumber(part)
    if (number === 'phone') return part.replace(notInPhoneNumbers, '')
    return number ? wholeOf(part) : part
  }
  const end = clean(text.slice(caret))
  const typed = clean(text.slice(0, caret))
  // Between two digits, a point would take those behind it away.
  const start = characters(number === 'whole' && end ? typed.replace('.', '') : typed)
  const length = lengthOf(start.join('') + end, mode)
  let excess = length - Math.max(max, Math.min(length, lengthOf(before, mode)))
  while (excess > 0 && start.length) excess -= lengthOf(start.pop()!, mode)
  const kept = start.join('')
  return { text: kept + end, caret: kept.length }
}

export interface OptionCardTap {
  type: OptionCardType
  label: string
  value: OptionValue
  range?: readonly unknown[]
  pickerTitle?: string
  inputPlaceholder?: string
  inputUnit?: string
  allowInput?: boolean
  /** False: the row is switched off, and the page says why. */
  clickable: boolean
}
