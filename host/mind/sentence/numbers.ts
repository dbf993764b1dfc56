const digits = '零一二三四五六七八九'
const steps: Record<string, number> = { 十: 10, 百: 100, 千: 1000, 万: 10_000 }

/** How a number can stand in a sentence: "12.5", "二十三", "两", "半". */
export const NUMBER = String.raw`(?:\d+(?:\.\d+)?|[零一二两三四五六七八九十百千万半]+)`

/** What such a text says. */
export function numberOf(text: string): number {
  if (/^\d/.test(text)) return Number(text)
  // "五百八" leaves the last "十" out.
  const [, last, tenths] = /([百千万])([一二两三四五六七八九])$/.exec(text) ?? []
  if (last) return numberOf(text.slice(0, -1)) + (numberOf(tenths!) * steps[last]!) / 10
  let whole = 0
  let digit = 0
  for (const character of text.replaceAll('两', '二')) {
    const step = steps[character]
    if (character === '半') return whole + digit + 0.5
    if (!step) digit = digits.indexOf(character)
    else if (step === 10_000) [whole, digit] = [(whole + digit) * step, 0]
    else [whole, digit] = [whole + (digit || 1) * step, 0]
  }
  return whole + digit
}
