/*
 * Turns a page of stored records into the JSON shape in which its kind is sent. The `blocks` table
 * picks a converter by kind, and all kinds but weight share one of the four helpers above it. A
 * converter works from the page alone, keeps the order of its records and takes the cursor from
 * the last one, so the order in which they arrive decides where the next page begins. Stored
 * photos become what the caller's `address` function makes of them.
 */
import type { BasicBlock, BasicKind, Blocks, CareDay, CarePage, NamedBlock, RecordKind } from '../../api/diary'
import type { StoredRecord } from './records'

interface Page<K extends RecordKind> {
  records: StoredRecord<K>[]
  /**
   * Travels as has_next, 1 or 0, by way of `next`.
   */
  more: boolean
}
type Address = (path: string) => string

const next = (page: Page<RecordKind>) => (page.more ? 1 : 0)
const addresses = (record: StoredRecord<RecordKind>, address: Address) => record.photos.map(address)

/**
 * An empty page answers "-1" for both cursors, the value that `read` in diary.ts takes for no
 * cursor at all. `updated_at` counts milliseconds, so 1779235200999 travels as "1779235200".
 */
function basic(page: Page<BasicKind>, address: Address): BasicBlock {
  const last = page.records.at(-1)
  return {
    msg_text_list: page.records.map(record => ({
      msgtext: record.content,
      record_ts: String(record.at),
      ts_id: String(record.id),
      update_time: String(Math.floor(record.updated_at / 1000)),
      pic_datas: addresses(record, address),
    })),
    has_next: next(page),
    last_record_ts: String(last?.at ?? -1),
    last_ts_id: String(last?.id ?? -1),
  }
}

/**
 * The three lists run in parallel: the same index in each means the same record, so they have to
 * come from the same array in the same order.
 */
function named(page: Page<'insectrepellent' | 'vaccinum'>, address: Address): NamedBlock {
  const last = page.records.at(-1)
  return {
    date_irtype_list: page.records.map(record => [record.name, String(record.at)]),
    pic_data_list: page.records.map(record => addresses(record, address)),
    ts_id_list: page.records.map(record => String(record.id)),
    has_next: next(page),
    last_dateymd: last?.at ?? -1,
    last_irtype: last?.name ?? '-1',
  }
}

/** What happens at a time of its own, with the cursor that goes on from the last of them. */
const timed = <K extends 'playplay' | 'treatment' | 'pupuniao'>(page: Page<K>, address: Address) => ({
  rows: page.records.map(record => ({
    ...record.content,
    record_ts: String(record.at),
    ts_id: String(record.id),
    pic_datas: addresses(record, address),
  })),
  has_next: next(page) as 0 | 1,
  last_time: page.records.at(-1)?.at ?? -1,
  last_ts_id: String(page.records.at(-1)?.id ?? -1),
})

/** Brings a day's care together in one object. A page holds whole days. */
function care(page: Page<'cleaningcare' | 'cleaningdisinf'>, address: Address): CarePage & { days: CareDay[] } {
  // A Map keeps its keys in the order of their first insertion, so days come out as the page had
  // them. Two records of 20260520 named 梳毛 and 刷牙 become one object with both names as keys.
  const byDay = new Map<number, StoredRecord<'cleaningcare' | 'cleaningdisinf'>[]>()
  for (const record of page.records) byDay.set(record.at, [...(byDay.get(record.at) ?? []), record])
  // Kept as an array because it is walked twice, which makes `days` and `pic_datas_list` agree
  // index by index.
  const days = [...byDay]
  // The day's own fields stand after the spread, so a care that bears one of their names cannot
  // replace them.
  return {
    days: days.map(([day, records]) => ({
      ...Object.fromEntries(records.map(record => [record.name, record.content])),
      dateymd: String(day),
      update_time: String(Math.floor(Math.max(...records.map(record => record.updated_at)) / 1000)),
    })),
    pic_datas_list: days.map(([, records]) =>
      Object.fromEntries(records.map(record => [record.name, addresses(record, address)])),
    ),
    has_next: next(page),
    last_dateymd: page.records.at(-1)?.at ?? -1,
  }
}

/** The form in which each kind's records travel. */
export const blocks: { [K in RecordKind]: (page: Page<K>, address: Address) => Blocks[K] } = {
  eat: basic,
  drink: basic,
  health: basic,
  medication: basic,
  insectrepellent: named,
  vaccinum: named,
  treatment(page, address) {
    // Taking `last_time` out of the rest keeps it from travelling under that name as well.
    const { rows, last_time, ...rest } = timed(page, address)
    return { datalist: rows, last_time_ts: last_time, ...rest }
  },
  playplay(page, address) {
    const { rows, last_time, ...rest } = timed(page, address)
    return { datalist: rows, last_time_ts: last_time, ...rest }
  },
  // Here the cursor is text, unlike the number that treatment and playplay send.
  pupuniao(page, address) {
    const { rows, last_time, ...rest } = timed(page, address)
    return { pupuniao_msg_list: rows, last_record_ts: String(last_time), ...rest }
  },
  cleaningcare(page, address) {
    const { days, ...rest } = care(page, address)
    return { cleaning_care_type_list: days, ...rest }
  },
  cleaningdisinf(page, address) {
    const { days, ...rest } = care(page, address)
    return { cleaning_disinf_type_list: days, ...rest }
  },
  // A weighing travels without its id, so its second is all that a later change or deletion can
  // name it by.
  weight: page => ({
    weight_msg_list: page.records.map(record => ({ weight: record.content, record_ts: String(record.at) })),
    has_next: next(page),
    last_record_ts: String(page.records.at(-1)?.at ?? -1),
  }),
}
