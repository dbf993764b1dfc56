import { decimalOf } from '../picker/text'

/** Without needless zeros in front. A point at the end stays: more may follow. */
export function normalizePriceInputString(text: string) {
  if (!text) return text
  const [, whole = '', rest = ''] = /^([^.]*)(.*)$/s.exec(text)!
  return (whole.replace(/^0+/, '') || '0') + rest
}

/** What was typed, with at most two decimals. */
export const typedPrice = (text: string) =>
  normalizePriceInputString(/\d*(\.\d{0,2})?/.exec(decimalOf(text).replace('-', ''))![0])
