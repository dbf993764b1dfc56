import { plainNumber } from '../../core/values/numbers'

export const contains = (text: string, search: string) => text.toLowerCase().includes(search.toLowerCase())

/** What was typed as a whole number. A point at its end stays: without it, "1.5" would become 15 as it is typed. */
export const wholeOf = (text: string) => /^\d*\.?/.exec(plainNumber(text).replace(/[^\d.]/g, ''))![0]

/** What was typed as one decimal number, which may still be unfinished ("3."). */
export const decimalOf = (text: string) => /^-?\d*\.?\d*/.exec(plainNumber(text).replace(/[^\d.-]/g, ''))![0]

/** A finished decimal number, or nothing. */
export function finishDecimal(text: string) {
  if (!/\d/.test(text)) return ''
  return text.replace(/\.$/, '').replace(/^(-?)\./, '$10.')
}
