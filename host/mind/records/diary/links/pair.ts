import type { Part, Reading } from '../../../parts'
import type { Overseen } from '../overseen'

/** A note, and what is known of it before its parts are put together. */
export interface Note extends Overseen {
  text: string
  parts: readonly Part[]
  together: Reading['together']
}

/** How likely two parts of a note tell of the same thing, as they stand in it; nothing where a rule can't tell. */
export type Rule = (first: Part, last: Part, note: Note) => number | undefined

/** Whether anybody is named there. */
export const isNamedIn = ({ parts }: Note, from: number, to = Infinity) =>
  parts.some(({ is, at }) => is === '谁' && at >= from && at < to)

/** What is given in portions. */
export const isTaken = ({ is }: Part) => '吃喝保药'.includes(is)
export const isMeal = ({ is }: Part) => is === '吃' || is === '喝'
