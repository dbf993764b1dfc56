/** Stands for the name of a pet: whatever it is called, a name is a name. Its other characters are `REST`. */
const NAME = '\ue000'
const REST = '\ue001'
/** Writes a mark in place of each name, as long as the name. */
export function withoutNames(text: string, names: readonly string[]) {
  const longestFirst = names.filter(Boolean).toSorted((a, b) => b.length - a.length)
  const pattern = longestFirst.map(name => name.replaceAll(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|')
  return pattern ? text.replace(new RegExp(pattern, 'gi'), name => NAME + REST.repeat(name.length - 1)) : text
}

/** What belongs together: a name, a day of the week, a number, a word in Latin letters. All else is a character by itself. */
const WORDS =
  /\ue000\ue001*|(?:周|星期|礼拜)[一二三四五六日天]|\d+(?:\.\d+)?|[a-z]+|[零一二两三四五六七八九十百千万]{2,}|\s+|./gisu
export const wordsIn = (text: string) => Array.from(text.matchAll(WORDS), ({ 0: said, index }) => ({ said, at: index }))

/** What a word counts as: numbers are alike, whatever they say. */
export function kindOf(word: string) {
  if (word[0] === NAME) return 'N'
  if (/^\d/.test(word)) return word.includes('.') ? '0.0' : '0'.repeat(word.length)
  if (word.length > 1 && /^[零一二两三四五六七八九十百千万]/.test(word)) return '一一'
  if (/^[a-z]/i.test(word)) return word.length < 3 ? word.toLowerCase() : 'a'
  if (word.length > 1 && /^[周星礼]/.test(word)) return '周'
  return /^\s/.test(word) ? ' ' : word === ',' ? '，' : word
}
