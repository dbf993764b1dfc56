/*
 * Compares the clauses two parts stand in, once wholeAt has found that each clause has one name,
 * one bare meal word and one amount. The rule answers 0 within a clause, and undefined where it
 * can't tell.
 */
import type { Part } from '../../parts'
import { clauseOf } from '../clauses'
import { heads, isBare } from '../kinds'
import { isMeal, type Note, type Rule } from './pair'

/** Where the words begin that tell who had how much, and nothing else: "年糕吃了40克". */
function wholeAt(part: Part, { text, parts }: Note) {
  const [from, to] = clauseOf(text, part)
  const own = parts.filter(({ at, end }) => at >= from && end <= to)
  const [name, ...names] = own.filter(({ is }) => is === '谁')
  const [head, ...others] = own.filter(({ is }) => heads.has(is))
  const much = own.filter(({ is }) => is === '量')
  const isWhole = name && !names.length && head && !others.length && much.length === 1
  return isWhole && isMeal(head) && isBare(head.said) && !/[只个人们都]/.test(name.said) ? from : undefined
}

/** "布丁吃了30克，年糕吃了40克，小黑吃了50克": each piece tells of its own cat. */
export const ofAlike: Rule[] = [
  (first, last, note) => {
    const [one, other] = [wholeAt(first, note), wholeAt(last, note)]
    // The clause that opens a sentence can start at 0, so both are compared with undefined and not
    // tested for truth.
    if (one === undefined || other === undefined || first.is === '况' || last.is === '况') return
    if (one !== other) return first.is === '时' ? undefined : 0
    return note.parts.some(part => part.is === '谁' && ![one, undefined].includes(wholeAt(part, note))) ? 1 : undefined
  },
]
