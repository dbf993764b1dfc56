import { dayAfter } from '../../../core/time'
import type { Part } from '../../parts'
import { daysNamed, monthsAgo } from '../../sentence/days'
import { NUMBER, numberOf } from '../../sentence/numbers'
import { dayIn, isRough } from './day'

const years = new RegExp(`(${NUMBER})[来多]?\\s*周?岁(半)?`)
const months = new RegExp(`(${NUMBER}|俩|仨)\\s*个?(半)?[多来]?月(半)?`)
const weeks = new RegExp(`(${NUMBER})[多来]?\\s*(?:周|个?星期|个?礼拜)`)
const days = new RegExp(`(${NUMBER})[多来]?\\s*天`)
const half = (said: string | undefined) => (said ? 0.5 : 0)
const many = (said: string) => numberOf(said.replace('俩', '二').replace('仨', '三'))
/** How many days such an age is; nothing where it can't be told. */
export function daysOf(said: string) {
  const [, year, andHalf] = years.exec(said) ?? []
  const [, month, before, after] = months.exec(said.replace(years, '')) ?? []
  const all = (year ? numberOf(year) + half(andHalf) : 0) * 12 + (month ? many(month) + half(before ?? after) : 0)
  // "两个月零三周"
  const rest = said.replace(years, '').replace(months, '')
  const [, week] = weeks.exec(rest) ?? []
  const [, day] = days.exec(rest) ?? []
  const more = (week ? numberOf(week) * 7 : 0) + (day ? numberOf(day) : 0)
  if (all || more) return Math.round(all * 30.44) + more
  // "十三了"
  const [, bare] = new RegExp(`^(?:今年)?(${NUMBER})$`).exec(said) ?? []
  if (bare && numberOf(bare) < 26) return Math.round(numberOf(bare) * 365.25)
  return /满月/.test(said) ? 30 : /周岁/.test(said) ? 365 : undefined
}

const AGE = `(?:${NUMBER}|俩|仨)个?半?多?[月岁]半?`
/** "猫，十四，公", "医生估摸两个月", "还没满俩月", "五岁生日昨天过的", "刚生的小奶猫，才三天" */
export const GUESSED = new RegExp(
  `(?<=[，,。\\s])(?:${NUMBER}(?=了(?:[，,。\\s]|$))|[二三四五六七八九十]+(?=[，,。\\s]))|(?<=[没不刚]满|不到|估摸?着?|估计|看牙[^，,。]{0,4}|差不多|大概)${AGE}|${NUMBER}岁(?=生日)|(?<=刚刚?|才|快|没)满月(?!酒)|(?<=刚出?生[^。；;]{0,14})${NUMBER}天`,
)
/** "去年国庆领回来的，当时才两个月", "三个月的时候接回来的" */
export const THEN = new RegExp(
  `(?:当时|那会儿?|那时候?|[来家到捡接买领抱养]的?时候?)[^，,。\\d]{0,6}?(${AGE}|满月|${NUMBER}(?:周|天)大?)|(${NUMBER}个?半?(?:个月|岁半?))大?的?时候?[^，,。]{0,3}[来捡接买领抱带]`,
)
/** "到2月14号就满一岁", "快[三岁]" */
const SOON =
  /(?:到|下|马上|快)[^，,。]{0,12}(?:就|满|了)|(?:快|马上|就要|即将|将近)[要到满]*(?=[\d一二两三四五六七八九十]+岁)/

/** "今年七月[满三岁]", "圣诞节[那天刚满四个月]" */
export const TURNED = new RegExp(
  `^(?:份|[那当]天|刚刚?|才|就|正好|刚好|要|到|过[了的]?)*(?:满的?)?(${AGE}|(?<=满的?)${NUMBER}天)`,
)

