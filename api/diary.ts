import { z } from 'zod'
import { endpoint } from './endpoint'
import { PetId } from './pets'

/** What a diary can hold, in the order in which it is shown. */
export const RecordKind = z.enum([
  'eat',
  'drink',
  'health',
  'medication',
  'treatment',
  'playplay',
  'pupuniao',
  'cleaningcare',
  'cleaningdisinf',
  'insectrepellent',
  'vaccinum',
  'weight',
])
export type RecordKind = z.infer<typeof RecordKind>

/** Four kinds share one form of record: a list of slots, whose meaning depends on the kind. */
export const BasicKind = RecordKind.extract(['eat', 'drink', 'health', 'medication'])
export type BasicKind = z.infer<typeof BasicKind>

/** An amount that nobody knows is -1. */
export const Amount = z.number().refine(amount => amount >= 0 || amount === -1, '数量不能小于0')
export const Slot = z.union([z.string().max(1000), Amount, z.null(), z.array(z.string().max(100)).max(50)])
export type Slot = z.infer<typeof Slot>

/** Whole numbers travel as numbers and as decimal text. */
export const Whole = z.union(
  [
    z.int(),
    z
      .string()
      .regex(/^-?\d{1,15}$/)
      .transform(Number),
  ],
  '内容不完整或有误，请检查后重试',
)
export const Seconds = Whole.refine(seconds => seconds >= 1e9 && seconds < 1e10, '时间应为十位秒数')
export const Day = z
  .union([z.int(), z.string()])
  .transform(String)
  .refine(day => {
    const date = new Date(day.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3T00:00:00Z'))
    return !Number.isNaN(date.getTime()) && date.toISOString().slice(0, 10).replaceAll('-', '') === day
  }, '日期应为 YYYYMMDD')

/** Where the phone is, by its IANA name: days begin there. A host that doesn't know the place goes by its own. */
const timezone = z.string().max(100).optional()
const days = { petid: PetId, start_date: Day, end_date: Day, timezone }
/** Where the page before ended; -1 asks for the newest. */
const Cursor = Whole.default(-1)
/** Sent beside a time or a day. A page never ends in the middle of either, so those two are enough to go on. */
const Beside = z.union([z.string(), z.number()]).optional()

const Place = z.object({
  input_type: BasicKind.optional(),
  last_record_ts: Whole.optional(),
  last_ts_id: Beside,
  last_time_ts: Whole.optional(),
  last_dateymd: Whole.optional(),
  last_irtype: Beside,
})

export const diary = {
  /** The newest records of each kind asked for; of all kinds when none is named. */
  '/daily_data/get_date_msg': endpoint(
    { ...days, search_params: z.partialRecord(RecordKind, Place) },
    { family: true },
  ).replies<Partial<Blocks>>(),

  /** With `date` the days of a month; without it the newest month that holds records before `last_date`. */
  '/daily_data/check_record_data_sqlserver': endpoint(
    {
      petid: PetId,
      timezone,
      date: z
        .string()
        .regex(/^\d{4}-(0[1-9]|1[0-2])$/, '月份应为 YYYY-MM')
        .optional(),
      select_time_type: Whole.optional(),
      last_date: z.union([z.literal(['-1', -1]).transform(() => undefined), Day]).optional(),
    },
    { family: true },
  ).replies<RecordedDays>(),

  '/daily_data/get_date_single_basic_type_msg': endpoint(
    { ...days, input_type: BasicKind, last_record_ts: Cursor },
    { family: true },
  ).replies<BasicBlock>(),
  '/daily_data/get_date_single_eat_and_drink': endpoint(
    { ...days, input_type: BasicKind, last_record_ts: Cursor, last_ts_id: Beside },
    { family: true },
  ).replies<BasicBlock>(),
  '/daily_data/get_date_quchong': endpoint(
    { ...days, irtype_key: z.string().optional(), last_irtype: Beside, last_dateymd: Cursor },
    { family: true },
  ).replies<NamedBlock>(),
  '/daily_data/get_date_vaccinum': endpoint(
    { ...days, irtype_key: z.string().optional(), last_irtype: Beside, last_dateymd: Cursor },
    { family: true },
  ).replies<NamedBlock>(),
  '/daily_data/get_date_playplay': endpoint(
    { ...days, last_time_ts: Cursor, last_ts_id: Beside },
    { family: true },
  ).replies<Blocks['playplay']>(),
  '/daily_data/get_date_goto_hospital': endpoint({ ...days, last_time_ts: Cursor }, { family: true }).replies<
    Blocks['treatment']
  >(),
  '/daily_data/get_pupuniao_daily': endpoint(
    { ...days, last_time_ts: Cursor, last_ts_id: Beside },
    { family: true },
  ).replies<Blocks['pupuniao']>(),
  '/daily_data/get_cleaning_care': endpoint({ ...days, last_dateymd: Cursor }, { family: true }).replies<
    Blocks['cleaningcare']
  >(),
  '/daily_data/get_cleaning_disinf': endpoint({ ...days, last_dateymd: Cursor }, { family: true }).replies<
    Blocks['cleaningdisinf']
  >(),
  '/daily_data/get_weight_record': endpoint({ ...days, last_record_ts: Cursor }, { family: true }).replies<
    Blocks['weight']
  >(),
}

interface Page {
  /** A number: anything else counts as the end. */
  has_next: 0 | 1
}

export interface BasicBlock extends Page {
  msg_text_list: {
    msgtext: Slot[]
    record_ts: string
    ts_id: string
    update_time: string
    pic_datas: string[]
  }[]
  last_record_ts: string
  last_ts_id: string
}

/** Deworming and vaccines: what was given, and the day. */
export interface NamedBlock extends Page {
  date_irtype_list: [name: string, dateymd: string][]
  pic_data_list: string[][]
  /** Tells which record each of them is, whatever it is called and wherever it lies by now. */
  ts_id_list?: string[]
  last_dateymd: number
  last_irtype: string
}

/** One a day: beside these two, a remark under the name of everything that was done. */
export type CareDay = { dateymd: string; update_time: string } & Record<string, string>

export interface CarePage extends Page {
  pic_datas_list: Record<string, string[]>[]
  last_dateymd: number
}

interface TimedRow {
  record_ts: string
  ts_id: string
  pic_datas: string[]
}

interface TimedPage<Row> extends Page {
  datalist: (TimedRow & Row)[]
  last_time_ts: number
  last_ts_id: string
}

export interface Play {
  playtype: string
  playname: string
}

export interface Visit {
  hospitalname: string
  /** Result by indicator, by group. */
  cat_health_indicators: Record<string, Record<string, string>>
  doctorconclusion: string
  doctortreatment: string
}

export interface Excretion {
  urinevolume: string
  pupu: string
  notes: string
}

export interface Blocks {
  eat: BasicBlock
  drink: BasicBlock
  health: BasicBlock
  medication: BasicBlock
  treatment: TimedPage<Visit>
  playplay: TimedPage<Play>
  pupuniao: Page & { pupuniao_msg_list: (TimedRow & Excretion)[]; last_record_ts: string; last_ts_id: string }
  cleaningcare: CarePage & { cleaning_care_type_list: CareDay[] }
  cleaningdisinf: CarePage & { cleaning_disinf_type_list: CareDay[] }
  insectrepellent: NamedBlock
  vaccinum: NamedBlock
  /** Always all of a range. */
  weight: Page & { weight_msg_list: { weight: number; record_ts: string }[]; last_record_ts: string }
}

/** The days that hold records, with their number by kind. */
export interface RecordedDays {
  record_list: ({ dateymd: string } & Partial<Record<RecordKind, number>>)[]
  has_next: 0 | 1
  last_date: string
}
