import type { Slot } from '../../api/diary'
import { dayAfter } from '../core/time'
import { word } from '../diary/slots'
import type { Diary, Entry } from './diary'
import { blockage, litterBox } from './litterBox'
import { spans, type Sign, type Span } from './signs'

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

const given = (entries: Entry<'health' | 'medication'>[]): Sign[] =>
  entries.map(({ day, content: [sort, name, itemName, quantity, unit, notes] }) => ({
    day,
    text: word(itemName) || word(name) || word(sort),
    notes: [amountOf(quantity) ? `每次${amountOf(quantity)}${word(unit)}` : '', word(notes)].filter(Boolean),
  }))

/** How something was given: the doses before the remarks, and the newest of either first. */
export const usage = (notes: string[]) =>
  notes.toReversed().sort((a, b) => Number(b.startsWith('每次')) - Number(a.startsWith('每次')))

interface Weight {
  day: string
  kilograms: number
}

/** The greatest loss of weight that is one to worry about: 5 % within a month, or 10 % in whatever time. */
function lossOf(weights: Weight[]): Span[] {
  let worst = { lost: 0, text: '', first: '', last: '' }
  for (const [index, before] of weights.entries())
    for (const after of weights.slice(index + 1)) {
      const lost = Math.round((1 - after.kilograms / before.kilograms) * 1000) / 10
      if (lost < (after.day <= dayAfter(before.day, 31) ? 5 : 10) || lost < worst.lost) continue
      const text = `体重从${before.kilograms}kg降到${after.kilograms}kg，少了${lost}%`
      worst = { lost, text, first: before.day, last: after.day }
    }
  const { lost, ...found } = worst
  return lost ? [{ ...found, times: 1, notes: [] }] : []
}

/** What a pet shouldn't have for a single day. */
export const isSerious = (text: string) =>
  /腹泻|血|虫|没有小便|次数多量少|连续(?!2天)\d+天没有大便|少了\d\d[.\d]*%/.test(text)

/** What a pet's diary says, brought together as somebody who has to judge its health wants to know it. */
export function lookOver(diary: Diary) {
  const eaten = meals(diary)
  const weights = [...new Map(diary.weight.map(({ day, content }) => [day, content]))].map(
    ([day, kilograms]): Weight => ({ day, kilograms }),
  )
  return {
    weights,
    thinner: lossOf(weights),
    food: sum(eaten),
    water: sum(drinks(diary)),
    littleEaten: spans(
      eaten
        .filter(({ sort, much }) => sort !== '零食' && much === '少量')
        .map(({ day, notes }) => ({ day, text: '主食吃得少', notes: notes ? [notes] : [] })),
      2,
    ),
    ...litterBox(diary),
    blockage: blockage(diary),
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
