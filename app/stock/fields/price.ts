import { decimalOf } from '../../ui/picker/text'

/** Prices are fen on the host, -1 for none, and yuan in the forms. */
export function formatDisplayYuanFromFen(price?: number | string) {
  const fen = parseInt(String(price ?? ''), 10)
  return fen >= 0 ? String(fen / 100) : ''
}

/** Without needless zeros in front. A point at the end stays: more may follow. */
export function normalizePriceInputString(text: string) {
  if (!text) return text
  const [, whole = '', rest = ''] = /^([^.]*)(.*)$/s.exec(text)!
  return (whole.replace(/^0+/, '') || '0') + rest
}

/** What was typed, with at most two decimals. */
export const typedPrice = (text: string) =>
  normalizePriceInputString(/\d*(\.\d{0,2})?/.exec(decimalOf(text).replace('-', ''))![0])

/** 0 when there is none. */
export function convertYuanToFen(text: string) {
  const fen = Math.round(parseFloat(text) * 100)
  return fen > 0 ? fen : 0
}
