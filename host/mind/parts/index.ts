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
  /** How likely two parts tell of the same thing. */
  together(one: Part, other: Part): number
}

/** A text, and how else it could have been read. */
export interface Read extends Reading {
  /** Each thing that was hard to tell, taken the other way: where it stands, and what the text says then. */
  others(): { places: Place[]; reading: Reading }[]
}

/** Below this, what names a thing may well be something else: it is told, but nothing is written down. */
export const SURE = 0.65
/** Below this, a part may be something else, and above the other what nobody marked may be one. */
const LIKELY = 0.6
const POSSIBLE = 0.4
/** So near to even chances, two parts may belong together or not. */
const OPEN = 0.17

let learned: Learned | undefined

const sum = (values: readonly number[]) => values.reduce((all, value) => all + value, 0)

/** Reads a text that may name these pets. */
export function partsOf(file: File, text: string, pets: readonly Named[] = []): Read {
  const known = (learned ??= readLearned(new URL('learned.bin', import.meta.url)))
  const words = wordsIn(text, pets)
  const states = encode(
    known,
    words.map(({ said }) => kindOf(said)),
  )
  const labels = known.labels[file]!
  const labelled = label(known, file, states)
  const chancesAt = ({ first, last }: Pick<Span, 'first' | 'last'>) =>
    labels.map((_, label) => Math.max(...labelled.slice(first, last + 1).map(({ chances }) => chances[label]!)))
  const placeOf = ({ first, last }: Pick<Span, 'first' | 'last'>) => ({
    at: words[first]!.at,
    end: words[last]!.at + words[last]!.said.length,
  })

  function readingOf(spans: Span[], isTurned = (_one: number, _other: number) => false): Reading {
    const parts = spans.map((span): Part => {
      const { at, end } = placeOf(span)
      const chances = chancesAt(span)
      return {
        is: labels[span.label]!,
        at,
        end,
        said: text.slice(at, end),
        sure: chances[span.label]!,
        chance: (...some) => sum(some.map(name => chances[labels.indexOf(name)]!)),
      }
    })
    const likely = pairs(known, file, states, spans)
    return {
      parts,
      together(one, other) {
        // Whoever knows better what a part is may have made it anew.
        const [a, b] = [one, other]
          .map(({ at }) => parts.findIndex(part => part.at === at))
          .toSorted((a, b) => a - b) as [number, number]
        if (a < 0) return 0
        return isTurned(a, b) ? 1 - likely(a, b) : likely(a, b)
      },
    }
  }

  const spans: Span[] = []
  /** What lies between them, and may well be one. */
  const perhaps: Span[] = []
  for (const [at, { state, chances }] of labelled.entries()) {
    if (state % 2) spans.push({ label: (state - 1) / 2, first: at, last: at })
    else if (state) spans.at(-1)!.last = at
    // "涂了点红霉素": "点" is none by itself.
    else if (sum(chances) >= POSSIBLE && !/^\s*点?$/.test(words[at]!.said)) {
      const last = perhaps.at(-1)
      if (last?.last === at - 1) last.last = at
      else perhaps.push({ label: 0, first: at, last: at })
    }
  }

  function others() {
    const inOrder = (some: Span[]) => some.toSorted((a, b) => a.first - b.first)
    const likeliest = (span: Span, but = -1) => {
      const chances = chancesAt(span).map((chance, label) => (label === but ? 0 : chance))
      return { ...span, label: chances.indexOf(Math.max(...chances)) }
    }
    const found = perhaps.map(span => ({
      places: [placeOf(span)],
      reading: readingOf(inOrder([...spans, likeliest(span)])),
    }))
    const likely = pairs(known, file, states, spans)
    for (const [at, span] of spans.entries()) {
      const chances = chancesAt(span)
      if (chances[span.label]! < LIKELY) {
        const other = likeliest(span, span.label)
        const rest = spans.filter(each => each !== span)
        const isNone = chances[other.label]! < 1 - sum(chances)
        // Nobody minds a remark too many.
        if (isNone && labels[span.label] === '况') continue
        found.push({ places: [placeOf(span)], reading: readingOf(isNone ? rest : inOrder([...rest, other])) })
      }
      for (const later of spans.keys())
        if (later > at && Math.abs(likely(at, later) - 0.5) < OPEN)
          found.push({
            places: [placeOf(span), placeOf(spans[later]!)],
            reading: readingOf(spans, (a, b) => a === at && b === later),
          })
    }
    return found
  }
  return { ...readingOf(spans), others }
}
