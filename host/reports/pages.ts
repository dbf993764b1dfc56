import type { Context } from '../core/context'
import { dayAfter } from '../core/time'
import { firstDay } from '../diary/days'
import { readDiary, type Diary } from '../health/diary'
import type { Pages } from '../mind/letters/findings'
import { periodBefore, type Period } from './periods'

const since = (diary: Diary, first: string) =>
  Object.fromEntries(
    Object.entries(diary).map(([kind, records]) => [kind, records.filter(({ day }) => day >= first)]),
  ) as Diary

/** The diary as a letter about some of its days needs it. */
export function openDiary(host: Pick<Context, 'db' | 'time'>, petid: number, period: Period): Pages {
  const { type, first, last } = period
  const past = readDiary(host, petid, firstDay(host, petid), dayAfter(first, -1))
  const months = Number(first.slice(0, 4)) * 12 + Number(first.slice(4, 6))
  const weeks = Math.floor(Date.parse(`${first.slice(0, 4)}-${first.slice(4, 6)}-${first.slice(6)}`) / 604_800_000)
  return {
    weekly: type === 'weekly',
    first,
    last,
    now: readDiary(host, petid, first, last),
    before: since(past, periodBefore(period).first),
    past,
    // Two cats of a household don't say the same on one Sunday.
    turn: petid + (type === 'weekly' ? weeks : months),
  }
}
