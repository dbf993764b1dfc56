/** Prices are fen on the host, -1 for none, and yuan in the forms. */
export function formatDisplayYuanFromFen(price?: number | string) {
  const fen = parseInt(String(price ?? ''), 10)
  return fen >= 0 ? String(fen / 100) : ''
}

/** 0 when there is none. */
export function convertYuanToFen(text: string) {
  const fen = Math.round(parseFloat(text) * 100)
  return fen > 0 ? fen : 0
}
