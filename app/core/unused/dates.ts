/*
 * Turns day and time values into the texts that people read, and a displayed day back into digits.
 * Parsing and patterns come from `../values/dates`, so what is no real date is settled there by
 * `toDate`. `ago` words the recent past for `getRelativeTime` and `formatMessageTime`; its empty
 * result after a week makes both fall back to a written date.
 */
import { formatDate, isToday, parseApiDate, toDate, type DateValue } from '../values/dates'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

export const formatDetailTime = (value: DateValue) => formatDate(value, 'YYYY/MM/DD HH:mm')

export function formatDateDisplay(value: DateValue) {
  // Eight characters stay text, so "20240105" is a day; a longer run of digits becomes a number of
  // milliseconds. "2024-01-05" gives NaN and is passed on unchanged.
  const number = typeof value === 'string' && value.length !== 8 ? Number(value) : NaN
  const date = toDate(Number.isNaN(number) ? value : number)
  if (!date) return '时间未知'
  return isToday(date) ? '今天' : formatDate(date, 'YYYY/MM/DD')
}

/** How long ago, up to a week; then nothing. */
function ago(ms: number, yesterday = '1天前') {
  const passed = Date.now() - ms
  if (passed < MINUTE) return '刚刚'
  if (passed < HOUR) return `${Math.floor(passed / MINUTE)}分钟前`
  if (passed < DAY) return `${Math.floor(passed / HOUR)}小时前`
  // Counts elapsed hours, not calendar days: 30 hours ago gets this word, 50 hours ago gives 2天前.
  if (passed < 2 * DAY) return yesterday
  return passed < 7 * DAY ? `${Math.floor(passed / DAY)}天前` : ''
}

export function getRelativeTime(value: DateValue) {
  const date = toDate(value)
  return date ? ago(date.getTime(), '昨天') || formatDate(date) : ''
}

/** Of a time in milliseconds, as the language writes it. */
export function formatMessageTime(
  ms: number,
  mode: 'time' | 'date' | 'datetime' | 'relative' | 'full' = 'time',
  yesterday?: string,
) {
  if (!ms || typeof ms !== 'number') return ''
  const date = new Date(ms)
  const clock = { hour: '2-digit', minute: '2-digit' } as const
  if (mode === 'time') return date.toLocaleTimeString('zh-CN', clock)
  if (mode === 'datetime')
    return date.toLocaleString('zh-CN', { year: 'numeric', month: '2-digit', day: '2-digit', ...clock })
  if (mode === 'full') return date.toLocaleString('zh-CN')
  return (mode === 'relative' && ago(ms, yesterday)) || date.toLocaleDateString('zh-CN')
}

export const formatToDisplayDate = (day?: string | number | null) => formatDate(parseApiDate(day))

/** The day as the host wants it, -1 for none. */
export function parseDisplayDate(text?: string | null) {
  const digits = text?.replace(/\D/g, '') ?? ''
  return digits.length === 8 ? digits : -1
}
