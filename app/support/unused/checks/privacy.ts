/**
 * Finds private data in a text by words and by patterns, and masks values whose kind the caller
 * names. The word list is shared by the whole module, so adding or removing a word changes later
 * answers for every caller.
 */
const sensitiveWords = new Set(['密码', 'password', '身份证', '银行卡', 'token', '令牌'])

/**
 * Lower case, because texts are lowered before the search. Blank words drop out: an empty one
 * would be found in every text.
 */
const list = (words: string | readonly string[]) =>
  [words].flat().flatMap(word => (word as string).trim().toLowerCase() || [])
export const addSensitiveWords = (words: string | readonly string[]) =>
  list(words).forEach(word => sensitiveWords.add(word))
export const removeSensitiveWords = (words: string | readonly string[]) =>
  list(words).forEach(word => sensitiveWords.delete(word))

/**
 * Kinds may overlap: eighteen digits standing alone are both an id card and a bank card.
 */
const patterns = {
  phone: /1[3-9]\d{9}/,
  email: /\b[\w.%+-]+@[a-z\d.-]+\.[a-z]{2,}\b/i,
  id_card: /\b(\d{15}|\d{18}|\d{17}x)\b/i,
  bank_card: /\b\d{16,19}\b/,
}

/** What in a text is better not told to anybody. */
export function hasSensitiveInfo(text?: string) {
  const lower = (text ?? '').toLowerCase()
  const types = Object.entries(patterns).flatMap(([type, pattern]) => (pattern.test(lower) ? type : []))
  if ([...sensitiveWords].some(word => lower.includes(word))) types.unshift('sensitive_word')
  return { hasSensitive: types.length > 0, types }
}

export type SensitiveDataType = 'phone' | 'email' | 'id_card' | 'bank_card' | 'password' | 'token' | 'custom'

/** The start and the end of a text, and between them one sign for each that is hidden. */
const hide = (text: string, start: number, end: number, sign = '*') =>
  text.slice(0, start) + sign.repeat(text.length - start - end) + text.slice(text.length - end)

/** Leaves enough of a text to know it again, and no more. */
export function maskSensitiveData(
  value: string,
  type: SensitiveDataType,
  { maskChar = '*', keepStart = 3, keepEnd = 4 } = {},
) {
  // A value that doesn't fit its kind falls through to the last line: 13800138000 as an email
  // gives 13***00. The length checks also keep `hide` from repeating a sign a negative number of
  // times, which would throw.
  const { length } = value
  const at = value.indexOf('@')
  if (type === 'phone' && length === 11) return hide(value, 3, 4)
  if (type === 'email' && at > 3) return `${value.slice(0, 3)}***${value.slice(at)}`
  if (type === 'id_card' && length >= 15) return hide(value, 3, 4)
  if (type === 'bank_card' && length >= 12) return hide(value, 4, 4)
  if (type === 'password') return hide(value, 0, 0)
  if (type === 'token' && length > 12) return `${value.slice(0, 8)}...${value.slice(-4)}`
  if (type === 'custom' && length > keepStart + keepEnd) return hide(value, keepStart, keepEnd, maskChar)
  return length > 6 ? `${value.slice(0, 2)}***${value.slice(-2)}` : value
}
