import { readFileSync } from 'node:fs'

/** A table of numbers, row after row. */
interface Table {
  rows: number
  columns: number
  values: Float32Array
}

/** What was learned, as `learn.py` writes it. */
export interface Learned {
  /** The words that are known; 0 and 1 stand for none and for any other. */
  words: Map<string, number>
  /** What the parts of a text can be, by the file that teaches it. */
  labels: Record<string, string[]>
  /** How far each layer looks; 0 is everywhere. */
  steps: number[]
  tables: Record<string, Table>
}

/** Reads a line that tells what follows, then each table: a scale for every row, and its numbers in a byte each. */
export function readLearned(path: URL): Learned {
  const file = readFileSync(path)
  const end = file.indexOf('\n')
  const { words, labels, steps, tables } = JSON.parse(file.toString('utf8', 0, end)) as {
    words: string[]
    labels: Record<string, string[]>
    steps: number[]
    tables: [name: string, rows: number, columns: number][]
  }
  let at = end + 1
  const read = tables.map(([name, rows, columns]) => {
    const values = new Float32Array(rows * columns)
    const from = at + 4 * rows
    for (let row = 0; row < rows; row++) {
      const scale = file.readFloatLE(at + 4 * row)
      for (let place = row * columns; place < (row + 1) * columns; place++)
        values[place] = scale * file.readInt8(from + place)
    }
    at = from + values.length
    return [name, { rows, columns, values }] as const
  })
  return {
    words: new Map(words.map((word, index) => [word, index + 2])),
    labels,
    steps,
    tables: Object.fromEntries(read),
  }
}

/**
 * What a table makes of each of some words, added to its bias. This is what takes long, so it goes four rows and two words
 * at a time; where they end in between, the last ones are reckoned twice.
 */
function apply({ rows, columns, values }: Table, bias: Table, from: readonly Float32Array[]) {
  const to = from.map(() => new Float32Array(rows))
  for (let word = 0; word < from.length; word += 2) {
    const next = Math.min(word + 1, from.length - 1)
    const [one, other] = [from[word]!, from[next]!]
    const [told, toldNext] = [to[word]!, to[next]!]
    for (let from = 0; from < rows; from += 4) {
      const row = Math.max(0, Math.min(from, rows - 4))
      const [a, b, c, d] = [row * columns, (row + 1) * columns, (row + 2) * columns, (row + 3) * columns]
      let a1 = 0
      let b1 = 0
      let c1 = 0
      let d1 = 0
      let a2 = 0
      let b2 = 0
      let c2 = 0
      let d2 = 0
      for (let column = 0; column < columns; column++) {
        const first = one[column]!
        const second = other[column]!
        a1 += values[a + column]! * first
        b1 += values[b + column]! * first
        c1 += values[c + column]! * first
        d1 += values[d + column]! * first
        a2 += values[a + column]! * second
        b2 += values[b + column]! * second
        c2 += values[c + column]! * second
        d2 += values[d + column]! * second
      }
      told[row] = a1
      told[row + 1] = b1
      told[row + 2] = c1
      told[row + 3] = d1
      toldNext[row] = a2
      toldNext[row + 1] = b2
      toldNext[row + 2] = c2
      toldNext[row + 3] = d2
    }
  }
  return to.map(each => each.map((value, at) => value + bias.values[at]!))
}

const sigmoid = (value: number) => 1 / (1 + Math.exp(-value))

/** Numbers around 0 that are neither large nor small. */
function even(values: Float32Array, { tables }: Learned, name: string) {
  const [scale, bias] = [tables[`${name}.weight`]!.values, tables[`${name}.bias`]!.values]
  let mean = 0
  for (const value of values) mean += value / values.length
  let square = 0
  for (const value of values) square += (value - mean) ** 2 / values.length
  const size = Math.sqrt(square + 1e-5)
  return values.map((value, at) => ((value - mean) / size) * scale[at]! + bias[at]!)
}

const joined = (...all: readonly Float32Array[]) => {
  const whole = new Float32Array(all.reduce((sum, { length }) => sum + length, 0))
  let at = 0
  for (const each of all) {
    whole.set(each, at)
    at += each.length
  }
  return whole
}

/** Puts each word through a named table. */
const use = ({ tables }: Pick<Learned, 'tables'>, name: string, words: readonly Float32Array[]) =>
  apply(tables[`${name}.weight`]!, tables[`${name}.bias`]!, words)

/** What stands so many steps before and after each word, with the word itself. */
function near(learned: Learned, name: string, here: readonly Float32Array[], step: number) {
  const nothing = new Float32Array(here[0]?.length ?? 0)
  const around = here.map((state, at) => joined(here[at - step] ?? nothing, state, here[at + step] ?? nothing))
  return use(learned, `${name}.look`, around).map(seen => seen.map(value => Math.max(0, value)))
}

/** What stands in the whole text, each word as much as it matters to the one that looks: there are several ways to look. */
function everywhere(learned: Learned, name: string, here: readonly Float32Array[]) {
  const size = here[0]?.length ?? 0
  const { rows: ways, columns, values: apart } = learned.tables[`${name}.apart`]!
  const width = size / ways
  const far = (columns - 1) / 2
  const looks = use(learned, `${name}.look`, here)
  return looks.map((look, at) => {
    const seen = new Float32Array(size)
    for (let way = 0; way < ways; way++) {
      const from = way * width
      const scores = looks.map((other, index) => {
        let score = 0
        for (let place = from; place < from + width; place++) score += look[place]! * other[size + place]!
        const steps = Math.max(-far, Math.min(far, index - at)) + far
        return score / Math.sqrt(width) + apart[way * columns + steps]!
      })
      const most = Math.max(...scores)
      const matters = whole(Float32Array.from(scores, score => Math.exp(score - most)))
      for (const [index, other] of looks.entries())
        for (let place = from; place < from + width; place++) seen[place]! += matters[index]! * other[2 * size + place]!
    }
    return seen
  })
}

