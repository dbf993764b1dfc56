import { blank, rowOf, type Learned, type Table } from './tables'

/** A part of a text as the network knows it: its label, its first and its last word. */
export interface Span {
  label: number
  first: number
  last: number
}

/** How likely any two parts of a text belong together; the earlier comes first. */
export function linksOf(learned: Learned, file: string, meanings: Table, spans: readonly Span[]) {
  const { tables } = learned
  const ends = blank(spans.length, 2 * meanings.columns)
  for (const [at, { first, last }] of spans.entries()) {
    rowOf(ends, at).set(rowOf(meanings, first))
    rowOf(ends, at).set(rowOf(meanings, last), meanings.columns)
  }
  /** What a part is like as the earlier or the later of two. */
  const [earlier, later] = ['earlier', 'later'].map(side => {
    const told = learned.apply(side, ends)
    for (const [at, { label }] of spans.entries())
      rowOf(tables[`${side}_label.${file}.weight`]!, label).forEach(
        (value, place) => (rowOf(told, at)[place]! += value),
      )
    return told
  }) as [Table, Table]
  const apart = tables['apart.weight']!
  const weights = tables['together.weight']!.values
  return (a: number, b: number, apartBy = b - a) => {
    const [one, other] = [rowOf(earlier, a), rowOf(later, b)]
    const far = rowOf(apart, Math.min(apartBy, apart.rows - 1))
    let score = tables['together.bias']!.values[0]!
    for (let at = 0; at < far.length; at++) score += weights[at]! * Math.max(0, one[at]! + other[at]! + far[at]!)
    return 1 / (1 + Math.exp(-score))
  }
}
