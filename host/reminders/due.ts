import { Cron } from 'croner'
import { EveryFewDays } from '../../api/reminders'
import { hostTime } from '../core/time'

/** When a reminder rings. */
export interface Rule {
  trigger_type: 'once' | 'cron' | 'selfd'
  cron_expr: string
  /** All times are Unix seconds. */
  end_ts: number
  /** When the rule was made. */
  begun_at: number
}

const ZONE = 'Asia/Shanghai'
const { day, start } = hostTime(ZONE)
const DAY = 24 * 3600

/** "YYYYMMDD" */
export const dayOf = (seconds: number) => day(seconds * 1000)
export const atClock = (day: string, hour: number, minute: number) => start(day) / 1000 + (hour * 60 + minute) * 60

/** The first time after a moment; nothing when there is none. Throws when the rule makes no sense. */
export function dueAfter({ trigger_type, cron_expr, end_ts, begun_at }: Rule, after: number) {
  if (trigger_type === 'once') return end_ts > after ? end_ts : undefined
  if (trigger_type === 'cron') {
    const next = new Cron(cron_expr, { timezone: ZONE, mode: '5-part' }).nextRun(new Date(after * 1000))
    return next ? next.getTime() / 1000 : undefined
  }
  const { self_value, hour, minute } = EveryFewDays.parse(JSON.parse(cron_expr))
  // Clocks there are never changed, so that all days are of one length.
  const first = atClock(dayOf(begun_at), hour, minute)
  const step = self_value * DAY
  return first + step * Math.max(1, Math.floor((after - first) / step) + 1)
}
