import { plainNumber } from './numbers'

/** Money is whole fen everywhere but before the user's eyes. */
export const fenToYuanString = (fen?: number | string | null) => (Number(fen ?? 0) / 100).toFixed(2)

/** Nothing typed counts as 0, and what is no number as NaN: also "1,250", which may be meant either way. */
export function yuanStringToFen(yuan: string | number) {
  const text = /,\d{3}$/.test(String(yuan).trim()) ? '?' : plainNumber(String(yuan)).trim()
  return /^([+-]?(\d+\.?\d*|\.\d+))?$/.test(text) ? Math.round(Number(text) * 100) : NaN
}
