import { readDiary } from '../../health/diary'
import { lookOver } from '../../health/findings'
import { ageOn, type PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import type { Span } from '../sentence/days'
import type { Sentence } from '../sentence/read'
import type { Home } from './diary'

/** What pets are compared by: how it is asked, how much of it each has, 0 where nobody wrote it down. */
interface Measure {
  asked: RegExp
  /** Whoever has the least is asked for. */
  least: RegExp
  of: (pet: PetRow, home: Home, span?: Span) => number
  say: (value: number, pet: PetRow, home: Home) => string
  /** With "最" or "更" in place of "#". */
  most: [most: string, least: string]
  unknown: string
}

const WHO = '(?:谁|哪[一]?[只个]猫?)'

/** Of the days that somebody names, or of the last week: today isn't over yet. */
function daily(home: Home, petid: number, kind: 'eat' | 'drink', span?: Span) {
  const today = home.time.day(home.now)
  const { first, last } = span ?? { first: dayAfter(today, -7), last: dayAfter(today, -1) }
  const { food, water } = lookOver(readDiary(home, petid, first, last, [kind]))
  return (kind === 'eat' ? food : water).average
}

/** Visits to a vet in a year. */
const visitsOf = (home: Home, petid: number) => {
  const today = home.time.day(home.now)
  return readDiary(home, petid, dayAfter(today, -365), today, ['treatment']).treatment.length
}

const measures: Measure[] = [
  {
    // "布丁和小黑哪个更爱生病"
    asked: new RegExp(
      `${WHO}.{0,3}[最更老].{0,3}(?:生病|得病|看病|去医院|跑医院|看医生)|${WHO}(?:看病|[去跑]医院|看医生|生病)[^花]{0,4}最`,
    ),
    least: /不|少/,
    of: ({ petid }, home) => visitsOf(home, petid),
    say: value => `一年里看了${value}次医生`,
    most: ['看病#多', '看病#少'],
    unknown: '看医生的记录',
  },
  {
    // "谁瘦了" asks how it went.
    asked: new RegExp(`${WHO}(?:的?体重)?(?:最|更|比较)?(?:[胖瘦轻](?!了)|(?<!严)重(?![了要新]))`),
    least: /[轻瘦]/,
    of: ({ weight }) => weight,
    say: value => `${value}kg`,
    most: ['#重', '#轻'],
    unknown: '的体重',
  },
  {
    asked: new RegExp(
      `${WHO}(?:的?(?:年纪|年龄|岁数))?(?:最|更|比较)?(?:年长|[大小老])(?=$|[\\s，,。？?呢呀啊的一些点])`,
    ),
    least: /小/,
    of: ({ birthday }) => (birthday ? 1e8 - Number(birthday) : 0),
    say: (_, { birthday }, { time, now }) => ageOn(time.day(now), birthday),
    most: ['#大', '#小'],
    unknown: '的生日',
  },
  {
    asked: new RegExp(`${WHO}.{0,3}(?:[最更].{0,3}喝|喝.{0,3}[最更]|喝水?得?[多少](?!了))`),
    least: /不|少/,
    of: ({ petid }, home, span) => daily(home, petid, 'drink', span),
    say: value => `平均每天${Math.round(value)}ml`,
    most: ['喝得#多', '喝得#少'],
    unknown: '喝水的记录',
  },
  {
    asked: new RegExp(`${WHO}.{0,3}(?:[最更](?:不?能|不爱)?吃|吃得?[最更]?[多少](?!了))`),
    least: /不|少/,
    of: ({ petid }, home, span) => daily(home, petid, 'eat', span),
    say: value => `干湿加起来平均每天${Math.round(value)}g`,
    most: ['吃得#多', '吃得#少'],
    unknown: '吃东西的记录',
  },
]

/** "三只里面谁最胖": says who, and how much each has. */
export function compare({ plain, clauses }: Sentence, pets: PetRow[], home: Home) {
  const measure = measures.find(({ asked }) => asked.test(plain))
  if (!measure || pets.length < 2) return
  const { of, say, most, unknown } = measure
  const isLeast = measure.least.test(measure.asked.exec(plain)![0])
  const span = clauses.find(each => each.span)?.span
  const all = pets.map(pet => ({ pet, value: of(pet, home, span) }))
  const known = all
    .filter(({ value }) => value)
    .toSorted((a, b) => (isLeast ? a.value - b.value : b.value - a.value))
    .map(({ pet, value }) => ({ name: pet.petname, said: say(value, pet, home) }))
  const missing = all.flatMap(({ pet, value }) => (value ? [] : pet.petname))
  const without = missing.length ? `没有${missing.join('和')}${unknown}，没法一起比。` : ''
  const [first, ...others] = known
  if (!first) return without
  if (!others.length) return `${first.name}${first.said}。${without}`
  const equal = others.filter(({ said }) => said === first.said).map(({ name }) => name)
  const rest = others.filter(({ name }) => !equal.includes(name)).map(({ name, said }) => `${name}${said}`)
  const who = [first.name, ...equal].map(name => `**${name}**`).join('和')
  const how = most[isLeast ? 1 : 0].replace('#', equal.length ? '一样' : others.length > 1 ? '最' : '更')
  return `${who}${how}，${[first.said, rest.join('，')].filter(Boolean).join('；')}。${without}`
}
