import type { Part } from '../../../parts'
import { clauseOf } from '../../clauses'

export const surely = (is: string, at: number, said: string): Part => ({
  is,
  at,
  end: at + said.length,
  said,
  sure: 1,
  chance: () => 1,
})

/** Whether something of a kind stands in the same clause. */
export const within = (text: string, { at, end }: Part, read: readonly Part[], isMeant: (part: Part) => boolean) => {
  const [from, to] = clauseOf(text, { at, end })
  return read.some(part => isMeant(part) && part.at < to && part.end > from)
}

/** Finds what such words tell, except where their clause tells it already; `said`: in plain words. */
export const finder =
  (is: string, words: RegExp, isTold: (is: string) => boolean, said?: string) =>
  (text: string, read: readonly Part[]) =>
    [...text.matchAll(words)]
      .map(({ 0: found, index }) => surely(is, index, said ?? found))
      .filter(part => !within(text, part, read, ({ is }) => isTold(is)))
