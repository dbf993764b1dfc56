import type { Slot } from '../../api/diary'
import { dayAfter } from '../core/time'
import type { Diary, Entry } from './diary'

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

const word = (slot: Slot | undefined) => String([slot].flat()[0] ?? '').trim()
const amountOf = (slot: Slot | undefined) => Math.max(0, Number(slot) || 0)
const grams = (quantity: Slot | undefined, unit: Slot | undefined) => (word(unit) === 'g' ? amountOf(quantity) : 0)
const millilitres = (quantity: Slot | undefined, unit: Slot | undefined) =>
  word(unit).toLowerCase() === 'ml' ? amountOf(quantity) : 0

/** Something that was given or taken: `amount` in grams or millilitres, 0 where nobody measured. */
interface Portion {
  day: string
  name: string
  sort: string
  much: string
  amount: number
  notes: string
}

const meals = ({ eat }: Diary): Portion[] =>
  eat.map(({ day, content: [sort, foodClass, , much, itemName, quantity, unit, notes] }) => ({
    day,
    sort: word(sort),
    name: word(itemName) || word(foodClass) || word(sort),
    much: word(much),
    amount: grams(quantity, unit),
    notes: word(notes),
  }))

const drinks = ({ drink }: Diary): Portion[] =>
  drink.map(({ day, content: [sort, much, itemName, quantity, unit, notes] }) => ({
    day,
    sort: word(sort),
    name: word(itemName) || word(sort),
    much: word(much),
    amount: millilitres(quantity, unit),
    notes: word(notes),
  }))

/** What was had in all: by day, and by name with the most frequent first. */
function sum(portions: Portion[]) {
  const byDay = new Map<string, number>()
  const byName = new Map<string, { name: string; times: number; amount: number }>()
  for (const { day, name, amount } of portions) {
    if (amount) byDay.set(day, (byDay.get(day) ?? 0) + amount)
    const known = byName.get(name) ?? { name, times: 0, amount: 0 }
    byName.set(name, { name, times: known.times + 1, amount: known.amount + amount })
  }
  const measured = [...byDay.values()]
  return {
    byDay,
    names: [...byName.values()].sort((a, b) => b.times - a.times),
    /** Of the days on which it was measured. */
    average: measured.length ? measured.reduce((all, each) => all + each, 0) / measured.length : 0,
  }
}

interface Sign {
  day: string
  text: string
  notes?: string
}

/** Brings signs together that come again within so many days. */
function spans(signs: Sign[], within: number): Span[] {
  const found: Span[] = []
  for (const { day, text, notes } of signs) {
    const last = found.findLast(span => span.text === text)
    if (last && day <= dayAfter(last.last, within)) {
      last.last = day
      last.times++
      if (notes && !last.notes.includes(notes)) last.notes.push(notes)
    } else found.push({ first: day, last: day, times: 1, text, notes: notes ? [notes] : [] })
  }
  return found
}

const given = (entries: Entry<'health' | 'medication'>[]): Sign[] =>
  entries.map(({ day, content: [sort, name, itemName, quantity, unit, notes] }) => ({
    day,
    text: word(itemName) || word(name) || word(sort),
    notes: [amountOf(quantity) ? `每次${amountOf(quantity)}${word(unit)}` : '', word(notes)].filter(Boolean).join('，'),
  }))

/** "小便偏多"; and what wasn't there has no state. */
export const excreted = (what: '大便' | '小便', state: string) =>
  /^没有[便尿]$/.test(state) ? `没有${what}` : state && `${what}${state}`

const healthy = ['', '正常']

/** The days without any stool, each with how many there had been by then. A day of which nothing is said ends them. */
function daysWithoutStool(pupuniao: Diary['pupuniao']) {
  const none = new Map<string, boolean>()
  for (const { day, content } of pupuniao)
    if (content.pupu) none.set(day, content.pupu === '没有便' && none.get(day) !== false)
  const found = new Map<string, number>()
  for (const [day, empty] of none) if (empty) found.set(day, (found.get(dayAfter(day, -1)) ?? 0) + 1)
  return found
}

/** One such day is nothing yet. */
function constipation({ pupuniao }: Diary): Span[] {
  const days = daysWithoutStool(pupuniao)
  return [...days]
    .filter(([day, count]) => count > 1 && !days.has(dayAfter(day, 1)))
    .map(([last, times]) => ({
      first: dayAfter(last, 1 - times),
      last,
      times,
      text: `连续${times}天没有大便`,
      notes: [],
    }))
}

const litterBox = ({ pupuniao }: Diary): Sign[] =>
  pupuniao.flatMap(({ day, content: { pupu, urinevolume, notes } }) => [
    ...(healthy.includes(pupu) || pupu === '没有便' ? [] : [{ day, text: excreted('大便', pupu), notes }]),
    ...(healthy.includes(urinevolume) ? [] : [{ day, text: excreted('小便', urinevolume), notes }]),
  ])

/** What a pet shouldn't have for a single day. */
export const isSerious = (text: string) => /腹泻|血|虫|没有小便|次数多量少|连续(?!2天)\d+天没有大便/.test(text)

/** What a pet's diary says, brought together as somebody who has to judge its health wants to know it. */
export function lookOver(diary: Diary) {
  const eaten = meals(diary)
  const signs = litterBox(diary)
  const weights = new Map(diary.weight.map(({ day, content }) => [day, content]))
  return {
    /** Kilograms by day. */
    weights: [...weights].map(([day, kilograms]) => ({ day, kilograms })),
    food: sum(eaten),
    water: sum(drinks(diary)),
    littleEaten: spans(
      eaten
        .filter(({ sort, much }) => sort !== '零食' && much === '少量')
        .map(({ day, notes }) => ({ day, text: '主食吃得少', notes })),
      2,
    ),
    /** What wasn't as it should be in the litter box: by day, and brought together. */
    signs,
    oddities: [...spans(signs, 2), ...constipation(diary)].sort((a, b) => a.first.localeCompare(b.first)),
    medicines: spans(given(diary.medication), 4),
    supplements: spans(given(diary.health), 365),
    care: spans(
      diary.cleaningcare.map(({ day, name }) => ({ day, text: name })),
      365,
    ),
    games: spans(
      diary.playplay.map(({ day, content }) => ({ day, text: content.playname || content.playtype })),
      365,
    ),
  }
}

export type Findings = ReturnType<typeof lookOver>

/** The results of a visit that weren't as they should be, as "菌群异常" or "肌酐高于正常值". */
export const abnormalResults = ({ content }: Entry<'treatment'>) =>
  Object.values(content.cat_health_indicators)
    .flatMap(group => Object.entries(group))
    .filter(([, result]) => result && result !== '正常')
    .map(([name, result]) => name + result)
