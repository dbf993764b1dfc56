import { currentTime } from '../core/values/today'

/**
 * Days are texts "YYYY-MM-DD". The account book keeps the time of Shanghai, so that an entry stays on its day whatever
 * the phone's clock is set to.
 */
const AHEAD = 8 * 3600_000
const DAY = 24 * 3600_000

const toText = (ms: number) => new Date(ms).toISOString().slice(0, 10)
const toMs = (day: string) => Date.parse(`${day.slice(0, 10)}T00:00:00Z`)

export const today = () => toText(currentTime() + AHEAD)

/** Unix seconds of a time of day there. */
export const secondsOf = (day: string, time = '00:00:00') => Date.parse(`${day}T${time}+08:00`) / 1000
export const nowRecordTsSec = () => Math.floor(Date.now() / 1000)

/** Of a day, or of the day there at a moment. */
export const formatYyyymmddFromDate = (date: Date | number | string) =>
  Number((typeof date === 'string' ? date.slice(0, 10) : toText(Number(date) + AHEAD)).replaceAll('-', ''))
export const formatYyyymmFromDate = (date: Date | number | string) => Math.floor(formatYyyymmddFromDate(date) / 100)

export type Granularity = 'week' | 'month' | 'year'

/** The first and last day of the week, from Monday, the month or the year around a day. */
export function periodOf(granularity: Granularity, day: string) {
  const date = new Date(toMs(day))
  const [year, month] = [date.getUTCFullYear(), date.getUTCMonth()]
  if (granularity === 'year') return { start: `${year}-01-01`, end: `${year}-12-31` }
  if (granularity === 'month') return { start: `${day.slice(0, 7)}-01`, end: toText(Date.UTC(year, month + 1, 0)) }
  const monday = date.getTime() - ((date.getUTCDay() + 6) % 7) * DAY
  return { start: toText(monday), end: toText(monday + 6 * DAY) }
}

/** The same of a month as a number: YYYYMM, or a day of it. */
export function getMonthStartEnd(month: number) {
  if (!Number.isFinite(month)) return { start: month, end: month }
  const { start, end } = periodOf('month', String(month).replace(/^(....)(..).*/, '$1-$2-01'))
  return { start: formatYyyymmddFromDate(start), end: formatYyyymmddFromDate(end) }
}

/** 6月5日; what is no day stays as it is. */
export function shortDay(day: string) {
  const [, month, date] = day.slice(0, 10).split('-').map(Number)
  return date ? `${month}月${date}日` : day
}
/** 6月5日 今天 */
export function formatDayLabel(day: string) {
  const ago = (toMs(today()) - toMs(day)) / DAY
  return shortDay(day) + ([' 今天', ' 昨天', ' 前天'][ago] ?? '')
}
/** 6月5日 星期五 */
export function formatDayLabelWithWeekday(day: string) {
  const date = new Date(toMs(day))
  return isNaN(date.getTime()) ? day : `${shortDay(day)} 星期${'日一二三四五六'[date.getUTCDay()]}`
}
/** Of YYYYMM, or of a day of it: 2026年6月 */
export function formatMonthText(month: number | string) {
  const [, year, number] = /^(\d{4})(\d\d)/.exec(String(month)) ?? []
  return year ? `${year}年${Number(number)}月` : ''
}
/** 08:30, from the time of an entry. */
export const formatRecordTime = (time = '') => /^.{11}(..:..)/.exec(time)?.[1] ?? ''
