import type { Context } from '../core/context'
import { dayAfter } from '../core/time'
import { firstDay } from '../diary/days'
import { isDated, timeWith } from '../diary/records'
import { weightBefore } from '../diary/weights'
import { readDiary } from '../health/diary'
import type { Pages } from '../mind/letters/findings'
import { periodBefore, type Period } from './periods'

/** The diary as a letter about some of its days needs it. */
export function openDiary(host: Pick<Context, 'db' | 'time'>, petid: number, period: Period): Pages {
  const { db, time } = host
  const { type, first, last } = period
  const months = Number(first.slice(0, 4)) * 12 + Number(first.slice(4, 6))
  const weeks = Math.floor(Date.parse(`${first.slice(0, 4)}-${first.slice(4, 6)}-${first.slice(6)}`) / 604_800_000)
  return {
    weekly: type === 'weekly',
    first,
    last,
    now: readDiary(host, petid, first, last),
    before: readDiary(host, petid, periodBefore(period).first, dayAfter(first, -1)),
    begun: firstDay(host, petid),
    weight: weightBefore(host, petid, first),
    lastWith(kind, words) {
      const before = isDated(kind) ? Number(first) : time.start(first) / 1000
      // As they stand in the text of a record.
      const whole = isDated(kind) ? words : words.map(word => JSON.stringify(word))
      const at = timeWith(db, { petid, kind, words: whole, before })
      return at ? (isDated(kind) ? String(at) : time.day(at * 1000)) : undefined
    },
    // Two cats of a household don't say the same on one Sunday.
    turn: petid + (type === 'weekly' ? weeks : months),
  }
}
