import { RecordKind } from '../../api/diary'
import type { Context } from '../core/context'
import { isDated, readAll, type StoredRecord } from '../diary/records'
import { dayAfter } from '../core/time'

/** A record with the day it belongs to, "YYYYMMDD". */
export type Entry<K extends RecordKind = RecordKind> = StoredRecord<K> & { day: string }

/** What was written down of a pet, by kind, the oldest first. */
export type Diary = { [K in RecordKind]: Entry<K>[] }

/** From the first day to the last, both included; other kinds than those asked for stay empty. */
export function readDiary(
  { db, time }: Pick<Context, 'db' | 'time'>,
  petid: number,
  first: string,
  last: string,
  kinds: readonly RecordKind[] = RecordKind.options,
) {
  // Asking a calendar for every record would take longer than all the rest.
  const days: { day: string; until: number }[] = []
  const read = (kind: RecordKind) => {
    const [from, before] = isDated(kind)
      ? [Number(first), Number(last) + 1]
      : [time.start(first) / 1000, time.start(dayAfter(last)) / 1000]
    let place = 0
    const dayOf = (at: number) => {
      for (; ; place++) {
        const next = days[place]?.day ?? (place ? dayAfter(days[place - 1]!.day) : first)
        days[place] ??= { day: next, until: time.start(dayAfter(next)) / 1000 }
        if (at < days[place]!.until) return next
      }
    }
    return readAll(db, { petid, kind, from, before }).map(record => ({
      ...record,
      day: isDated(kind) ? String(record.at) : dayOf(record.at),
    }))
  }
  return Object.fromEntries(RecordKind.options.map(kind => [kind, kinds.includes(kind) ? read(kind) : []])) as Diary
}
