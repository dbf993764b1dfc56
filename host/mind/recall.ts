import { featuresOf, inSteps, STEP, type Ask, type Example } from './learn'

/** What all texts say counts so many times beside what those of one label do. */
const USUAL = 20
/** How much the nearest texts count more than the others. */
const NEAREST = 20
/** And the words of all of them, beside that. */
const WORDS = 0.2
/** What is as good as out of the question isn't told. */
const SLIGHT = 0.0001
/** Texts that share so little say nothing of each other. */
const ALIKE = 0.1

/**
 * Knows questions again, by ways of asking them: by the words of all ways, and by the ways that come nearest. There is next
 * to nothing to learn, and a few ways are enough, so there can be any number of questions.
 */
export const recaller = <Label>(examples: () => readonly Example<Label>[]) => inSteps(remembering(examples))

function* remembering<Label>(read: () => readonly Example<Label>[]): Generator<void, Ask<Label>> {
  const examples = read()
  const labels = [...new Set(examples.map(([label]) => label))]
  const places = new Map(labels.map((label, at) => [label, at]))
  const sizes = new Float64Array(labels.length)
  /** Which texts have a feature, those of a label after each other. */
  const having = new Map<number, number[]>()
  const labelOf = new Uint16Array(examples.length)
  const sorted = examples.map(([label, text]) => [places.get(label)!, text] as const).sort(([a], [b]) => a - b)
  for (const [index, [label, text]] of sorted.entries()) {
    if (index % STEP === 0) yield
    labelOf[index] = label
    sizes[label]!++
    for (const feature of featuresOf(text)) {
      const texts = having.get(feature)
      if (texts) texts.push(index)
      else having.set(feature, [index])
    }
  }
  const count = examples.length
  /** What few texts have tells more. */
  const worthOf = (texts: readonly number[] = []) => Math.log((count + 1) / (texts.length + 1))
  const lengths = new Float32Array(count)
  for (const texts of having.values()) {
    const worth = worthOf(texts)
    for (const text of texts) lengths[text]! += worth
  }
  const scales = lengths.map(length => 1 / Math.sqrt(length || 1))

  return text => {
    const alike = new Float32Array(count)
    const words = new Float64Array(labels.length)
    const shared = new Float64Array(labels.length)
    let length = 0
    let known = 0
    for (const feature of featuresOf(text)) {
      const texts = having.get(feature)
      const worth = worthOf(texts)
      length += worth
      if (!texts) continue
      known++
      const usual = (USUAL * texts.length) / count
      for (let from = 0; from < texts.length;) {
        const label = labelOf[texts[from]!]!
        let to = from
        for (; to < texts.length && labelOf[texts[to]!] === label; to++) alike[texts[to]!]! += worth
        words[label]! += Math.log(1 + (to - from) / usual)
        shared[label]! += worth
        from = to
      }
    }
    const near = sizes.slice()
    const own = 1 / Math.sqrt(length || 1)
    for (let at = 0; at < count; at++) {
      const same = alike[at]! * own * scales[at]!
      if (same > ALIKE) near[labelOf[at]!]! += Math.exp(NEAREST * same) - 1
    }
    const scores = near.map((sum, at) => {
      const size = sizes[at]!
      return Math.log(sum / size) + WORDS * (words[at]! + known * Math.log(USUAL / (size + USUAL)))
    })
    const most = scores.reduce((one, other) => Math.max(one, other))
    const odds = scores.map(score => Math.exp(score - most))
    const all = odds.reduce((sum, each) => sum + each, 0)
    return labels
      .flatMap((label, at) =>
        odds[at]! / all > SLIGHT ? { label, sure: odds[at]! / all, shared: shared[at]! / (length || 1) } : [],
      )
      .toSorted((a, b) => b.sure - a.sure)
  }
}
