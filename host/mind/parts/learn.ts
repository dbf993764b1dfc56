import { shuffles } from '../order'

/** A piece of a text and what it is. */
export interface Part {
  is: string
  at: number
  end: number
}

/** A text in which everything is marked that matters. */
export interface Example {
  text: string
  parts: Part[]
}

const ROUNDS = 4
/** What stands in fewer places tells nothing of others. */
const SEEN = 3

/** What belongs together: a name, a day of the week, a number, a word in Latin letters. All else is a character by itself. */
const WORDS =
  /它+|(?:周|星期|礼拜)[一二三四五六日天]|\d+(?:\.\d+)?|[a-z]+|[零一二两三四五六七八九十百千万]{2,}|\s+|./gisu

const wordsIn = (text: string) => [...text.matchAll(WORDS)]

/** Numbers are alike, whatever they say. */
function kindOf(word: string) {
  if (/^\d/.test(word)) return word.includes('.') ? '0.0' : '0'.repeat(word.length)
  if (/^[零一二两三四五六七八九十百千万]/.test(word)) return '一'
  if (/^[a-z]/i.test(word)) return word.length < 3 ? word.toLowerCase() : 'a'
  if (word.length > 1 && /^[周星礼]/.test(word)) return '周'
  return word[0] === '它' ? '它' : /^\s/.test(word) ? ' ' : word
}

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })
/** For each of the words which word of the language it stands in, and where in it. */
function language(text: string, words: readonly { index: number }[]) {
  const found = [...segmenter.segment(text)]
  let at = 0
  return words.map(({ index }) => {
    while (at + 1 < found.length && found[at + 1]!.index <= index) at++
    const { segment = '', index: from = 0 } = found[at] ?? {}
    const next = from + segment.length
    return { word: segment, place: segment.length < 2 ? 'S' : index === from ? 'B' : index === next - 1 ? 'E' : 'M' }
  })
}

/** What each word is known by: those around it. */
function cluesOf(words: readonly string[], of: readonly { word: string; place: string }[]) {
  const kinds = ['<', '<', '<', ...words.map(kindOf), '>', '>', '>']
  return words.map((word, index) => {
    const [a, b, c, d, e, f, g] = kinds.slice(index) as [string, string, string, string, string, string, string]
    return [
      `0${d}`,
      `1${c}`,
      `2${e}`,
      `3${b}`,
      `4${f}`,
      `5${c}${d}`,
      `6${d}${e}`,
      `7${b}${c}`,
      `8${e}${f}`,
      `9${b}${c}${d}`,
      `A${c}${d}${e}`,
      `B${d}${e}${f}`,
      `C${a}${b}${c}`,
      `D${e}${f}${g}`,
      `E${word.toLowerCase()}`,
      `F${c}|${e}`,
      `K${of[index]!.place}`,
      `L${of[index]!.place}${of[index]!.word}`,
      `M${of[index]!.place}${of[index + 1]?.place}${of[index - 1]?.place}`,
      `N${of[index - 1]?.word}`,
      `O${of[index + 1]?.word}`,
    ]
  })
}

/** What each word of a text is known by. */
function cluesIn(text: string, words = wordsIn(text)) {
  return cluesOf(
    words.map(([word]) => word),
    language(text, words),
  )
}

/** What was learned, in a form that can be kept in a file. */
export interface Learned {
  /**
   * Each word stands in a state: 0 outside of everything, 2n + 1 where a part with label n begins, 2n + 2 within it.
   */
  labels: string[]
  clues: string[]
  /** For which states each clue speaks, and how much: those of clue n lie from `from[n]` to `from[n + 1]`. */
  from: Uint32Array
  states: Uint8Array
  worth: Float32Array
  /** How well a state follows another, or in the last place the beginning of a text. */
  steps: Float32Array
}

/** The likeliest states of words, by what speaks for each state. */
function likeliest(scores: readonly Float32Array[], steps: Float32Array) {
  const count = scores[0]?.length ?? 0
  const from: Uint8Array[] = []
  let before: Float32Array | undefined
  for (const here of scores) {
    const back = new Uint8Array(count)
    for (let state = 0; state < count; state++) {
      let best = 0
      let most = -Infinity
      // Only within a part can it go on.
      const within = state > 0 && state % 2 === 0
      if (before)
        for (let last = within ? state - 1 : 0; last < (within ? state + 1 : count); last++) {
          const score = before[last]! + steps[state * (count + 1) + last]!
          if (score > most) {
            most = score
            best = last
          }
        }
      else if (!within) most = steps[state * (count + 1) + count]!
      here[state]! += most
      back[state] = best
    }
    from.push(back)
    before = here
  }
  let state = before ? before.indexOf(Math.max(...before)) : 0
  const states = new Uint8Array(scores.length)
  for (let at = scores.length - 1; at >= 0; at--) {
    states[at] = state
    state = from[at]![state]!
  }
  return states
}

