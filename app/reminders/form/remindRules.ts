import type { EveryFewDays, RemindTask } from '../../../api/reminders'
import { formatDate } from '../../core/values/dates'

/** When reminders ring: the rules that the host reads, and what people read of them. */

export const DEFAULT_TIMEZONE = 'Asia/Shanghai'
export const SELF_TYPE_EVERY_N_DAYS = '每隔天数'
export const SELF_INTERVAL_MIN = 1
export const SELF_INTERVAL_MAX = 365
export const SELF_INTERVAL_DEFAULT = 1

/** Sunday is 7 here, and 0 in the rules. */
export const WEEKDAY_OPTIONS = [...'一二三四五六日'].map((text, index) => ({ value: index + 1, text }))
export const MONTH_DAY_OPTIONS = Array.from({ length: 31 }, (_, index) => index + 1)

const within = (value: unknown, lowest: number, highest: number, otherwise = lowest) => {
  const number = Number(value)
  return Number.isNaN(number) ? otherwise : Math.min(highest, Math.max(lowest, number))
}

const sorted = (days: readonly number[], last: number) =>
  [...new Set(days)].filter(day => day >= 1 && day <= last).sort((one, other) => one - other)

export const weekdaysToCronField = (weekdays: readonly number[]) =>
  sorted(weekdays, 7)
    .map(day => day % 7)
    .join() || '1'
export const monthDaysToCronField = (monthDays: readonly number[]) => sorted(monthDays, 31).join() || '1'

const numbersIn = (field: string) =>
  field
    .split(',')
    .filter(piece => piece.trim())
    .map(Number)

export function cronFieldToWeekdays(field: string) {
  if (['', '*'].includes(field.trim())) return WEEKDAY_OPTIONS.map(({ value }) => value)
  return numbersIn(field)
    .map(day => (day === 0 ? 7 : day))
    .filter(day => day >= 1 && day <= 7)
}
export const cronFieldToMonthDays = (field: string) => (field.trim() === '*' ? [] : sorted(numbersIn(field), 31))

const clock = (hour: number, minute: number) => `${within(minute, 0, 59)} ${within(hour, 0, 23)}`
export const buildCronExpr = (hour: number, minute: number, weekdays: readonly number[]) =>
  `${clock(hour, minute)} * * ${weekdaysToCronField(weekdays)}`
export const buildMonthlyCronExpr = (hour: number, minute: number, monthDays: readonly number[]) =>
  `${clock(hour, minute)} ${monthDaysToCronField(monthDays)} * *`
export const buildSelfdCronExpr = (interval: number, hour: number, minute: number): EveryFewDays => ({
  self_type: SELF_TYPE_EVERY_N_DAYS,
  self_value: within(interval, SELF_INTERVAL_MIN, SELF_INTERVAL_MAX, SELF_INTERVAL_DEFAULT),
  hour: within(hour, 0, 23),
  minute: within(minute, 0, 59),
})

/** Of days of the week or of the month. What can't be read counts as every working day at nine. */
export function parseCronExpr(text: unknown) {
  const fields = typeof text === 'string' ? text.trim().split(/\s+/) : []
  const rule = { kind: 'weekly' as 'weekly' | 'monthly', minute: 0, hour: 9, weekdays: [1, 2, 3, 4, 5] }
  if (fields.length < 5) return { ...rule, monthDays: [] }
  const [minute, hour, monthDay, , weekday] = fields as [string, string, string, string, string]
  Object.assign(rule, { minute: within(minute, 0, 59), hour: within(hour, 0, 23, 9) })
  if (monthDay === '*' || weekday !== '*') return { ...rule, weekdays: cronFieldToWeekdays(weekday), monthDays: [] }
  return { ...rule, kind: 'monthly' as const, monthDays: cronFieldToMonthDays(monthDay) }
}

/** Of every few days. Nothing when it can't be read. */
export function parseSelfdCronExpr(value: unknown) {
  let rule = value
  try {
    if (typeof value === 'string') rule = JSON.parse(value)
  } catch {
    return null
  }
  if (typeof rule !== 'object' || !rule) return null
  const { self_value, hour, minute } = rule as Partial<EveryFewDays>
  return {
    self_value: within(self_value, SELF_INTERVAL_MIN, SELF_INTERVAL_MAX),
    hour: within(hour, 0, 23, 9),
    minute: within(minute, 0, 59),
  }
}

/** Milliseconds are no such time, nor is what stands for none. */
export function formatNextTriggerTs(seconds: number | string | undefined) {
  const time = Number(seconds)
  return time > 0 && time < 999_999_999_999 ? formatDate(time * 1000, 'YYYY-MM-DD HH:mm') : '—'
}

const two = (value: number) => String(value).padStart(2, '0')
export const clockText = ({ hour, minute }: { hour: number; minute: number }) => `${two(hour)}:${two(minute)}`

export const weekdayNames = (weekdays: readonly number[]) =>
  WEEKDAY_OPTIONS.filter(({ value }) => weekdays.includes(value))
    .map(({ text }) => text)
    .join('')

type Rule = Pick<RemindTask, 'trigger_type' | 'cron_expr' | 'end_ts' | 'next_trigger_ts'>

export function formatScheduleText({ trigger_type, cron_expr, end_ts, next_trigger_ts }: Rule) {
  if (trigger_type === 'once') return `单次 ${formatNextTriggerTs(end_ts || next_trigger_ts)}`
  if (trigger_type === 'selfd') {
    const rule = parseSelfdCronExpr(cron_expr)
    if (!rule) return '每隔几天'
    return rule.self_value === 1 ? `每隔1天（次日）${clockText(rule)}` : `每隔 ${rule.self_value} 天 ${clockText(rule)}`
  }
  const { kind, weekdays, monthDays, ...time } = parseCronExpr(cron_expr)
  if (kind === 'monthly') return `每月 ${monthDays.length ? `${monthDays.join()}日 ` : ''}${clockText(time)}`
  return `${weekdays.length ? `周${weekdayNames(weekdays)}` : '每周'} ${clockText(time)}`
}
