import { dayAfter } from '../../core/time'
import type { Diary } from '../../health/diary'
import { marksIn } from '../sentence/marks'
import { signs } from '../sentence/words/signs'
import { nameDay, nameDays } from './speech'

/** What a letter is written from: the diary of its days, of as many before them, and all that lies further back. */
export interface Pages {
  weekly: boolean
  first: string
  last: string
  now: Diary
  before: Diary
  /** Everything before the first day, `before` too. */
  past: Diary
  /** Counts the letters, so that the next one finds other words for the same. */
  turn: number
}

/** Something that a diary says, worth telling or not. */
export interface Finding {
  /** From 0 to 100. */
  worth: number
  /** Told once, whatever else there is to say of it. */
  about?: string
  /** The fact, in one or several ways. The first is what a model is told. */
  ways: string[]
  /** What a cat thinks of it. Nothing that would have to be in the diary. */
  asides?: string[]
  /** Nobody jokes beside it. */
  grave?: boolean
}

/** How the days of a letter are called. */
export const timesIn = ({ weekly }: Pages) => ({
  now: weekly ? '这周' : '这个月',
  before: weekly ? '上周' : '上个月',
  on: (day: string) => nameDay(day, weekly),
  onDays: (days: string[]) => nameDays(days, weekly),
})

/** A thing with the days on which it came. */
export interface Thing {
  name: string
  days: string[]
}

/** The same things brought together, the most frequent first. */
export function things(all: { name: string; day: string }[]): Thing[] {
  const byName = new Map<string, string[]>()
  for (const { name, day } of all) if (name) byName.set(name, [...(byName.get(name) ?? []), day])
  return [...byName].map(([name, days]) => ({ name, days })).sort((a, b) => b.days.length - a.days.length)
}

const daysBetween = (first: string, last: string) => {
  const ms = (day: string) => Date.parse(`${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}T00:00Z`)
  return Math.round((ms(last) - ms(first)) / (24 * 60 * 60_000))
}

/** Whether the diary goes back far enough to say that something is new. */
const remembers = ({ past, first }: Pages) => {
  const begun = dayAfter(first, -21)
  return Object.values(past).some(records => records.some(({ day }) => day <= begun))
}

/** What came for the first time, came back after long, or stayed away. */
export function comings(pages: Pages, now: Thing[], past: Thing[]) {
  const long = pages.weekly ? 28 : 60
  const before = dayAfter(pages.first, pages.weekly ? -7 : -31)
  const lastOf = (name: string) =>
    past
      .find(thing => thing.name === name)
      ?.days.toSorted()
      .at(-1)
  return {
    fresh: remembers(pages) ? now.filter(({ name }) => !lastOf(name)) : [],
    back: now.flatMap(thing => {
      const last = lastOf(thing.name)
      const away = last ? daysBetween(last, thing.days[0]!) : 0
      return away >= long ? { ...thing, last: last!, away } : []
    }),
    gone: past
      .filter(({ name }) => !now.some(thing => thing.name === name))
      .map(({ name, days }) => ({ name, times: days.filter(day => day >= before).length }))
      .filter(({ times }) => times > 2),
  }
}

/** The longest row of days, one after the other. */
export function longestRow(days: string[]) {
  let [row, longest]: string[][] = [[], []]
  for (const day of [...new Set(days)].sort()) {
    row = row!.length && dayAfter(row!.at(-1)!) === day ? [...row!, day] : [day]
    if (row.length > longest!.length) longest = row
  }
  return longest!
}

/** Whether a remark tells of something that isn't to be joked about. */
export const soundsIll = (said: string) => marksIn(said).some(mark => mark.is === 'worry' && mark.worry in signs)

/**
 * Puts what is worth most into words, in as many sentences as one likes to read. `used` holds the jokes that the letter
 * has made: none comes twice.
 */
export function tell(findings: Finding[], { turn, weekly }: Pages, used: Set<string>) {
  const grave = findings.some(finding => finding.grave)
  const abouts = new Set<string>()
  const chosen = findings
    // What is much the same takes turns.
    .map((finding, index) => ({ ...finding, worth: finding.worth + ((turn + index * 3) % 5) * 3 }))
    .sort((a, b) => Number(b.grave ?? false) - Number(a.grave ?? false) || b.worth - a.worth)
    .filter(({ about }) => !about || (!abouts.has(about) && abouts.add(about)))
    .slice(0, weekly ? 3 : 4)
  const next = (texts: string[], from = turn) => texts.map((_, index) => texts[(from + index) % texts.length]!)
  const joke = (texts: string[] = []) => {
    const text = next(texts).find(each => !used.has(each)) ?? ''
    used.add(text)
    return text
  }
  if (grave) return chosen.map(finding => `${finding.ways[0]}${(finding.grave && finding.asides?.[0]) || ''}`).join('')
  // A joke after every sentence tires: the least of them stands between the others without one.
  const plain = chosen.length > 2 ? chosen.pop() : undefined
  if (plain) chosen.splice(1, 0, { ...plain, asides: [] })
  return chosen.map(({ ways, asides }, index) => `${next(ways, turn + index)[0]}${joke(asides)}`).join('')
}
