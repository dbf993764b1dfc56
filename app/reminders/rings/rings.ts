import { Cron } from 'croner'
import type { RemindTask } from '../../../api/reminders'
import { DEFAULT_TIMEZONE, parseSelfdCronExpr } from '../form/remindRules'

/**
 * When a reminder rings, and for which of its rings something was done. The host reckons by it too. All times are Unix
 * seconds.
 */

export interface Rule extends Pick<RemindTask, 'trigger_type' | 'cron_expr'> {
  end_ts: number | string
  /** A moment of a day on which it rings: those of every few days are counted from it. */
  from: number
}

const DAY = 24 * 3600
/** Clocks there are never changed. */
const AHEAD = 8 * 3600

/** The time "hour:minute" on the day of a moment. */
export const atClock = (moment: number, hour: number, minute: number) =>
  Math.floor((moment + AHEAD) / DAY) * DAY - AHEAD + (hour * 60 + minute) * 60

const toSeconds = (date?: Date | null) => (date ? date.getTime() / 1000 : undefined)

/** The last ring up to a moment, and the first one after it. */
function ringsAround({ trigger_type, cron_expr, end_ts, from }: Rule, at: number) {
  if (trigger_type === 'once') return Number(end_ts) > at ? { next: Number(end_ts) } : { last: Number(end_ts) }
  if (trigger_type === 'cron') {
    const cron = new Cron(String(cron_expr), { timezone: DEFAULT_TIMEZONE, mode: '5-part' })
    const [last] = cron.previousRuns(1, new Date((at + 1) * 1000))
    return { last: toSeconds(last), next: toSeconds(cron.nextRun(new Date(at * 1000))) }
  }
  const rule = parseSelfdCronExpr(cron_expr)
  if (!rule) return {}
  const step = rule.self_value * DAY
  const first = atClock(from, rule.hour, rule.minute)
  const last = first + Math.floor((at - first) / step) * step
  return { last, next: last + step }
}

export const ringAfter = (rule: Rule, at: number) => ringsAround(rule, at).next

/**
 * What was done at a moment was done for the last ring before it, unless the next one is near. Of some things only the
 * day is known: they were done between `since` and `at`, for a ring in that time if there was one.
 */
export function ringFor(rule: Rule, at: number, since = at) {
  const { last, next } = ringsAround(rule, at)
  if (last === undefined || next === undefined) return last ?? next
  return last < since && next - at <= (next - last) / 4 ? next : last
}

/** Of a reminder as the host tells it. */
export const ruleOf = (task: RemindTask): Rule => ({ ...task, from: Number(task.next_trigger_ts) })

/** Whether nothing settled a ring yet, as far as the phone knows. */
export const isOpen = ({ trigger_type, tag, next_trigger_ts }: RemindTask, ring: number) =>
  trigger_type === 'once' || Number(tag) === 1 || ring >= Number(next_trigger_ts)
