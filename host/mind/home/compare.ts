import type { RecordKind } from '../../../api/diary'
import { readDiary, type Diary } from '../../health/diary'
import { lookOver } from '../../health/findings'
import { ageOn, type PetRow } from '../../pets'
import { dayAfter } from '../../core/time'
import type { Span } from '../sentence/days'
import type { Sentence } from '../sentence/read'
import { listed } from './alike'
import { one, type Home } from './diary'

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
/** "今天喝水最少的是谁" asks who drinks least, and "年糕比布丁小多少" how old both are. */
const whoFirst = (plain: string) =>
  plain
    .replace(/(?:[差大小]|相差)(?:几岁|多少岁|几个月|(?<=[大小])多少)/, '谁最大')
    .replace(
      new RegExp(
        `(?<![^，,。\\s])([^，,。\\s]*?)((?:喝水?|吃饭?|玩|长)?得?最[^，,。\\s的]{1,3})的?(?:那[只个])?是?${WHO}`,
      ),
      '$1谁$2',
    )

/** Of the days that somebody names, or of the last week: today isn't over yet. */
function daily(home: Home, petid: number, kind: 'eat' | 'drink', span?: Span) {
  const today = home.time.day(home.now)
  const { first, last } = span ?? { first: dayAfter(today, -7), last: dayAfter(today, -1) }
  const { food, water } = lookOver(readDiary(home, petid, first, last, [kind]))
  return (kind === 'eat' ? food : water).average
}

/** Of the days that somebody names, or of a year. */
function yearly(home: Home, { petid }: PetRow, span?: Span, kinds?: RecordKind[]) {
  const today = home.time.day(home.now)
  const { first, last } = span ?? { first: dayAfter(today, -365), last: today }
  return readDiary(home, petid, first, last, kinds)
}
const countOf = (diary: Diary) => Object.values(diary).reduce((sum, records) => sum + records.length, 0)

/** Visits to a vet in a year. */
const visitsOf = (home: Home, petid: number) => {
  const today = home.time.day(home.now)
  return readDiary(home, petid, dayAfter(today, -365), today, ['treatment']).treatment.length
}

const measures: Measure[] = [
  {
    // "今年日记里谁出镜最多"
    asked: new RegExp(`${WHO}.{0,3}(?:出镜|出场|露脸|上镜|记录|日记|[记写]得?).{0,3}[最更][多少]`),
    least: /少/,
    of: (pet, home, span) => countOf(yearly(home, pet, span)),
    say: value => `${value}条`,
    most: ['记得#多', '记得#少'],
    unknown: '的日记',
  },
  {
    // "仨猫里头今年谁长得最多"
    asked: new RegExp(
      `${WHO}.{0,3}(?:(?:长|胖|重|涨)了?得?[最更](?:[多快猛狠]|厉害)|[最更]能长|长[胖肉重]了?得?[最更]多)`,
    ),
    least: /$^/,
    of(pet, home, span) {
      // "最近谁长得最快": nobody is weighed every day.
      const isShort = span && span.first > dayAfter(home.time.day(home.now), -28)
      const { weights } = lookOver(yearly(home, pet, isShort ? undefined : span, ['weight']))
      return (weights.at(-1)?.kilograms ?? 0) - (weights[0]?.kilograms ?? 0)
    },
    say: value => `${value < 0 ? '轻' : '重'}了${one(Math.abs(value))}kg`,
    most: ['长得#多', ''],
    unknown: '的体重变化',
  },
  {
    // "布丁跟年糕谁先来的"
    asked: new RegExp(`${WHO}.{0,2}(?:[先早](?:来|到家)|(?:来|到家)得?[更最]?早)`),
    least: /$^/,
    of: ({ tohomedate }) => (tohomedate ? 1e8 - Number(tohomedate) : 0),
    say: (_, { tohomedate }, { time, now }) => `到家${ageOn(time.day(now), tohomedate)}`,
    most: ['来得#早', ''],
    unknown: '的到家日期',
  },
  {
    // "这礼拜谁玩得最少"
    asked: new RegExp(`${WHO}.{0,3}(?:玩得?[最更][多少]|[最更](?:[爱能]玩|懒))`),
    least: /少|懒/,
    of: (pet, home, span) => countOf(yearly(home, pet, span, ['playplay'])),
    say: value => `${value}次`,
    most: ['玩得#多', '玩得#少'],
    unknown: '玩的记录',
  },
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
    asked: new RegExp(`${WHO}(?:的?体重)?(?:最|更|比较)?(?:[胖瘦轻沉](?!了)|(?<!严)重(?![了要新]))`),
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
    asked: new RegExp(`${WHO}.{0,3}(?:[最更].{0,3}喝|喝.{0,3}[最更][多少]?|喝水?得?[多少](?!了))`),
    least: /不|少/,
    of: ({ petid }, home, span) => daily(home, petid, 'drink', span),
    say: value => `平均每天${Math.round(value)}ml`,
    most: ['喝得#多', '喝得#少'],
    unknown: '喝水的记录',
  },
  {
    asked: new RegExp(`${WHO}.{0,3}(?:[最更](?:不?能|不爱)?吃|吃.{0,2}[最更]?[多少](?!了))`),
    least: /不|少/,
    of: ({ petid }, home, span) => daily(home, petid, 'eat', span),
    say: value => `干湿加起来平均每天${Math.round(value)}g`,
    most: ['吃得#多', '吃得#少'],
    unknown: '吃东西的记录',
  },
]

const measureOf = (plain: string) => measures.find(({ asked }) => asked.test(plain))
export const comparesPets = (plain: string) => measureOf(whoFirst(plain)) !== undefined

/** "三只里面谁最胖": says who, and how much each has. */
export function compare({ plain: said, clauses }: Sentence, pets: PetRow[], home: Home) {
  const plain = whoFirst(said)
  const measure = measureOf(plain)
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
  const without = missing.length ? `没有${listed(missing)}${unknown}，没法一起比。` : ''
  const [first, ...others] = known
  if (!first) return without
  if (!others.length) return `${first.name}${first.said}。${without}`
  const equal = others.filter(({ said }) => said === first.said).map(({ name }) => name)
  const rest = others.filter(({ name }) => !equal.includes(name)).map(({ name, said }) => `${name}${said}`)
  const who = [first.name, ...equal].map(name => `**${name}**`).join('和')
  const how = most[isLeast ? 1 : 0].replace('#', equal.length ? '一样' : others.length > 1 ? '最' : '更')
  return `${who}${how}，${[first.said, rest.join('，')].filter(Boolean).join('；')}。${without}`
}
