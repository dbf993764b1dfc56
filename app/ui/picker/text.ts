export const contains = (text: string, search: string) => text.toLowerCase().includes(search.toLowerCase())

/** Digits and points as a Chinese keyboard may write them, in the plain form. */
const plain = (text: string) => text.normalize('NFKC').replaceAll('。', '.')

export const digitsOf = (text: string) => plain(text).replace(/\D/g, '')

/** What was typed as one decimal number, which may still be unfinished ("3."). */
export const decimalOf = (text: string) => /^-?\d*\.?\d*/.exec(plain(text).replace(/[^\d.-]/g, ''))![0]

/** A finished decimal number, or nothing. */
export function finishDecimal(text: string) {
  if (!/\d/.test(text)) return ''
  return text.replace(/\.$/, '').replace(/^(-?)\./, '$10.')
}
