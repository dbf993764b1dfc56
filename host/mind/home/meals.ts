/*
 * Answers an owner's questions about eating, drinking and litter box hours from the records in the
 * pet's diary. Each exported function works out today from `home.now`, reads a stretch of the
 * diary afresh and returns a finished Chinese sentence or list, so nothing is kept between calls.
 * Figures come from `lookOver`, while foods, hours and days without a record are gathered here
 * from the single records. When too little was written down, the answer says so instead of giving
 * a zero.
 */
import { dayAfter } from '../../core/time'
import { word } from '../../diary/slots'
import { readDiary } from '../../health/diary'
import { lookOver } from '../../health/findings'
import type { PetRow } from '../../pets'
import type { Span } from '../sentence/days'
import { shared } from './cupboard'
import { nameOf, nameOfSpan, sinceOf } from './days'
import type { Home } from './diary'
import { clockOf, textOf } from './records'

const HALF_A_YEAR = 180

const mealsOf = (home: Home, pet: PetRow, days: number) => {
  const today = home.time.day(home.now)
  return readDiary(home, pet.petid, dayAfter(today, -days), today, ['eat'])
}
/**
 * `tellUse` gives this answer for a zero average as well, so meals written down without amounts
 * may end here.
 */
const nothing = (pet: PetRow) => `日记里还没有${pet.petname}吃东西的记录。`

/** Since when a pet has had each food: "小黑上个月是不是换过猫粮", "布丁吃什么牌子的粮". */
export function tellFoods(home: Home, pet: PetRow, span?: Span) {
  const today = home.time.day(home.now)
  const { eat } = mealsOf(home, pet, HALF_A_YEAR)
  if (!eat.length) return nothing(pet)
  const days = new Map<string, Span>()
  for (const { day, content } of eat) {
    // Slots are read by position. An empty item name falls back to the food class and then to the
    // sort, so each meal gets a key.
    const [sort, foodClass, , , itemName] = content.map(word)
    const name = itemName || foodClass || sort!
    // The first day is kept and the last one overwritten, which needs the meals oldest first: days
    // 1, 5 and 9 give first 1 and last 9. Snacks are left out.
    if (sort !== '零食') days.set(name, { first: days.get(name)?.first ?? day, last: day })
  }
  // Overlap is enough: for a span from the 10th to the 20th, a food known from the 5th to the 12th
  // stays, and one begun on the 21st goes.
  const foods = [...days].filter(([, { first, last }]) => !span || (first <= span.last && last >= span.first))
  const when = span ? nameOfSpan(span, today) : '这半年'
  if (!foods.length) return `${pet.petname}${when}没有吃主食的记录。`
  const lines = foods.map(([name, each]) => `- ${name}：${nameOfSpan(each, today)}`)
  return `${pet.petname}${when}的主食，和头一次、最近一次记的日子：\n\n${lines.join('\n')}`
}

/** "布丁一年要吃掉多少粮": reckoned from the last month. */
export function tellUse(home: Home, pet: PetRow, days: 30 | 365) {
  const { food } = lookOver(mealsOf(home, pet, 30))
  if (!food.average) return nothing(pet)
  const all = food.names.reduce((sum, { amount }) => sum + amount, 0)
  // Dividing by 100, rounding and dividing by 10 leaves one decimal: 50g over 365 days is 18250g,
  // then 183, then 18.3kg.
  const kilograms = (grams: number) => `${Math.round((grams * days) / 100) / 10}kg`
  // The daily average is split by each food's share of the month: at 60g a day, 900g out of 1200g
  // counts as 45g a day.
  const parts = food.names
    .filter(({ amount }) => amount)
    .map(({ name, amount }) => `- ${name}：${kilograms((food.average * amount) / all)}`)
  return `${pet.petname}这个月平均每天吃${Math.round(food.average)}g，照这样一${days === 365 ? '年' : '个月'}大约**${kilograms(food.average)}**：\n\n${parts.join('\n')}`
}

