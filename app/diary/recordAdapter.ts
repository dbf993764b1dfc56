/*
 * Turns what the host answers about a diary into the pages and records the app works with. The
 * `readers` table holds for a kind the cursor to start from, how a block tells the next cursor,
 * and how its rows become `DiaryRecord`s. `adaptNewApiResponse` picks the asked kinds that the
 * answer lists and passes their blocks to `readBlock`, which looks up the reader. The month
 * functions don't use the table and work on the counts by day.
 */
import type { BasicKind, Blocks, CareDay, CarePage, RecordedDays, RecordKind } from '../../api/diary'
import { RECORD_TYPE_LIST } from './kinds'
import { normalizePicDatas, type DiaryRecord } from './record'
import { fromSlots } from './slots'

/** Where a page begins, in the words of the kind. */
export type Cursor = Record<string, string | number>

export interface KindPage {
  records: readonly DiaryRecord[]
  /** Where the next page begins; missing on the last one. */
  next?: Cursor
}

/** Only the kinds that were asked for. */
export type RecordsByType = Partial<Record<RecordKind, KindPage>>

/**
 * How one kind is paged and read; `next` is called only when `has_next` is 1. `next` and `read`
 * have to stay written as methods: TypeScript compares method parameters loosely, and `readBlock`
 * relies on that when it takes a reader of one kind for a `Reader<RecordKind>`.
 */
interface Reader<K extends RecordKind> {
  first: Cursor
  next(block: Blocks[K]): Cursor
  read(block: Blocks[K]): DiaryRecord[]
}

/**
 * A falsy value becomes '', the number 0 included, while the text '0' stays as it is.
 */
const text = (value: unknown) => (value ? String(value) : '')

interface TimedRow {
  record_ts: string | number
  ts_id: string
  pic_datas: string[]
}
const timed = (row: TimedRow) => ({
  time: text(row.record_ts),
  tsId: text(row.ts_id),
  photos: normalizePicDatas(row.pic_datas),
})

const basic = (kind: BasicKind): Reader<BasicKind> => ({
  first: { input_type: kind, last_record_ts: '-1' },
  next: block => ({ input_type: kind, last_record_ts: block.last_record_ts, last_ts_id: block.last_ts_id }),
  read: block =>
    block.msg_text_list.flatMap(row => {
      // Where `fromSlots` gives nothing the row is dropped, so a page can hold fewer records than
      // the host sent rows.
      const content = fromSlots(kind, row.msgtext)
      return content ? [{ kind, ...content, ...timed(row), updated: text(row.update_time) } as DiaryRecord] : []
    }),
})

type Given = 'insectrepellent' | 'vaccinum'
const named = (kind: Given, nameOf: (given: unknown) => string): Reader<Given> => ({
  first: { last_irtype: -1, last_dateymd: -1 },
  next: block => ({ last_irtype: String(block.last_irtype), last_dateymd: block.last_dateymd }),
  // Ids and photos lie in lists of their own and belong to a pair by its index, so no pair may be
  // filtered out before the `map`. Without an id list `tsId` is ''.
  read: block =>
    block.date_irtype_list.map(([name, day], index) => ({
      kind,
      name: nameOf(name),
      time: text(day),
      tsId: text(block.ts_id_list?.[index]),
      photos: normalizePicDatas(block.pic_data_list[index]),
    })),
})

/** One record for everything that was done on a day. */
const care = (kind: 'cleaningcare' | 'cleaningdisinf', days: readonly CareDay[], photos: CarePage['pic_datas_list']) =>
  days.flatMap((day, index) =>
    Object.entries(day)
      .filter(([name, remark]) => name !== 'dateymd' && name !== 'update_time' && typeof remark === 'string')
      .map(([name, remark]) => ({
        kind,
        name,
        remark,
        time: text(day.dateymd),
        tsId: '',
        photos: normalizePicDatas(photos[index]?.[name]),
      })),
  )

const lastTime = (block: { last_time_ts: number; last_ts_id: string }) => ({
  last_time_ts: block.last_time_ts,
  last_ts_id: block.last_ts_id,
})

/**
 * The mapped type asks for a reader of each `RecordKind`, so a new kind doesn't compile until it
 * has one.
 */
