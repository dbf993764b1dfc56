import { dayAfter } from '../../core/time'
import { daysIn, monthsAgo } from '../sentence/days'
import { NUMBER, numberOf } from '../sentence/numbers'

/** Only a day, or at least a month: nobody who only tells the year means New Year's Day. */
export function dayIn(said: string | undefined, today: string) {
  const days = said && daysIn(said, today)
  if (!days || days.last > dayAfter(days.first, 31)) return ''
  // "7月中旬"
  const later = days.first === days.last ? 0 : /中旬/.test(said) ? 14 : /下旬|月底/.test(said) ? 24 : 0
  return dayAfter(days.first, later)
}

const years = new RegExp(`(${NUMBER})\\s*周?岁(半)?`)
const months = new RegExp(`(${NUMBER}|俩|仨)\\s*个?(半)?[多来]?月(半)?`)
const weeks = new RegExp(`(${NUMBER})\\s*(?:周|个?星期|个?礼拜)`)
const days = new RegExp(`(${NUMBER})\\s*天`)
const half = (said: string | undefined) => (said ? 0.5 : 0)
const many = (said: string) => numberOf(said.replace('俩', '二').replace('仨', '三'))
/** How many days such an age is; nothing where it can't be told. */
export function daysOf(said: string) {
  const [, year, andHalf] = years.exec(said) ?? []
  const [, month, before, after] = months.exec(said.replace(years, '')) ?? []
  const all = (year ? numberOf(year) + half(andHalf) : 0) * 12 + (month ? many(month) + half(before ?? after) : 0)
  if (all) return Math.round(all * 30.44)
  // "十三了"
  const [, bare] = new RegExp(`^(${NUMBER})$`).exec(said) ?? []
  if (bare && numberOf(bare) < 26) return Math.round(numberOf(bare) * 365.25)
  const [, week] = weeks.exec(said) ?? []
  const [, day] = days.exec(said) ?? []
  return week ? numberOf(week) * 7 : day ? numberOf(day) : undefined
}

const AGE = `(?:${NUMBER}|俩|仨)个?半?多?[月岁]半?`
/** "医生估摸两个月", "还没满俩月" */
export const GUESSED = new RegExp(
  `(?<=[，,。\\s])${NUMBER}(?=了(?:[，,。\\s]|$))|(?<=[没不刚]满|不到|估摸?着?|估计|看牙[^，,。]{0,4}|差不多|大概)${AGE}`,
)
/** "去年国庆领回来的，当时才两个月" */
export const THEN = new RegExp(`(?:当时|那会儿?|那时候?|[来家到捡接买领抱]的?时候?)[^，,。\\d]{0,6}?(${AGE})`)
/** "到2月14号就满一岁" */
const SOON = /(?:到|下|马上|快)[^，,。]{0,12}(?:就|满|了)/

/** When it was born, by its birthday or by how old it is, or was when it came home. */
export function birthdayOf(text: string, told: { born?: string; age?: string; home: string }, today: string) {
  const born = dayIn(told.born, today)
  const [, then] = THEN.exec(text) ?? []
  // "几岁不知道，医生看牙说两岁左右"
  const old = daysOf(told.age ?? '') ?? daysOf(GUESSED.exec(text)?.[0] ?? '')
  // "十月三号生日，刚满两岁"
  if (born && told.age && old && old >= 365 && !/\d年|去年|前年/.test(told.born!)) {
    const passed = born <= today && SOON.test(text) ? 1 : 0
    return monthsAgo(born, (Math.floor(old / 365) - passed) * 12)
  }
  if (born) return born
  if (then) return told.home && dayAfter(told.home, -daysOf(then)!)
  return old === undefined ? '' : dayAfter(today, -old)
}
