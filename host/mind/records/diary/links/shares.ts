import { clauseOf } from '../../clauses'
import { isBare } from '../kinds'
import { isNamedIn, type Rule } from './pair'

/** "布丁30克，小黑没胃口就吃了10克": who had how much, and nothing else, in a piece of its own. */
export const ofShares: Rule = (first, last, note) => {
  const [from, to] = clauseOf(note.text, first)
  const told = note.parts.filter(({ at, end }) => at >= from && end <= to).map(({ is }) => is)
  const [next] = clauseOf(note.text, last)
  const isOther = note.parts.some(
    ({ is, said, at, end }) =>
      is === '吃' && isBare(said) && clauseOf(note.text, { at, end })[0] === next && isNamedIn(note, next, at),
  )
  return told.join('') === '谁量' && last.at >= to && isOther ? 0 : undefined
}