/** Learns from examples which parts of a text are what (an averaged perceptron over a chain). */
export function learnParts(examples: readonly Example[]): Learned {
  const labels = [...new Set(examples.flatMap(({ parts }) => parts.map(({ is }) => is)))]
  const count = 2 * labels.length + 1
  const found = examples.map(({ text }) => cluesIn(text))
  const times = new Map<string, number>()
  for (const places of found)
    for (const clues of places) for (const clue of clues) times.set(clue, (times.get(clue) ?? 0) + 1)
  const rows = new Map<string, number>()
  for (const [clue, many] of times) if (many >= SEEN) rows.set(clue, rows.size * count)
  const texts = found.map(places => places.map(clues => clues.flatMap(clue => rows.get(clue) ?? [])))
  const answers = examples.map(({ text, parts }) => {
    let last: Part | undefined
    return Uint8Array.from(wordsIn(text), ({ index }) => {
      const part = parts.find(({ at, end }) => at <= index && index < end)
      const state = part ? 2 * labels.indexOf(part.is) + (part === last ? 2 : 1) : 0
      last = part
      return state
    })
  })

  const weights = new Float32Array(rows.size * count)
  const steps = new Float32Array(count * (count + 1))
  /** What they have been on the way, so that the last examples don't weigh more than the first. */
  const sum = new Float32Array(weights.length)
  const stepSum = new Float32Array(steps.length)
  let now = 1
  const change = (of: Float32Array, sums: Float32Array, place: number, by: number) => {
    of[place]! += by
    sums[place]! += by * now
  }
  const scoresOf = (places: readonly number[][]) =>
    places.map(clues => {
      const scores = new Float32Array(count)
      for (const row of clues) for (let state = 0; state < count; state++) scores[state]! += weights[row + state]!
      return scores
    })

  const shuffle = shuffles(texts.length)
  /** How often in a row each was right: it then needs no look every time. */
  const right = new Uint8Array(texts.length)
  for (let round = 0; round < ROUNDS; round++) {
    for (const index of shuffle()) {
      if (right[index]! > 1 && (round + index) % 2) continue
      const places = texts[index]!
      const [answer, said] = [answers[index]!, likeliest(scoresOf(places), steps)]
      right[index] = answer.every((state, at) => state === said[at]) ? right[index]! + 1 : 0
      places.forEach((clues, at) => {
        const [is, was] = [answer[at]!, said[at]!]
        const [isAfter, wasAfter] = at ? [answer[at - 1]!, said[at - 1]!] : [count, count]
        if (is !== was)
          for (const row of clues) {
            change(weights, sum, row + is, 1)
            change(weights, sum, row + was, -1)
          }
        if (is !== was || isAfter !== wasAfter) {
          change(steps, stepSum, is * (count + 1) + isAfter, 1)
          change(steps, stepSum, was * (count + 1) + wasAfter, -1)
        }
      })
      now++
    }
  }

  const from = new Uint32Array(rows.size + 1)
  const states: number[] = []
  const worth: number[] = []
  for (let clue = 0; clue < rows.size; clue++) {
    for (let state = 0; state < count; state++) {
      const place = clue * count + state
      if (!sum[place] && !weights[place]) continue
      states.push(state)
      worth.push(weights[place]! - sum[place]! / now)
    }
    from[clue + 1] = states.length
  }
  return {
    labels,
    clues: [...rows.keys()],
    from,
    states: Uint8Array.from(states),
    worth: Float32Array.from(worth),
    steps: steps.map((each, at) => each - stepSum[at]! / now),
  }
}

/** Answers how to ask what was learned. */
export function readerOf({ labels, clues, from, states, worth, steps }: Learned) {
  const numbers = new Map(clues.map((clue, number) => [clue, number]))
  const count = 2 * labels.length + 1
  return (text: string): Part[] => {
    const words = wordsIn(text)
    const scores = cluesIn(text, words).map(known => {
      const here = new Float32Array(count)
      for (const clue of known) {
        const number = numbers.get(clue)
        if (number === undefined) continue
        for (let at = from[number]!; at < from[number + 1]!; at++) here[states[at]!]! += worth[at]!
      }
      return here
    })
    const parts: Part[] = []
    likeliest(scores, steps).forEach((state, index) => {
      const { 0: word, index: at } = words[index]!
      if (state % 2) parts.push({ is: labels[(state - 1) / 2]!, at, end: at + word.length })
      else if (state) parts.at(-1)!.end = at + word.length
    })
    return parts
  }
}
