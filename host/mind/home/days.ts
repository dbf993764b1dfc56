/*
 * Turns days and spans, written as YYYYMMDD strings, into the Chinese phrases used in answers,
 * relative to a given today. A span is tried against its short names first and otherwise worded as
 * two days joined by 到.
 */
import { dayAfter, shortDay } from '../../core/time'
import type { Span } from '../sentence/days'

/** Before anything was written down. */
export const EVER = '20000101'
const DAY = 24 * 60 * 60_000
/**
 * Midnight in UTC, so no clock change makes a day longer or shorter than DAY.
 */
const ms = (day: string) => Date.parse(`${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}T00:00Z`)

export const daysFrom = (first: string, last: string) => Math.round((ms(last) - ms(first)) / DAY)

/** As people call a day: "昨天", "12月3日", "2025年12月3日". */
export function nameOf(day: string, today: string) {
  // Days further back, and days to come with their negative count, find no entry and fall through
  // to the date.
  const near = ['今天', '昨天', '前天'][daysFrom(day, today)]
  return near ?? (day.slice(0, 4) === today.slice(0, 4) ? shortDay(day) : `${day.slice(0, 4)}年${shortDay(day)}`)
}

export function nameOfSpan({ first, last }: Span, today: string) {
  if (first === last) return nameOf(first, today)
  if (first === EVER) return '到现在'
  if (last === today && daysFrom(first, last) === 365) return '最近一年'
  if (first.endsWith('0101') && last === `${first.slice(0, 4)}1231` && last < today) return `${first.slice(0, 4)}年`
  const month = first.slice(0, 6)
  // Whole months of any length pass: the day after 20270131 is 20270201, which ends in 01.
  if (first.endsWith('01') && last.startsWith(month) && dayAfter(last, 1).endsWith('01'))
    return `${month.slice(0, 4) === today.slice(0, 4) ? '' : `${month.slice(0, 4)}年`}${Number(month.slice(4))}月`
  return `${nameOf(first, today)}到${nameOf(last, today)}`
}

/** A day with how long ago it was. */
export function sinceOf(day: string, today: string) {
  const days = daysFrom(day, today)
  return days < 3 ? nameOf(day, today) : `${nameOf(day, today)}（${days}天前）`
}
