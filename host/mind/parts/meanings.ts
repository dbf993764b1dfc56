import { blank, rowOf, type Learned, type Table } from './tables'

/** The same with numbers around 0 that are neither large nor small. */
function even({ tables }: Learned, name: string, { rows, columns, values }: Table) {
  const [scale, bias] = [tables[`${name}.weight`]!.values, tables[`${name}.bias`]!.values]
  const made = blank(rows, columns)
  for (let from = 0; from < values.length; from += columns) {
    let sum = 0
    let squares = 0
    for (let at = from; at < from + columns; at++) {
      sum += values[at]!
      squares += values[at]! ** 2
    }
    const mean = sum / columns
    const size = 1 / Math.sqrt(squares / columns - mean * mean + 1e-5)
    for (let at = 0; at < columns; at++)
      made.values[from + at] = (values[from + at]! - mean) * size * scale[at]! + bias[at]!
  }
  return made
}

/** What each word sees of those that stand so many steps before and after it, and of itself. */
function near(learned: Learned, name: string, words: Table, step: number) {
  const around = blank(words.rows, 3 * words.columns)
  for (let row = 0; row < words.rows; row++)
    for (const [place, other] of [row - step, row, row + step].entries())
      if (other >= 0 && other < words.rows) rowOf(around, row).set(rowOf(words, other), place * words.columns)
  const seen = learned.apply(`${name}.look`, around)
  for (let at = 0; at < seen.values.length; at++) if (seen.values[at]! < 0) seen.values[at] = 0
  return seen
}

/**
 * What each word sees of the whole text. It looks in several ways: in each it seeks something, and takes of what the others
 * hold, the more the better they show what it seeks.
 */
function everywhere(learned: Learned, name: string, words: Table) {
  const apart = learned.tables[`${name}.apart`]!
  const { columns, values: looks } = learned.apply(`${name}.look`, words)
  const seen = blank(words.rows, columns / 3)
  const width = seen.columns / apart.rows
  const far = (apart.columns - 1) / 2
  const fits = new Float32Array(words.rows)
  for (let way = 0; way < apart.rows; way++)
    for (let row = 0; row < words.rows; row++) {
      const seeks = row * columns + way * width
      let all = 0
      for (let other = 0; other < words.rows; other++) {
        const shows = other * columns + seen.columns + way * width
        let score = 0
        for (let at = 0; at < width; at++) score += looks[seeks + at]! * looks[shows + at]!
        const steps = Math.max(-far, Math.min(far, other - row)) + far
        all += fits[other] = Math.exp(score / Math.sqrt(width) + apart.values[way * apart.columns + steps]!)
      }
      const to = row * seen.columns + way * width
      for (let other = 0; other < words.rows; other++) {
        const holds = other * columns + 2 * seen.columns + way * width
        const share = fits[other]! / all
        for (let at = 0; at < width; at++) seen.values[to + at]! += share * looks[holds + at]!
      }
    }
  return seen
}

/** So many words can see each other. */
const TOGETHER = 128

/** What each word means where it stands, a row for each: layer by layer it learns of the words around it. */
export function meaningsOf(learned: Learned, text: readonly string[]): Table {
  if (text.length > TOGETHER) {
    const end = text.findLastIndex((word, at) => at < TOGETHER && /[，。\s]/.test(word)) + 1 || TOGETHER
    const [first, rest] = [text.slice(0, end), text.slice(end)].map(some => meaningsOf(learned, some))
    const all = blank(text.length, first!.columns)
    all.values.set(first!.values)
    all.values.set(rest!.values, first!.values.length)
    return all
  }
  const { tables, steps } = learned
  const known = tables['words.weight']!
  const words = blank(text.length, known.columns)
  for (const [at, word] of text.entries()) rowOf(words, at).set(rowOf(known, learned.words.get(word) ?? 1))
  const meanings = learned.apply('first', words)
  for (const [layer, step] of steps.entries()) {
    const name = `layers.${layer}`
    const here = even(learned, `${name}.norm`, meanings)
    const seen = step ? near(learned, name, here, step) : everywhere(learned, name, here)
    const told = learned.apply(`${name}.tell`, seen)
    for (let at = 0; at < told.values.length; at++) meanings.values[at]! += told.values[at]!
  }
  return even(learned, 'norm', meanings)
}