const readers: { [K in RecordKind]: Reader<K> } = {
  eat: basic('eat'),
  drink: basic('drink'),
  health: basic('health'),
  medication: basic('medication'),
  treatment: {
    first: { last_time_ts: -1 },
    next: lastTime,
    read: ({ datalist }) =>
      datalist.map(row => ({
        kind: 'treatment',
        hospitalname: text(row.hospitalname),
        cat_health_indicators: row.cat_health_indicators ?? {},
        doctorconclusion: text(row.doctorconclusion),
        doctortreatment: text(row.doctortreatment),
        ...timed(row),
      })),
  },
  playplay: {
    first: { last_time_ts: -1 },
    next: lastTime,
    read: ({ datalist }) =>
      datalist.map(row => ({
        kind: 'playplay',
        playtype: text(row.playtype),
        playname: text(row.playname),
        ...timed(row),
      })),
  },
  pupuniao: {
    first: { last_record_ts: '-1' },
    // The answer and the question call it differently.
    next: block => ({ last_time_ts: Number(block.last_record_ts), last_ts_id: block.last_ts_id }),
    read: block =>
      block.pupuniao_msg_list.map(row => ({
        kind: 'pupuniao',
        pupu: text(row.pupu),
        urinevolume: text(row.urinevolume),
        notes: text(row.notes),
        ...timed(row),
      })),
  },
  cleaningcare: {
    first: { last_dateymd: -1 },
    next: ({ last_dateymd }) => ({ last_dateymd }),
    // A day such as { dateymd: 20260520, 洗澡: '' } gives one record with an empty remark: `care`
    // asks whether the value is text, not whether it says something. Photos are found by the day's
    // index, then by the name.
    read: block => care('cleaningcare', block.cleaning_care_type_list, block.pic_datas_list),
  },
  cleaningdisinf: {
    first: { last_dateymd: -1 },
    next: ({ last_dateymd }) => ({ last_dateymd }),
    read: block => care('cleaningdisinf', block.cleaning_disinf_type_list, block.pic_datas_list),
  },
  insectrepellent: named('insectrepellent', name => (name === 0 ? '内驱' : typeof name === 'string' && name) || '外驱'),
  vaccinum: named('vaccinum', text),
  weight: {
    first: { last_record_ts: '-1' },
    next: block => ({ last_record_ts: block.last_record_ts }),
    read: block =>
      block.weight_msg_list
        .filter(row => row.record_ts)
        .map(row => ({
          kind: 'weight',
          weight: Number(row.weight) || undefined,
          time: text(row.record_ts),
          tsId: '',
          photos: [],
        })),
  },
}

export const firstPage = (kind: RecordKind) => readers[kind].first

/** What the host sent of one kind, as the app uses it. */
export function readBlock(kind: RecordKind, block: Blocks[RecordKind]): KindPage {
  const reader: Reader<RecordKind> = readers[kind]
  return { records: reader.read(block), ...(block.has_next === 1 && { next: reader.next(block) }) }
}

/** The kinds that were asked for, as far as the answer lists them. */
export function adaptNewApiResponse(answer: Partial<Blocks>, asked: readonly RecordKind[]): RecordsByType {
  // A kind counts as listed when its block holds at least one array. An empty list thus gives a
  // page without records, while a block that is missing or has no list leaves the kind out.
  const listed = asked.filter(kind => Object.values(answer[kind] ?? {}).some(Array.isArray))
  return Object.fromEntries(listed.map(kind => [kind, readBlock(kind, answer[kind]!)]))
}

/** Kinds by day "YYYYMMDD"; at most four, the first in their order. */
export type DayMap = Record<string, RecordKind[]>

export function adaptMonthSummary({ record_list }: RecordedDays, asked: readonly RecordKind[]): DayMap {
  const days = record_list.map(day => {
    // The order is that of `RECORD_TYPE_LIST`, not of `asked`. A kind that the day doesn't name
    // gives NaN, which is not above 0, and is left out.
    const held = RECORD_TYPE_LIST.filter(kind => asked.includes(kind) && Number(day[kind]) > 0)
    return [String(day.dateymd), held.slice(0, 4)] as const
  })
  return Object.fromEntries(days.filter(([, held]) => held.length))
}

/** A month's days as the host counts them, and where the month before begins. */
export const adaptCalendarData = ({ record_list, has_next, last_date }: RecordedDays) => ({
  recordList: record_list,
  hasNext: has_next === 1,
  lastDate: last_date,
})
export type CalendarMarks = ReturnType<typeof adaptCalendarData>
