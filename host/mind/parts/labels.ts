import { rowOf, type Learned, type Table } from './tables'

/**
 * A word stands outside of everything (0), or where a part with label n begins (2n + 1) or goes on (2n + 2). Only within a
 * part can it go on.
 */
const goesOn = (state: number) => state > 0 && state % 2 === 0

/** The states that are likeliest together. */
function likeliest({ rows, columns: count, values: scores }: Table, follows: Table) {
  const from: Uint8Array[] = []
  let best = new Float32Array(count)
  for (let at = 0; at < rows; at++) {
    const next = new Float32Array(count)
    const back = new Uint8Array(count)
    for (let state = 0; state < count; state++) {
      let most = at || goesOn(state) ? -Infinity : 0
      const [first, end] = goesOn(state) ? [state - 1, state + 1] : [0, count]
      if (at)
        for (let last = first; last < end; last++) {
          const score = best[last]! + follows.values[last * count + state]!
          if (score > most) [most, back[state]] = [score, last]
        }
      next[state] = most + scores[at * count + state]!
    }
    from.push(back)
    best = next
  }
  const states: number[] = []
  let state = best.indexOf(Math.max(...best))
  for (let at = rows - 1; at >= 0; at--) {
    states[at] = state
    state = from[at]![state]!
  }
  return states
}

/** Makes all of them together 1. */
function whole(values: Float32Array) {
  let sum = 0
  for (const value of values) sum += value
  for (let at = 0; at < values.length; at++) values[at]! /= sum
  return values
}

/** How likely each state is for each word, by all that it could stand among. */
function chancesOf(scores: Table, follows: Table) {
  const { rows, columns: count } = scores
  const odds = follows.values.map(Math.exp)
  const own = Array.from({ length: rows }, (_, row) => {
    const most = Math.max(...rowOf(scores, row))
    return rowOf(scores, row).map(score => Math.exp(score - most))
  })
  /** By what comes before: what the last word can be leads to what this one can be. */
  const ahead: Float32Array[] = []
  for (const [at, here] of own.entries()) {
    const last = ahead[at - 1]
    const next = here.map((chance, state) => {
      if (!last) return goesOn(state) ? 0 : chance
      const [first, end] = goesOn(state) ? [state - 1, state + 1] : [0, count]
      let sum = 0
      for (let each = first; each < end; each++) sum += last[each]! * odds[each * count + state]!
      return chance * sum
    })
    ahead.push(whole(next))
  }
  /** And by what comes after. */
  let after: Float32Array = new Float32Array(count).fill(1)
  const chances: Float32Array[] = []
  for (let at = rows - 1; at >= 0; at--) {
    chances[at] = whole(ahead[at]!.map((chance, state) => chance * after[state]!))
    const earlier = new Float32Array(count)
    for (let state = 0; state < count; state++) {
      const [first, end] = goesOn(state) ? [state - 1, state + 1] : [0, count]
      const chance = own[at]![state]! * after[state]!
      for (let last = first; last < end; last++) earlier[last]! += odds[last * count + state]! * chance
    }
    after = whole(earlier)
  }
  return chances
}

/** What each word is, all of them taken together, and how likely each label is for it. */
export function labelsOf(learned: Learned, file: string, meanings: Table) {
  const scores = learned.apply(`labels.${file}`, meanings)
  const follows = learned.tables[`follows.${file}`]!
  const chances = chancesOf(scores, follows)
  return likeliest(scores, follows).map((state, at) => ({
    state,
    // Whether a part begins here or goes on makes no difference to what it is.
    chances: Array.from(
      { length: (scores.columns - 1) / 2 },
      (_, label) => chances[at]![2 * label + 1]! + chances[at]![2 * label + 2]!,
    ),
  }))
}
