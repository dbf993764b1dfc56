import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'
import { heads, isBare } from '../kinds'
import { isMeal, type Note, type Rule } from './pair'

/** The words that tell who had how much, or when, and nothing else: "年糕吃了40克", "中午吃了40克". */
function pieceOf(part: Part, { text, parts }: Note) {
  const [from, to] = clauseOf(text, part)
  const own = parts.filter(({ at, end }) => at >= from && end <= to)
  const labelled = (label: string) => own.filter(({ is }) => is === label)
  const [head, ...others] = own.filter(({ is }) => heads.has(is))
  const [names, hours] = [labelled('谁'), labelled('时')]
  const isPlain = head && !others.length && isMeal(head) && isBare(head.said) && labelled('量').length === 1
  const isOfOne = names.length < 2 && names.every(({ said }) => !/[只个人们都]/.test(said))
  return isPlain && isOfOne && names.length + hours.length > 0
    ? { from, 谁: names.length, 时: hours.length }
    : undefined
}

/** "布丁30克，小黑没胃口就吃了10克": nothing but who had how much, in a piece of its own. */
function isShare(part: Part, { text, parts }: Note) {
  const [from, to] = clauseOf(text, part)
  return (
    parts
      .filter(({ at, end }) => at >= from && end <= to)
      .map(({ is }) => is)
      .join('') === '谁量'
  )
}
const hasOwnName = (part: Part, { text, parts }: Note) => {
  const [from] = clauseOf(text, part)
  return parts.some(({ is, at }) => is === '谁' && at >= from && at < part.at)
}

/** "布丁吃了30克，年糕吃了40克", "早上吃了30克，中午吃了40克": each piece tells of its own cat or hour. */
export const ofAlike: Rule[] = [
  (first, last, note) =>
    isShare(first, note) &&
    last.at >= clauseOf(note.text, first)[1] &&
    note.parts.some(
      head =>
        head.is === '吃' &&
        isBare(head.said) &&
        clauseOf(note.text, head)[0] === clauseOf(note.text, last)[0] &&
        hasOwnName(head, note),
    )
      ? 0
      : undefined,
  (first, last, note) => {
    const [one, other] = [pieceOf(first, note), pieceOf(last, note)]
    if (!one || !other || first.is === '况' || last.is === '况') return
    if (one.from === other.from) {
      const isOneOfSome = note.parts.some(part => (pieceOf(part, note)?.from ?? one.from) !== one.from)
      return isOneOfSome ? 1 : undefined
    }
    // "出了30克，又出了30克全让年糕一个人吃了"
    if (last.is === '谁' && !one.谁) return
    // Whose and when it was may be told once for all that follows.
    const isForAll = (first.is === '谁' || first.is === '时') && !other[first.is]
    if (!isForAll) return 0
    return first.is === '谁' && first === note.parts.findLast(({ is, at }) => is === '谁' && at < last.at)
      ? 1
      : undefined
  },
]
