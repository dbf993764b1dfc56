import { Cron } from 'croner'
import type { RemindTask } from '../../../api/reminders'
import { formatDate, getCurrentDate } from '../../core/values/dates'
import type { NewRemindTask } from '../remindApi'
import {
  buildCronExpr,
  buildMonthlyCronExpr,
  buildSelfdCronExpr,
  clockText,
  DEFAULT_TIMEZONE,
  parseCronExpr,
  parseSelfdCronExpr,
  SELF_INTERVAL_DEFAULT,
  WEEKDAY_OPTIONS,
  weekdayNames,
} from './remindRules'
import { buildDefaultTarget, getSubtypeFromTarget, subtypesOf, type EditFc } from '../remindTypes'
import { atClock, ringAfter } from '../rings/rings'

/** What the user chooses of a reminder. */
export interface RemindForm {
  petId?: number
  edit_fc: EditFc
  /** Where the type has them. */
  subtype: string
  repeat: 'once' | 'weekly' | 'monthly' | 'days'
  /** "YYYY-MM-DD" */
  day: string
  /** "HH:mm" */
  clock: string
  weekdays: readonly number[]
  monthDays: readonly number[]
  /** In days. */
  interval: number
  notes: string
}

const HOUR = 60 * 60_000

function tomorrow() {
  const date = new Date()
  date.setDate(date.getDate() + 1)
  return formatDate(date)
}

/** A new one begins with the next full hour, or in the morning. */
export function blankForm(petId?: number): RemindForm {
  const soon = new Date(Math.ceil((Date.now() + HOUR / 4) / HOUR) * HOUR)
  if (soon.getHours() < 8) soon.setHours(9)
  return {
    petId,
    edit_fc: 'eat_msg',
    subtype: '',
    repeat: 'once',
    day: formatDate(soon),
    clock: formatDate(soon, 'HH:mm'),
    weekdays: [],
    monthDays: [],
    interval: SELF_INTERVAL_DEFAULT,
    notes: '',
  }
}

export function formOfTask({ petid, target, trigger_type, cron_expr, end_ts, notes }: RemindTask): RemindForm {
  const form = {
    ...blankForm(Number(petid)),
    edit_fc: target.edit_fc,
    subtype: getSubtypeFromTarget(target),
    notes,
  }
  if (trigger_type === 'once') {
    const at = Number(end_ts) * 1000
    return { ...form, day: formatDate(at), clock: formatDate(at, 'HH:mm') }
  }
  if (trigger_type === 'selfd') {
    const rule = parseSelfdCronExpr(cron_expr) ?? { self_value: SELF_INTERVAL_DEFAULT, hour: 9, minute: 0 }
    return { ...form, repeat: 'days', interval: rule.self_value, clock: clockText(rule) }
  }
  const { kind, weekdays, monthDays, ...time } = parseCronExpr(cron_expr)
  return { ...form, repeat: kind, clock: clockText(time), ...(kind === 'weekly' ? { weekdays } : { monthDays }) }
}

type Rule = Pick<RemindTask, 'trigger_type' | 'cron_expr' | 'end_ts'>

const momentOf = ({ day, clock }: RemindForm) => new Date(`${day}T${clock}`).getTime()

function ruleOf(form: RemindForm): Rule {
  const [hour, minute] = form.clock.split(':').map(Number) as [number, number]
  const repeated = { trigger_type: 'cron', end_ts: '-1' } as const
  if (form.repeat === 'once') return { trigger_type: 'once', cron_expr: '', end_ts: String(momentOf(form) / 1000) }
  if (form.repeat === 'weekly') return { ...repeated, cron_expr: buildCronExpr(hour, minute, form.weekdays) }
  if (form.repeat === 'monthly') return { ...repeated, cron_expr: buildMonthlyCronExpr(hour, minute, form.monthDays) }
  return { ...repeated, trigger_type: 'selfd', cron_expr: buildSelfdCronExpr(form.interval, hour, minute) }
}

/** Whether it rings as the stored one does. */
function ringsAsBefore(form: RemindForm, stored?: RemindTask): stored is RemindTask {
  return stored !== undefined && JSON.stringify(ruleOf(form)) === JSON.stringify(ruleOf(formOfTask(stored)))
}

/** For the host. What nobody touched goes back as it came. */
export function taskOf(form: RemindForm, stored?: RemindTask) {
  const { edit_fc, subtype } = form
  const sameTarget = stored?.target.edit_fc === edit_fc && getSubtypeFromTarget(stored.target) === subtype
  const { trigger_type, cron_expr, end_ts } = ringsAsBefore(form, stored) ? stored : ruleOf(form)
  return {
    petid: form.petId!,
    target: sameTarget ? stored.target : buildDefaultTarget(edit_fc, subtype || subtypesOf(edit_fc)[0]),
    trigger_type,
    cron_expr,
    end_ts,
    timezone: DEFAULT_TIMEZONE,
    notes: form.notes.trim(),
  } satisfies NewRemindTask
}

/** A stored one in the same fields. */
export const asTaken = (task: RemindTask): NewRemindTask => taskOf(formOfTask(task), task)

/** What is still to be chosen. */
export function missingIn(form: RemindForm, stored?: RemindTask) {
  if (!form.petId) return '选一下给谁'
  if (form.repeat === 'weekly' && !form.weekdays.length) return '选一下星期几'
  if (form.repeat === 'monthly' && !form.monthDays.length) return '选一下几号'
  if (form.repeat === 'once' && momentOf(form) <= Date.now() && !ringsAsBefore(form, stored)) return '这个时间已经过了'
  return ''
}

/** Milliseconds. Every few days begins with the first of them, never on the same day: as the host reckons. */
export function nextRing(form: RemindForm, stored?: RemindTask) {
  if (ringsAsBefore(form, stored)) return Number(stored.next_trigger_ts) * 1000
  const { cron_expr } = ruleOf(form)
  if (form.repeat === 'once') return momentOf(form)
  if (typeof cron_expr === 'string') return new Cron(cron_expr, { timezone: DEFAULT_TIMEZONE }).nextRun()?.getTime()
  const now = Math.floor(Date.now() / 1000)
  return ringAfter({ ...ruleOf(form), from: now }, atClock(now, 23, 59))! * 1000
}

/** "今天 20:30", "1月9日 周六 20:30" */
export function ringText(time: number) {
  const day = formatDate(time)
  const clock = formatDate(time, 'HH:mm')
  if (day === getCurrentDate()) return `今天 ${clock}`
  if (day === tomorrow()) return `明天 ${clock}`
  const date = new Date(time)
  // A year on, the day of the week says less than the year.
  if (time - Date.now() > 300 * 24 * HOUR) return `${formatDate(time, 'YYYY.MM.DD')} ${clock}`
  const weekday = WEEKDAY_OPTIONS[(date.getDay() + 6) % 7]!.text
  return `${date.getMonth() + 1}月${date.getDate()}日 周${weekday} ${clock}`
}

/** What comes after that. */
export function repeatText({ repeat, weekdays, monthDays, interval }: RemindForm) {
  if (repeat === 'once') return '只响这一次'
  if (repeat === 'days') return interval === 1 ? '以后每天都响' : `以后每${interval}天响一次`
  if (repeat === 'weekly') return weekdays.length === 7 ? '以后每天都响' : `以后每周${weekdayNames(weekdays)}都响`
  const days = [...monthDays].sort((one, other) => one - other).map(day => `${day}日`)
  const lacking = monthDays.some(day => day > 28) ? '，没有这天的月份不响' : ''
  return `以后每月${days.length < 4 ? days.join('、') : `这${days.length}天`}都响${lacking}`
}
