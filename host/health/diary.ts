import { RecordKind } from '../../api/diary'
import type { Context } from '../core/context'
import { isDated, readAll, type StoredRecord } from '../diary/records'
import { dayAfter } from '../core/time'

/** A record with the day it belongs to, "YYYYMMDD". */
export type Entry<K extends RecordKind = RecordKind> = StoredRecord<K> & { day: string }

/** What was written down of a pet, by kind, the oldest first. */
export type Diary = { [K in RecordKind]: Entry<K>[] }

/** From the first day to the last, both included. */
export function readDiary({ db, time }: Pick<Context, 'db' | 'time'>, petid: number, first: string, last: string) {
  const read = (kind: RecordKind) => {
    const [from, before] = isDated(kind)
      ? [Number(first), Number(last) + 1]
      : [time.start(first) / 1000, time.start(dayAfter(last)) / 1000]
    return readAll(db, { petid, kind, from, before }).map(record => ({
      ...record,
      day: isDated(kind) ? String(record.at) : time.day(record.at * 1000),
    }))
  }
  return Object.fromEntries(RecordKind.options.map(kind => [kind, read(kind)])) as Diary
}
