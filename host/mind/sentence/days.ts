import { dayAfter } from '../../core/time'
import { NUMBER, numberOf } from './numbers'

/** Days from the first to the last, "YYYYMMDD". */
export interface Span {
  first: string
  last: string
}

const N = `(${NUMBER})`
const WEEK = '(?:周|星期|礼拜)'
/** "一周一次" and "每周三" name no day, and "下周三" is still to come. */
const THIS_WEEK = `(?<![\\d一二两三四几每半下])${WEEK}`
const weekdays = '一二三四五六日'

const two = (number: number) => String(number).padStart(2, '0')
const one = (day: string): Span => ({ first: day, last: day })
/** The 31st of a month without one runs over into the next. */
const real = (day: string) => one(dayAfter(day, 0))
const ago = (today: string, days: number) => one(dayAfter(today, -days))
const weekday = (day: string) =>
  (new Date(`${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}T00:00Z`).getUTCDay() + 6) % 7
const monday = (day: string) => dayAfter(day, -weekday(day))

/** A month so many before the one of a day: its first day. */
export function monthBefore(today: string, months: number) {
  const date = new Date(Date.UTC(Number(today.slice(0, 4)), Number(today.slice(4, 6)) - 1 - months, 1))
  return date.toISOString().slice(0, 10).replaceAll('-', '')
}
const month = (first: string): Span => ({ first, last: dayAfter(monthBefore(first, -1), -1) })
const year = (number: number): Span => ({ first: `${number}0101`, last: `${number}1231` })

const lately = ['今年', '去年', '前年']
/** "2025年" or "去年". */
const yearOf = (text: string, today: string) =>
  lately.includes(text) ? Number(today.slice(0, 4)) - lately.indexOf(text) : Number(text.slice(0, 4))
const YEAR = `(\\d{4}年|${lately.join('|')})`

/** A day by its numbers; what is missing comes from the latest such day that isn't ahead. */
function dated(today: string, yearText: string | undefined, monthText: string | undefined, dayText: string) {
  const day = two(numberOf(dayText))
  if (yearText) return real(`${yearOf(yearText, today)}${two(numberOf(monthText!))}${day}`)
  const thisYear = Number(today.slice(0, 4))
  if (monthText) {
    const rest = two(numberOf(monthText)) + day
    return real(`${thisYear}${rest}` > today ? `${thisYear - 1}${rest}` : `${thisYear}${rest}`)
  }
  const here = today.slice(0, 6) + day
  return real(here > today ? monthBefore(today, 1).slice(0, 6) + day : here)
}

type Rule = [RegExp, (today: string, ...parts: (string | undefined)[]) => Span]
const rule = (pattern: string, read: Rule[1]): Rule => [new RegExp(pattern), read]
const until = (first: string, today: string): Span => ({ first, last: today })

/** Tried in this order: what says more comes first. */
const rules: Rule[] = [
  rule(`(?:${YEAR}的?)?${N}月${N}[日号]?(?!个)`, (today, y, m, d) => dated(today, y, m, d!)),
  rule(`(?:${YEAR}的?)?${N}月(?:份)?`, (today, y, m) => {
    const { first } = dated(today, y, m, '1')
    return month(first)
  }),
  rule(`${N}[号日](?!粮|常)`, (today, d) => dated(today, undefined, undefined, d!)),
  rule(YEAR, (today, y) => year(yearOf(y!, today))),
  rule('大前天', today => ago(today, 3)),
  rule('前天|前晚', today => ago(today, 2)),
  rule('昨天|昨日|昨晚|昨夜|昨早|昨儿', today => ago(today, 1)),
  rule('今天|今日|今早|今晚|今儿|刚才|刚刚', today => one(today)),
  rule(`${N}天(?:以)?前`, (today, n) => ago(today, numberOf(n!))),
  rule(`${N}个?${WEEK}(?:以)?前`, (today, n) => ago(today, numberOf(n!) * 7)),
  rule(`(上*)(?:个)?(?:这|本)?${THIS_WEEK}([一二三四五六日天末])(?![次顿回])`, (today, before, name) => {
    const index = name === '末' ? 5 : weekdays.indexOf(name!.replace('天', '日'))
    const day = dayAfter(monday(today), index - 7 * before!.length)
    const first = before || day <= today ? day : dayAfter(day, -7)
    return name === '末' ? { first, last: dayAfter(first, 1) } : one(first)
  }),
  rule(`(上+)(?:个|一)?${WEEK}`, (today, before) => {
    const first = dayAfter(monday(today), -7 * before!.length)
    return { first, last: dayAfter(first, 6) }
  }),
  rule('(上+)(?:个|一)?月', (today, before) => month(monthBefore(today, before!.length))),
  rule(`(?:最近|近|过去|前|这)${N}(?:个)?(天|日|${WEEK}|月|年)`, (today, n, unit) => {
    const days = { 天: 1, 日: 1, 月: 30, 年: 365 }[unit!] ?? 7
    return until(dayAfter(today, 1 - Math.round(numberOf(n!) * days)), today)
  }),
  rule(`(?:这|本|这个)${WEEK}`, today => until(monday(today), today)),
  rule('(?:这个|本|当|这)月', today => until(monthBefore(today, 0), today)),
  rule('半年', today => until(dayAfter(today, -182), today)),
  rule('最近(?!一次)|近来|这几天|这阵子|这段时间|这两天', today => until(dayAfter(today, -6), today)),
]

/** Which days a sentence speaks of; nothing when it names none. */
export function daysIn(text: string, today: string): Span | undefined {
  const [from, to] = /(.*\d.*?)(?:到|至|~|～|—|-)(.*\d.*)/.exec(text)?.slice(1) ?? []
  if (from && to) {
    const [first, last] = [daysIn(from, today), daysIn(to, today)]
    if (first && last && first.first <= last.last) return { first: first.first, last: last.last }
  }
  for (const [pattern, read] of rules) {
    const found = pattern.exec(text)
    if (found) return read(today, ...found.slice(1))
  }
}
