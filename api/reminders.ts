import { z } from 'zod'
import { Whole } from './diary'
import { endpoint } from './endpoint'
import { PetId } from './pets'
import { sent } from './sent'

const Subtype = z.record(z.string().min(1).max(20), z.string().max(20))

/** What is to be done. */
export const RemindTarget = z.object({
  edit_fc: z.enum([
    'eat_msg',
    'drink_msg',
    'health',
    'medication',
    'quchong',
    'vaccinum',
    'playplay',
    'pupuniao',
    'cleaning_care',
    'cleaning_disinf',
  ]),
  irtype_list: z.array(z.string().min(1).max(20)).max(10).optional(),
  /** What exactly, as the only key. */
  cleaning_care_type_list: Subtype.optional(),
  cleaning_disinf_type_list: Subtype.optional(),
})
export type RemindTarget = z.infer<typeof RemindTarget>

/** Every so many days, counted from the day on which the rule was made. */
export const EveryFewDays = z.object({
  self_type: z.literal('每隔天数'),
  self_value: z.int().min(1).max(365),
  hour: z.int().min(0).max(23),
  minute: z.int().min(0).max(59),
})
export type EveryFewDays = z.infer<typeof EveryFewDays>

/** Rules are read in this time zone, wherever the phone and the host are. */
const TimeZone = z.literal('Asia/Shanghai').default('Asia/Shanghai')

const task = {
  petid: PetId,
  target: RemindTarget,
  trigger_type: z.enum(['once', 'cron', 'selfd']),
  /** "cron": five fields. "selfd": `EveryFewDays`, also as JSON text. */
  cron_expr: z.union([z.string().max(200), EveryFewDays]).default(''),
  /** "once": when, in Unix seconds. The others have no end: -1. */
  end_ts: Whole.default(-1),
  timezone: TimeZone,
  notes: z.string().trim().max(20, '备注最多20个字').default(''),
}
const named = { task_uuid: z.string().min(1).max(100) }

/** One ring of a reminder, and what it was for. */
const Ring = z.object({ petid: PetId, target: RemindTarget, ring_ts: Whole })
export type Ring = z.infer<typeof Ring>
/** What was done. If the reminder is for something else by now, it is refused: nothing is settled by mistake. */
const settles = { ...named, ring: Ring.optional() }

/** Some hosts write numbers as text, and the other way round. */
export interface RemindTask {
  task_uuid: string
  petid: string | number
  target: RemindTarget
  trigger_type: 'once' | 'cron' | 'selfd'
  cron_expr: string | EveryFewDays
  end_ts: string
  timezone: string
  notes: string
  status: 'enable' | 'disable'
  /** When it rings next, in Unix seconds. */
  next_trigger_ts: number | string
  /** Its first ring. Its rule has earlier ones, on which there was nothing to do yet. */
  first_trigger_ts?: number
  /** 1: it has rung and hasn't been done since. */
  tag: number | string
}

/** Some hosts spell it the other way, or put it into `data`. */
interface NewId {
  task_uuid?: string
  taskUuid?: string
}

/** Whoever shares the pets cares for them too. */
const family = { family: true }

export const reminders = {
  '/daily_data/remind_task/insert': endpoint({ ...task, ...sent }, family).writes<NewId & { data?: NewId }>(),
  '/daily_data/remind_task/get': endpoint({}, family).replies<{ remind_task_list?: RemindTask[] }>(),
  /** `before`: as its sender took it. What they left as it was is left to whoever changed it meanwhile. */
  '/daily_data/remind_task/update': endpoint(
    { ...named, ...task, before: z.object(task).optional() },
    family,
  ).writes<object>(),
  /** With a `ring` it has been done for the only time. */
  '/daily_data/remind_task/delete': endpoint(settles, family).writes<object>(),
  '/daily_data/remind_task/openclose': endpoint(
    { ...named, status: z.enum(['enable', 'disable']) },
    family,
  ).writes<object>(),
  /** Brands of phones on which reminders arrive. */
  '/daily_data/remind_task/support_list': endpoint({}, family).replies<{ support_list?: string[] }>(),
  /** It has been done: for the `ring` named, or else just now. */
  '/daily_data/remind_task/update_record_ts': endpoint(settles, family).writes<object>(),
}