/** "布丁上次吃冻干是哪天" */
export function tellLastFood(home: Home, pet: PetRow, food: string) {
  const today = home.time.day(home.now)
  // `findLast` finds the latest meal because the records run from old to new. More than one shared
  // character is asked for, as a single one matches too easily.
  const meal = mealsOf(home, pet, HALF_A_YEAR).eat.findLast(each => shared(textOf('eat', each), food).length > 1)
  if (!meal) return `日记里这半年没有${pet.petname}吃${food}的记录。`
  const clock = meal.day === today ? clockOf(home.time, 'eat', meal) : ''
  return `${pet.petname}上次吃${food}是${sinceOf(meal.day, today)}${clock}：${textOf('eat', meal)}。`
}

/** "小黑平时几点吃饭": the hours at which it was written down most. */
export function tellHours(home: Home, pet: PetRow, kind: 'eat' | 'pupuniao') {
  const today = home.time.day(home.now)
  const records = readDiary(home, pet.petid, dayAfter(today, -14), today, [kind])[kind]
  const hours = new Map<string, number>()
  for (const record of records) {
    const hour = clockOf(home.time, kind, record).slice(0, 2)
    hours.set(hour, (hours.get(hour) ?? 0) + 1)
  }
  // An hour counts as usual from its third record in the two weeks on.
  const usual = [...hours].filter(([, times]) => times > 2).map(([hour]) => `${Number(hour)}点多`)
  const doing = kind === 'eat' ? '吃东西' : '上厕所'
  if (!usual.length) return `日记里这两周${pet.petname}${doing}记得太少，看不出一般在几点。`
  // `parseInt` reads the number in front, so 8点多 comes before 18点多; sorted as text it would come
  // after.
  const sorted = usual.toSorted((a, b) => Number.parseInt(a) - Number.parseInt(b))
  return `从${nameOf(dayAfter(today, -14), today)}到今天，${pet.petname}${doing}多半记在${sorted.join('、')}。`
}

/**
 * For each kind: the words for the answer, the key of its sum in what `lookOver` returns, and the
 * unit.
 */
const eats = { eat: ['吃东西', 'food', 'g'], drink: ['喝水', 'water', 'ml'] } as const

/** "布丁昨天比前天吃得多吗", "这周吃饭比上周少吗" */
export function compareDays(home: Home, pet: PetRow, kind: 'eat' | 'drink', spans: Span[]) {
  const today = home.time.day(home.now)
  const [doing, sum, unit] = eats[kind]
  // Amounts are rounded before they are compared, so the difference told fits the two numbers
  // shown: 54.6 and 55.4 are both 55 and count as equal.
  const days = spans.map(span => ({
    when: nameOfSpan(span, today),
    much: Math.round(lookOver(readDiary(home, pet.petid, span.first, span.last, [kind]))[sum].average),
  }))
  const missing = days.filter(({ much }) => !much).map(({ when }) => when)
  if (missing.length) return `日记里没有${pet.petname}${missing.join('和')}${doing}的量，没法比。`
  // The caller has to pass at least two spans; the cast only quiets the type checker. With 50g and
  // 65g, `more` is -15 and the answer says 少了15g.
  const [first, second] = days as [(typeof days)[0], (typeof days)[0]]
  const more = first.much - second.much
  const course = more ? `${more > 0 ? '多' : '少'}了${Math.abs(more)}${unit}` : '一样多'
  const each = spans.some(span => span.first !== span.last) ? '平均每天' : ''
  return `${pet.petname}${first.when}${each}${first.much}${unit}，${second.when}${each}${second.much}${unit}，${course}。`
}

/** "哪天布丁没吃饭": that nothing was written down doesn't mean that it had nothing. */
export function tellMissing(home: Home, pet: PetRow, kind: 'eat' | 'drink') {
  const today = home.time.day(home.now)
  // 29 days back and today itself make the 30 days that are listed below; change both numbers
  // together.
  const span = { first: dayAfter(today, -29), last: today }
  const known = new Set(readDiary(home, pet.petid, span.first, span.last, [kind])[kind].map(({ day }) => day))
  const [doing] = eats[kind]
  if (!known.size) return `日记里这30天没有${pet.petname}${doing}的记录。`
  const without = Array.from({ length: 30 }, (_, index) => dayAfter(span.first, index)).filter(day => !known.has(day))
  return without.length
    ? `这30天里，${without.map(day => nameOf(day, today)).join('、')}没有${pet.petname}${doing}的记录，也可能是忘了记。`
    : `这30天${pet.petname}每天都有${doing}的记录。`
}