/** In how many days, about, what is ahead will be. */
const ahead: Record<string, number> = { 明天: 1, 后天: 2, 下周: 7, 下星期: 7, 下礼拜: 7, 下月: 30 }
/** "明天满五个月", "下个月满一岁" */
export const SOON_TURNED = new RegExp(`(明天|后天|下个?(?:周|星期|礼拜|月))(?:就|要|刚好|正好|该)*满?(${AGE})`)

/** When it was born, if a text says how old it was or will be on a day. */
function turned(text: string, today: string) {
  const [, then = '', soon = ''] = SOON_TURNED.exec(text) ?? []
  const days = daysOf(soon)
  if (days) return dayAfter(today, ahead[then.replace('个', '')]! - days)
  for (const { at, end, span } of daysNamed(text, today)) {
    const [turns = '', age = ''] = TURNED.exec(text.slice(end)) ?? []
    const old = daysOf(age)
    if (!old || isRough(text.slice(at, end)) || /下个?月/.test(text.slice(0, end))) continue
    const whole = old % 365 < 5 ? Math.round(old / 365) : 0
    // "明年五月满四岁"
    if (/明年的?$/.test(text.slice(0, at)))
      return monthsAgo(`${Number(today.slice(0, 4)) + 1}${span.first.slice(4)}`, Math.round(old / 30.44))
    // "到2月14号就满一岁", and on New Year's Eve "元旦满三个月"
    const isNear = span.first < dayAfter(today, -300) && !/[\d今去前]年|[的了]/.test(text.slice(at, end) + turns)
    const day = text.slice(0, at).endsWith('到') || isNear ? monthsAgo(span.first, -12) : span.first
    return whole ? monthsAgo(day, whole * 12) : dayAfter(day, -old)
  }
}

/** "昨晚[刚生的]" */
const BORN = /^(?:晚上?|夜里|凌晨|早上|中午|下午|那天|刚刚?|才|\s)*(?:出生|生)(?=[的了下，,。\s]|$)/
/** "生日[是昨天]" */
const BIRTHDAY = /生日(?!礼物|快乐|蛋糕)[是在：:]*([^，,。\s]+)/

/** What a text says of the day on which it was born, where nothing was marked. */
export function bornOn(text: string, today: string) {
  const day = daysNamed(text, today).find(({ end }) => BORN.test(text.slice(end)))
  return day ? text.slice(day.at, day.end) : BIRTHDAY.exec(text)?.[1]
}

export interface Age {
  born?: string
  age?: Part
  home: string
}

/** When it was born, by its birthday or by how old it is, or was when it came home. */
export function birthdayOf(text: string, told: Age, today: string) {
  const born = dayIn(told.born, today)
  const then = THEN.exec(text)
  const isOfThen = told.age && then && told.age.at >= then.index && told.age.at < then.index + then[0].length
  const age = isOfThen ? undefined : told.age
  // "几岁不知道，医生看牙说两岁左右"
  const old = daysOf(age?.said ?? '') ?? (then ? undefined : daysOf(GUESSED.exec(text)?.[0] ?? ''))
  // "十月三号生日，刚满两岁"
  if (born && old && old >= 365 && !/\d年|去年|前年/.test(told.born!)) {
    const passed = born <= today && SOON.test(text) ? 1 : 0
    const day = monthsAgo(born, (Math.floor(old / 365) - passed) * 12)
    // The 29th of February runs over into March where there is none.
    return /2月29|二月二十九/.test(told.born!) && Number(day.slice(0, 4)) % 4 === 0 ? dayAfter(day, -1) : day
  }
  // "去年生的，十个月大": the age is more exact.
  if (born && !(old && old % 365 > 5 && isRough(told.born!))) return born
  if (then && told.home) return dayAfter(told.home, -daysOf(then[1] ?? then[2]!)!)
  const onThatDay = turned(text, today)
  if (onThatDay) return onThatDay
  if (old === undefined) return ''
  const day = dayAfter(today, -old)
  // "去年三月捡的，一岁"
  return old >= 365 && told.home && told.home < day ? told.home : day
}