/** What each word means where it stands: layer by layer it learns of the words around it, and of all others. */
export function encode(learned: Learned, text: readonly string[]) {
  const known = learned.tables['words.weight']!
  const words = text.map(word => {
    const row = learned.words.get(word) ?? 1
    return known.values.subarray(row * known.columns, (row + 1) * known.columns)
  })
  let states = use(learned, 'first', words)
  learned.steps.forEach((step, layer) => {
    const name = `layers.${layer}`
    const here = states.map(state => even(state, learned, `${name}.norm`))
    const seen = step ? near(learned, name, here, step) : everywhere(learned, name, here)
    const told = use(learned, `${name}.tell`, seen)
    states = states.map((state, at) => state.map((value, index) => value + told[at]![index]!))
  })
  return states.map(state => even(state, learned, 'norm'))
}

/** Makes all of them together 1. */
function whole(values: Float32Array) {
  let sum = 0
  for (const value of values) sum += value
  return values.map(value => value / sum)
}

/** Only within a part can it go on. */
const follows = (last: number, next: number) => next === 0 || next % 2 === 1 || last === next || last === next - 1

/** The states that are likeliest together. */
function likeliest(scores: readonly Float32Array[], steps: Float32Array) {
  const count = scores[0]?.length ?? 0
  const from: Uint8Array[] = []
  let before: Float32Array | undefined
  for (const score of scores) {
    const [best, back] = [score.slice(), new Uint8Array(count)]
    for (let next = 0; next < count; next++) {
      if (!before) {
        if (next && next % 2 === 0) best[next] = -Infinity
        continue
      }
      let most = -Infinity
      for (let last = 0; last < count; last++) {
        const score = before[last]! + steps[last * count + next]!
        if (score > most && follows(last, next)) [most, back[next]] = [score, last]
      }
      best[next]! += most
    }
    from.push(back)
    before = best
  }
  const states: number[] = []
  let state = before ? before.indexOf(Math.max(...before)) : 0
  for (let at = scores.length - 1; at >= 0; at--) {
    states[at] = state
    state = from[at]![state]!
  }
  return states
}

/** How likely each state is for each word, by all that it could stand among. */
function chancesOf(scores: readonly Float32Array[], steps: Float32Array) {
  const count = scores[0]?.length ?? 0
  const odds = steps.map((step, at) => (follows(Math.floor(at / count), at % count) ? Math.exp(step) : 0))
  const own = scores.map(score => {
    const most = Math.max(...score)
    return score.map(value => Math.exp(value - most))
  })
  const before: Float32Array[] = []
  for (const [at, here] of own.entries()) {
    const last = before[at - 1]
    const next = here.slice()
    if (last)
      for (let state = 0; state < count; state++) {
        let sum = 0
        for (let each = 0; each < count; each++) sum += last[each]! * odds[each * count + state]!
        next[state]! *= sum
      }
    else for (let state = 2; state < count; state += 2) next[state] = 0
    before.push(whole(next))
  }
  let after = new Float32Array(count).fill(1)
  const chances: Float32Array[] = []
  for (let at = own.length - 1; at >= 0; at--) {
    const [here, later] = [own[at]!, after]
    chances[at] = whole(before[at]!.map((chance, state) => chance * later[state]!))
    after = whole(
      later.map((_, state) => {
        let sum = 0
        for (let next = 0; next < count; next++) sum += odds[state * count + next]! * here[next]! * later[next]!
        return sum
      }),
    )
  }
  return chances
}

/**
 * The likeliest states of all words together, and how likely each label is for each of them. A word stands outside of
 * everything (0), or where a part with label n begins (2n + 1) or goes on (2n + 2).
 */
export function label({ tables }: Learned, file: string, states: readonly Float32Array[]) {
  const steps = tables[`follows.${file}`]!.values
  const scores = use({ tables }, `labels.${file}`, states)
  const chances = chancesOf(scores, steps)
  return likeliest(scores, steps).map((state, at) => ({
    state,
    // Whether a part begins here or goes on makes no difference to what it is.
    chances: Array.from(
      { length: (scores[at]!.length - 1) / 2 },
      (_, label) => chances[at]![2 * label + 1]! + chances[at]![2 * label + 2]!,
    ),
  }))
}

/** A part of a text as the network knows it: its label, its first and its last word. */
export interface Span {
  label: number
  first: number
  last: number
}

/** How likely any two parts of a text belong together; the earlier comes first. */
export function pairs({ tables }: Learned, file: string, states: readonly Float32Array[], spans: readonly Span[]) {
  const [one, other] = ['earlier', 'later'].map(side => {
    const of = tables[`${side}_label.${file}.weight`]!
    const ends = spans.map(({ first, last }) => joined(states[first]!, states[last]!))
    return use({ tables }, side, ends).map((values, index) =>
      values.map((value, at) => value + of.values[spans[index]!.label * of.columns + at]!),
    )
  })
  const apart = tables['apart.weight']!
  const weights = tables['together.weight']!.values
  return (a: number, b: number) => {
    const far = Math.min(b - a, apart.rows - 1) * apart.columns
    let score = tables['together.bias']!.values[0]!
    for (let at = 0; at < apart.columns; at++)
      score += weights[at]! * Math.max(0, one![a]![at]! + other![b]![at]! + apart.values[far + at]!)
    return sigmoid(score)
  }
}
