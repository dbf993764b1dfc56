import { plainNumbers } from '../sentence/numbers'
import { kindOf, withoutNames, wordsIn } from './words'

export const FILES = ['diary', 'money', 'stock', 'pet'] as const

/** A sentence to learn from: its words, and its parts with their first and last word and the digits of what they tell of. */
export type Example = [words: string[], parts: [label: string, first: number, last: number, digits: string][]]

export const MARKED = /\[([^:[\]\d]+)(\d*):([^[\]]+)\]/g
/** The pets of the examples. */
const NAMES = ['布丁', '年糕', '小黑']

export function exampleIn(line: string): Example {
  const parts: { label: string; at: number; end: number; digits: string }[] = []
  let text = ''
  let from = 0
  for (const { 0: whole, 1: label, 2: digits, 3: said, index } of line.matchAll(MARKED)) {
    text += plainNumbers(line.slice(from, index))
    const at = text.length
    text += plainNumbers(said!)
    parts.push({ label: label!, at, end: text.length, digits: digits || '1' })
    from = index + whole.length
  }
  const words = wordsIn(withoutNames(text + plainNumbers(line.slice(from)), NAMES))
  const found: Example[1] = []
  for (const { label, at, end, digits } of parts) {
    // Two marks in one word, as in "四十[量:五克]", can't both have it.
    const first = Math.max(
      words.findLastIndex(word => word.at <= at),
      (found.at(-1)?.[2] ?? -1) + 1,
    )
    const last = words.findLastIndex(word => word.at < end)
    if (first <= last) found.push([label, first, last, digits])
  }
  return [words.map(({ said }) => kindOf(said)), found]
}
