import { dayAfter, shortDay } from '../core/time'

/** The same thing on days that follow each other. */
export interface Span {
  first: string
  last: string
  /** How often it was written down. */
  times: number
  text: string
  /** What the owner wrote beside it. */
  notes: string[]
}

export interface Sign {
  day: string
  text: string
  notes?: string[]
}

/** Brings signs together that come again within so many days. */
export function spans(signs: Sign[], within: number): Span[] {
  const found: Span[] = []
  const latest = new Map<string, Span>()
  for (const { day, text, notes = [] } of signs) {
    const last = latest.get(text)
    if (last && day <= dayAfter(last.last, within)) {
      last.last = day
      last.times++
      last.notes.push(...notes.filter(note => !last.notes.includes(note)))
    } else {
      const span = { first: day, last: day, times: 1, text, notes: [...notes] }
      latest.set(text, span)
      found.push(span)
    }
  }
  return found
}

/** What came several times, as one: the newest first. */
export function gather(spans: Span[]) {
  return [...new Set(spans.map(({ text }) => text))]
    .map(text => {
      const rounds = spans.filter(span => span.text === text)
      const times = rounds.reduce((all, span) => all + span.times, 0)
      return { text, rounds, times, notes: [...new Set(rounds.flatMap(({ notes }) => notes))] }
    })
    .sort((a, b) => b.rounds.at(-1)!.last.localeCompare(a.rounds.at(-1)!.last))
}

/** Two times are told apart; more are one long one. */
export function datesOf(rounds: Pick<Span, 'first' | 'last'>[]) {
  const told = rounds.length > 2 ? [{ first: rounds[0]!.first, last: rounds.at(-1)!.last }] : rounds
  return told
    .map(({ first, last }) => (first === last ? shortDay(first) : `${shortDay(first)}至${shortDay(last)}`))
    .join('、')
}
