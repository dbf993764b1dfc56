import type { RecordedDays, RecordKind } from '../../api/diary'
import type { Context } from '../core/context'
import { dayAfter } from '../core/time'

type Host = Pick<Context, 'db' | 'time'>

/** The last day before another that holds a record. */
export function latestDay({ db, time }: Host, petid: number, before: string) {
  const latest = (limit: number, least: number) =>
    db.get<{ at: number | null }>(
      'SELECT max(at) AS at FROM record WHERE petid = ? AND at >= ? AND at < ?',
      petid,
      least,
      limit,
    )!.at
  const dated = latest(Number(before), 0)
  const timed = latest(time.start(before) / 1000, 1e9)
  const days = [...(dated ? [String(dated)] : []), ...(timed ? [time.day(timed * 1000)] : [])]
  return days.sort().at(-1)
}

/** The day of the very first record; one far ahead where there is none. */
export function firstDay({ db, time }: Host, petid: number) {
  const first = (least: number) =>
    db.get<{ at: number | null }>('SELECT min(at) AS at FROM record WHERE petid = ? AND at >= ?', petid, least)!.at
  const [dated, timed] = [first(0), first(1e9)]
  return (
    [dated && dated < 1e9 && String(dated), timed && time.day(timed * 1000)].filter(Boolean).sort()[0] || '99991231'
  )
}

/** A month's days, "YYYYMM", with their number of records by kind; or of the newest month before a day that has any. */
export function recordedDays(host: Host, petid: number, month?: string, before = '99991231'): RecordedDays {
  const { db, time } = host
  month ??= latestDay(host, petid, before)?.slice(0, 6)
  if (!month) return { record_list: [], has_next: 0, last_date: '-1' }

  const record_list: RecordedDays['record_list'] = []
  const first = `${month}01`
  for (let day = first; day.startsWith(month); day = dayAfter(day)) {
    const counts = db.all<{ kind: RecordKind; count: number }>(
      `SELECT kind, count(*) AS count FROM (
        SELECT kind FROM record WHERE petid = ? AND at = ?
        UNION ALL SELECT kind FROM record WHERE petid = ? AND at >= ? AND at < ?
      ) GROUP BY kind`,
      petid,
      Number(day),
      petid,
      time.start(day) / 1000,
      time.start(dayAfter(day)) / 1000,
    )
    if (counts.length)
      record_list.push({ dateymd: day, ...Object.fromEntries(counts.map(({ kind, count }) => [kind, count])) })
  }
  return { record_list, has_next: latestDay(host, petid, first) ? 1 : 0, last_date: first }
}
