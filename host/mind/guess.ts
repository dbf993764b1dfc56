/** What tells of a text which of several things it is about, gathered from many. */
export interface Hints {
  /** What the labels are called. */
  names: string[]
  /** What texts are known by, in order. */
  features: Int32Array
  /** How much each of them tells: what few texts have tells more. */
  worth: Float32Array
  /** How much each feature speaks for or against a label, in rows of those for which it says something. */
  rows: Int32Array
  labels: Uint16Array
  weights: Float32Array
  /** Which texts have a feature, and of each text its label and length. */
  starts: Int32Array
  having: Int32Array
  labelOf: Uint16Array
  lengths: Float32Array
  /** How many texts each label has. */
  sizes: Int32Array
}

const SPACE = 32
/** Two characters as one small number, which is much quicker to look up than a text. */
const pair = (one: number, other: number) => (one & 0x7fff) * 0x8000 + (other & 0x7fff)

/** What a text is known by: its characters, alone and two in a row. */
export function featuresOf(text: string) {
  const found = new Set<number>()
  for (let at = 0; at < text.length; at++) {
    const code = text.charCodeAt(at)
    const next = text.charCodeAt(at + 1)
    if (code === SPACE) continue
    found.add(-code)
    if (next && next !== SPACE) found.add(pair(code, next))
  }
  return [...found]
}

export function placeIn(sorted: Int32Array, value: number) {
  let [from, to] = [0, sorted.length]
  while (from < to) {
    const middle = (from + to) >> 1
    if (sorted[middle]! < value) from = middle + 1
    else to = middle
  }
  return sorted[from] === value ? from : -1
}

/** Turns scores into how likely each is; all of them together are 1. */
export function toOdds(scores: Float32Array) {
  const most = scores.reduce((one, other) => Math.max(one, other))
  let sum = 0
  for (let at = 0; at < scores.length; at++) sum += scores[at] = Math.exp(scores[at]! - most)
  for (let at = 0; at < scores.length; at++) scores[at]! /= sum
  return scores
}

/** How much the nearest texts count beside what all together tell. */
const NEAR = 0.4
/** What all texts say counts so many times beside what those of one label do. */
const USUAL = 20
/** How much the nearest texts count more than the others. */
const NEAREST = 20
/** And the words of all of them, beside that. */
const WORDS = 0.2
/** So many features a long text counts like. */
const LONG = 30
/** Texts that share so little say nothing of each other. */
const ALIKE = 0.1

/** Answers how likely a text is about each label, in their order: by what speaks for it, and by the texts that come nearest. */
export function guesser(hints: Hints) {
  const { features, worth, rows, labels, weights, starts, having, labelOf, lengths, sizes } = hints
  const alike = new Float32Array(labelOf.length)
  const most = Math.log(labelOf.length + 1)

  /** What speaks for each label in general. */
  function weigh(known: readonly number[]) {
    const scores = new Float32Array(sizes.length)
    const length = Math.hypot(...known.map(feature => worth[feature]!)) || 1
    for (const feature of known)
      for (let at = rows[feature]!; at < rows[feature + 1]!; at++)
        scores[labels[at]!]! += (worth[feature]! / length) * weights[at]!
    return toOdds(scores)
  }

  /** What the nearest texts of each label say, and the words of all of them, as logarithms. */
  function recall(known: readonly number[], unknown: number) {
    alike.fill(0)
    const words = new Float64Array(sizes.length)
    for (const feature of known) {
      const [from, end] = [starts[feature]!, starts[feature + 1]!]
      const usual = (USUAL * (end - from)) / labelOf.length
      // The texts of a label stand after each other.
      for (let at = from; at < end;) {
        const first = at
        const label = labelOf[having[at]!]!
        for (; at < end && labelOf[having[at]!] === label; at++) alike[having[at]!]! += worth[feature]!
        words[label]! += Math.log(1 + (at - first) / usual)
      }
    }
    const near = Float64Array.from(sizes)
    const length = Math.sqrt(known.reduce((sum, feature) => sum + worth[feature]!, unknown * most)) || 1
    for (let at = 0; at < alike.length; at++) {
      const same = alike[at]! / length / lengths[at]!
      if (same > ALIKE) near[labelOf[at]!]! += Math.exp(NEAREST * same) - 1
    }
    // The words of a long story, taken together, would speak for anything.
    const share = WORDS * Math.min(1, LONG / known.length)
    return near.map(
      (sum, at) =>
        Math.log(sum / sizes[at]!) + share * (words[at]! + known.length * Math.log(USUAL / (sizes[at]! + USUAL))),
    )
  }

  /** `quickly` leaves out what takes longest: the nearest texts. */
  return (text: string, quickly = false) => {
    const all = featuresOf(text)
    const known = all.map(feature => placeIn(features, feature)).filter(place => place >= 0)
    if (quickly) return weigh(known)
    const near = recall(known, all.length - known.length)
    return toOdds(weigh(known).map((odds, at) => NEAR * near[at]! + (1 - NEAR) * Math.log(odds + 1e-9)))
  }
}
