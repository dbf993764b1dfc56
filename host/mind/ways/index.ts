import { readFileSync } from 'node:fs'
import { learner, type Guess } from '../learn'

/**
 * How owners say things: each text file holds what they worry or wonder about and, below each, ways of saying it, a line
 * each. More of them make zor understand more; nothing else has to be changed. A heading that the lists of words don't
 * know tells only what the others are not.
 */
const FILES = ['urgent', 'ill', 'harmless', 'life', 'other'] as const

export interface Topic {
  kind: (typeof FILES)[number]
  worries: string[]
}

const read = () =>
  FILES.flatMap(kind =>
    readFileSync(new URL(`${kind}.txt`, import.meta.url), 'utf8')
      .split(/^# /m)
      .slice(1)
      .flatMap(part => {
        const [heading = '', ...lines] = part.trim().split('\n')
        const topic: Topic = { kind, worries: heading.split(' ') }
        return lines.map(line => [topic, plainly(line)] as const)
      }),
  )

/** Neither who it is about nor how a text is pointed tells what it's about. */
export const plainly = (text: string) =>
  text
    .toLowerCase()
    .replace(/布丁|年糕|小黑|它+/g, '它')
    .replace(/[^\p{L}\p{N}]+/gu, ' ')

/** All ways of such kinds. */
export const waysLike = (...kinds: Topic['kind'][]) => read().filter(([{ kind }]) => kinds.includes(kind))

export type Way = Guess<Topic>

const topicsOf = learner(read)
/** What a text, with "它" for every name, is about; the likeliest first. */
export const waysOf = (text: string) => topicsOf(plainly(text))
