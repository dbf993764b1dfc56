/*
 * Answers what is still to be done by reading the last day meant out of the question and listing
 * the user's enabled reminders up to its end, earliest first. Nothing bounds them from below, so
 * those already past come along and are marked as not done.
 */
import type { RemindTarget } from '../../../api/reminders'
import { dayAfter, shortDay } from '../../core/time'
import { readPets } from '../../pets'
import { monthBefore } from '../sentence/days'
import { nameOf } from './days'
import type { Home } from './diary'

const names: Record<RemindTarget['edit_fc'], string> = {
  eat_msg: '吃饭',
  drink_msg: '喝水',
  health: '吃保健品',
  medication: '吃药',
  quchong: '驱虫',
  vaccinum: '打疫苗',
  playplay: '玩',
  pupuniao: '看看便便',
  cleaning_care: '洗护',
  cleaning_disinf: '打扫',
}
/**
 * The exact kind goes first: the first of `irtype_list`, or else the first key of a cleaning list.
 * Where that yields nothing, the general word for `edit_fc` stands in.
 */
function nameOfTarget({ edit_fc, irtype_list, cleaning_care_type_list, cleaning_disinf_type_list }: RemindTarget) {
  const [exact] = irtype_list ?? Object.keys(cleaning_care_type_list ?? cleaning_disinf_type_list ?? {})
  return exact ?? names[edit_fc]
}

/** The last of the days that somebody looks ahead to: "明天要做什么", "下周有啥安排". */
function horizonIn(text: string, today: string) {
  // Counts from Monday as 0: `getUTCDay` gives 3 on a Wednesday, and (3 + 6) % 7 is 2. A date
  // without a time is parsed as UTC, so the local time zone can't shift it.
  const weekday = (new Date(`${today.slice(0, 4)}-${today.slice(4, 6)}-${today.slice(6)}`).getUTCDay() + 6) % 7
  const endOfMonth = (ahead: number) => dayAfter(monthBefore(today, -ahead - 1), -1)
  if (/下个?月/.test(text)) return endOfMonth(1)
  // Ends on next week's Sunday: from a Wednesday, 13 - 2 is 11 days on.
  if (/下个?(?:周|礼拜|星期)/.test(text)) return dayAfter(today, 13 - weekday)
  if (/这个?月/.test(text)) return endOfMonth(0)
  if (/最近/.test(text)) return dayAfter(today, 7)
  if (/这个?(?:周|礼拜|星期)/.test(text)) return dayAfter(today, 6 - weekday)
  return dayAfter(today, /后天/.test(text) ? 2 : /明/.test(text) ? 1 : 0)
}

/** What the reminders hold for some days, and what is overdue: "下周有啥安排", "今天还有什么没做的". */
export function tellReminders(home: Home, text: string) {
  const { db, time, user, now } = home
  const today = time.day(now)
  const last = horizonIn(text, today)
  // `due_at` is in seconds, the clock in milliseconds. The bound is the start of the day after
  // `last` and is itself left out, so the whole of `last` counts.
  const due = db.all<{ petid: number; target: string; notes: string; due_at: number }>(
    `SELECT petid, target, notes, due_at FROM reminder WHERE owner_id = ? AND status = 'enable' AND due_at < ?
     ORDER BY due_at`,
    user.userId,
    time.start(dayAfter(last)) / 1000,
  )
  const pets = new Map(readPets(home).map(({ petid, petname }) => [petid, petname]))
  const lines = due.map(({ petid, target, notes, due_at }) => {
    const day = time.day(due_at * 1000)
    const late = due_at * 1000 < now ? '，还没做' : ''
    const what = `${pets.get(petid) ?? ''}${nameOfTarget(JSON.parse(target))}`
    return `- ${nameOf(day, today)}：${what}${notes && `（${notes}）`}${late}`
  })
  const until = last === today ? '今天' : `${shortDay(last)}以前`
  return lines.length
    ? `“提醒”里${until}要做的：\n\n${lines.join('\n')}`
    : `“提醒”里${until}没有要做的事。没定过提醒的我不知道，在“我的”里点“提醒”就能加。`
}
