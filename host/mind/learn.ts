export interface Guess<Label> {
  label: Label
  /** Between 0 and 1; all of them together are 1. */
  sure: number
  /** How much of the text the examples of this label say as well, from 0 to 1. */
  shared: number
}

/** Labels that are as good as out of the question learn nothing from a text. */
const SLIGHT = 0.01

/** So many texts take a few thousandths of a second. */
export const STEP = 100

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
  return found
}

/** A number that only the text itself decides, and looks like chance. */
function lotOf(text: string, round: number) {
  let lot = round + 1
  for (let at = 0; at < text.length; at++) lot = Math.imul(lot ^ text.charCodeAt(at), 0x01000193)
  lot = Math.imul(lot ^ (lot >>> 15), 0x85ebca6b)
  return (lot ^ (lot >>> 13)) >>> 0
}

/** In which order to learn: each round another, in which new texts leave the others where they were. */
function shuffled(texts: readonly string[], round: number) {
  const lots = texts.map(text => lotOf(text, round))
  return Array.from(lots.keys()).sort((a, b) => lots[a]! - lots[b]!)
}

export type Ask<Label> = (text: string) => Guess<Label>[]

const unfinished: (() => boolean)[] = []
/** Learns a little more of all that is still to be learned, and tells whether that was all. */
export function learnMore() {
  if (unfinished[0]?.()) unfinished.shift()
  return !unfinished.length
}

/** Takes all lessons when it is first asked, or one at a time before. */
export function inSteps<Label>(lessons: Generator<void, Ask<Label>>): Ask<Label> {
  let ask: Ask<Label> | undefined
  function goOn() {
    const step = ask ? undefined : lessons.next()
    if (step?.done) ask = step.value
    return ask !== undefined
  }
  unfinished.push(goOn)
  return text => {
    while (!goOn());
    return ask!(text)
  }
}

export type Example<Label> = readonly [label: Label, text: string]

/**
 * Learns from examples what texts are about (a softmax regression). Answers how to ask: what a new text may be about, the
 * likeliest first. It learns always the same of the same examples.
 */
export const learner = <Label>(examples: () => readonly Example<Label>[]) => inSteps(learning(examples))

const ROUNDS = 2

function* learning<Label>(read: () => readonly Example<Label>[]): Generator<void, Ask<Label>> {
  const examples = read()
  const labels = [...new Set(examples.map(([label]) => label))]
  const places = new Map(labels.map((label, at) => [label, at]))
  const answers = examples.map(([label]) => places.get(label)!)
  const count = labels.length

  const found: Set<number>[] = []
  const times = new Map<number, number>()
  for (const [done, [, text]] of examples.entries()) {
    if (done % STEP === 0) yield
    const features = featuresOf(text)
    found.push(features)
    for (const feature of features) times.set(feature, (times.get(feature) ?? 0) + 1)
  }
  const numbers = new Map(Array.from(times.keys(), (feature, number) => [feature, number]))
  function numbersOf(features: Iterable<number>) {
    const known: number[] = []
    for (const feature of features) {
      const number = numbers.get(feature)
      if (number !== undefined) known.push(number)
    }
    return known
  }
  const texts: number[][] = []
  /** Which labels have which features. */
  const having = new Set<number>()
  for (const [index, said] of found.entries()) {
    if (index % STEP === 0) yield
    const features = numbersOf(said)
    texts.push(features)
    for (const feature of features) having.add(feature * count + answers[index]!)
  }
  /** What few texts have tells more. */
  const worth = Float32Array.from(times.values(), many => Math.log((texts.length + 1) / many))
  /** For each feature how much it speaks for each label. */
  const weights = new Float32Array(numbers.size * count)
  const scores = new Float32Array(count)

  const partOf = (feature: number | undefined, length: number) => (feature === undefined ? 0 : worth[feature]! / length)
  const rowOf = (feature = 0) => feature * count

  /** Fills `scores`. Answers by what each feature's worth is to be divided, so that long texts count like short ones. */
  function score(features: readonly number[]) {
    let square = 0
    for (const feature of features) square += worth[feature]! ** 2
    const length = Math.sqrt(square) || 1
    scores.fill(0)
    // This is what takes long, so it goes four features at a time; what is missing of the last four counts nothing.
    for (let from = 0; from < features.length; from += 4) {
      const [one, two, three, four] = [features[from], features[from + 1], features[from + 2], features[from + 3]]
      const [a, b, c, d] = [partOf(one, length), partOf(two, length), partOf(three, length), partOf(four, length)]
      const [first, second, third, fourth] = [rowOf(one), rowOf(two), rowOf(three), rowOf(four)]
      for (let at = 0; at < count; at++)
        scores[at]! +=
          a * weights[first + at]! + b * weights[second + at]! + c * weights[third + at]! + d * weights[fourth + at]!
    }
    let most = -Infinity
    for (let at = 0; at < count; at++) if (scores[at]! > most) most = scores[at]!
    let sum = 0
    for (let at = 0; at < count; at++) sum += scores[at] = Math.exp(scores[at]! - most)
    for (let at = 0; at < count; at++) scores[at]! /= sum
    return length
  }

  const lines = examples.map(([, text]) => text)
  for (let round = 0; round < ROUNDS; round++) {
    const step = 6 / (1 + 0.3 * round)
    for (const [done, index] of shuffled(lines, round).entries()) {
      if (done % STEP === 0) yield
      const features = texts[index]!
      const length = score(features)
      scores[answers[index]!]! -= 1
      const wrong: number[] = []
      for (let at = 0; at < count; at++) if (Math.abs(scores[at]!) > SLIGHT) wrong.push(at)
      for (const feature of features) {
        const part = (step * worth[feature]!) / length
        const row = feature * count
        for (const at of wrong) weights[row + at]! -= part * scores[at]!
      }
    }
  }

  return (text: string): Guess<Label>[] => {
    const said = featuresOf(text)
    const features = numbersOf(said)
    score(features)
    // What nobody ever said counts like what one did.
    const unknown = (said.size - features.length) * Math.log(texts.length + 1)
    const worthOf = (some: readonly number[]) => some.reduce((sum, feature) => sum + worth[feature]!, 0)
    const all = unknown + worthOf(features)
    const sharedWith = (at: number) =>
      worthOf(features.filter(feature => having.has(feature * count + at))) / (all || 1)
    return labels
      .map((label, at) => ({ label, sure: scores[at]!, shared: sharedWith(at) }))
      .toSorted((a, b) => b.sure - a.sure)
  }
}
