import { encode, label, pairs, readLearned, type Learned, type Span } from './network'
import type { Named } from '../sentence/pets'
import { kindOf, wordsIn } from './words'

/**
 * What of a sentence is what, and what belongs together, learned from sentences as owners say them. Each text file holds a
 * sentence a line, with what matters marked: "[谁1:布丁]吃了[量1:半碗][吃1:猫粮]，[谁2:年糕][没2:没吃]". Pieces with the same
 * digit tell of the same thing. More of them make zor understand more, after `npm run learn`. The `.rough` ones are
 * marked less carefully, and only help to begin with.
 */
export type File = 'diary' | 'money' | 'stock' | 'pet'

/** A piece of a text. */
export interface Place {
  at: number
  end: number
}

/** A piece of a text and what it is. */
export interface Part extends Place {
  is: string
  said: string
  /** How likely it is that, from 0 to 1, wherever it ends. */
  sure: number
  /** How likely it is one of these. */
  chance(...labels: string[]): number
}

export interface Reading {
  parts: Part[]
  /** What lies between them, and may well be one. */
  perhaps: Place[]
  /** How likely two parts tell of the same thing. */
  together(one: Part, other: Part): number
}

/** Below this, what names a thing may well be something else: it is told, but nothing is written down. */
export const SURE = 0.65
/** Above this, what nobody marked may well be a part. */
const POSSIBLE = 0.4

let learned: Learned | undefined

/** Reads a text that may name these pets. */
export function partsOf(file: File, text: string, pets: readonly Named[] = []): Reading {
  learned ??= readLearned(new URL('learned.bin', import.meta.url))
  const words = wordsIn(text, pets)
  const states = encode(
    learned,
    words.map(({ said }) => kindOf(said)),
  )
  const labels = learned.labels[file]!
  const spans: Span[] = []
  const labelled = label(learned, file, states)
  labelled.forEach(({ state }, at) => {
    if (state % 2) spans.push({ label: (state - 1) / 2, first: at, last: at })
    else if (state) spans.at(-1)!.last = at
  })
  const parts = spans.map(({ label, first, last }): Part => {
    const { at } = words[first]!
    const end = words[last]!.at + words[last]!.said.length
    const chanceOf = (label: number) =>
      Math.max(...labelled.slice(first, last + 1).map(({ chances }) => chances[label]!))
    return {
      is: labels[label]!,
      at,
      end,
      said: text.slice(at, end),
      sure: chanceOf(label),
      chance: (...some) => some.reduce((sum, name) => sum + chanceOf(labels.indexOf(name)), 0),
    }
  })
  const perhaps: Place[] = []
  labelled.forEach(({ state, chances }, index) => {
    const { at, said } = words[index]!
    if (state || chances.reduce((sum, chance) => sum + chance, 0) < POSSIBLE || !said.trim()) return
    const last = perhaps.at(-1)
    if (last?.end === at) last.end += said.length
    else perhaps.push({ at, end: at + said.length })
  })
  const likely = pairs(learned, file, states, spans)
  return {
    parts,
    perhaps,
    together(one, other) {
      // Whoever knows better what a part is may have made it anew.
      const [a, b] = [one, other].map(({ at }) => parts.findIndex(part => part.at === at)) as [number, number]
      return a < 0 || b < 0 ? 0 : likely(Math.min(a, b), Math.max(a, b))
    },
  }
}
