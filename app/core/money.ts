/** Money is whole fen everywhere but before the user's eyes. */
export const fenToYuanString = (fen?: number | string | null) => (Number(fen ?? 0) / 100).toFixed(2)

/** Nothing typed counts as 0, and what is no number as NaN. */
export function yuanStringToFen(yuan: string | number) {
  const text = String(yuan).trim()
  return /^([+-]?(\d+\.?\d*|\.\d+))?$/.test(text) ? Math.round(Number(text) * 100) : NaN
}
