import { z } from 'zod'
import { BasicKind, Day, Seconds, Slot } from './diary'
import { endpoint } from './endpoint'
import { PetId } from './pets'
import { sent } from './sent'

/** What is written into the diary, changed and taken out again. */

const pet = { petid: PetId }
/** One record for each pet, or none at all. */
const pets = { petid_list: z.array(PetId).min(1, '请选择宠物').max(50) }

const Text = z.string().max(1000).default('')
const Id = z.string().regex(/^\d{1,15}$/)
const Name = z.string().trim().min(1).max(100)
const Photos = z.array(z.string().trim().min(1).max(1000)).max(3)

const basic = {
  input_type: BasicKind,
  msg_json: z
    .array(Slot)
    .min(1)
    .max(8)
    .refine(([first]) => !Array.isArray(first), '第一项应为文字'),
}
const play = { playname: Text, playtype: Text }
const excretion = { urinevolume: Text, pupu: Text, notes: Text }
const visit = {
  hospitalname: Text,
  /** Result by indicator, by group. */
  cat_health_indicators: z.record(z.string(), z.record(z.string(), z.string())).default({}),
  doctorconclusion: Text,
  doctortreatment: Text,
}

const timed = { record_ts: Seconds, pic_url_list: Photos.optional() }
/** A day holds each of these names once. */
const named = { irtype_list: z.array(Name).min(1).max(50), dateymd: Day, pic_url_list: Photos.optional() }
/** Remark and photos by what was done. What is done twice a day stands together, as far as there is room. */
const care = { dateymd: Day, key_pic_url_list: z.record(Name, Photos).optional() }
const Remarks = z.record(Name, z.string().max(1000)).refine(remarks => Object.keys(remarks).length, '请选择类型')
const Kilograms = z
  .union([
    z.number(),
    z
      .string()
      .regex(/^\d+(\.\d+)?$/)
      .transform(Number),
  ])
  .transform(weight => Math.round(weight * 10) / 10)
  .refine(weight => weight > 0 && weight < 1000, '体重须大于0且为一位小数')

/** The record meant, and the time it gets; left as it is when empty. Photos that aren't sent stay too. */
const changed = {
  ...pet,
  ori_record_ts: Seconds,
  ori_ts_id: Id,
  tar_record_ts: z.union([z.literal('').transform(() => undefined), Seconds]).optional(),
  pic_url_list: Photos.optional(),
}
const renamed = {
  ...pet,
  /** Without it the record is the one of that day and name. */
  ori_ts_id: Id.optional(),
  ori_date: Day,
  ori_irtype: Name,
  target_date: Day,
  target_irtype: Name,
  pic_url_list: Photos.optional(),
}
const removed = { ...pet, record_ts: Seconds, ts_id: Id }

const write = <Fields extends z.ZodRawShape>(fields: Fields) => endpoint(fields, { family: true }).writes<object>()

const save = <Fields extends z.ZodRawShape>(fields: Fields) => write({ ...fields, ...sent })

/**
 * Changes a record. With `record_before`, the record as its sender took it, what they left as it was is left to whoever
 * changed it meanwhile.
 */
const edit = <Which extends z.ZodRawShape, Fields extends z.ZodRawShape>(which: Which, fields: Fields) =>
  save({
    ...which,
    ...fields,
    record_before: z
      .object({ ...fields, pic_url_list: Photos })
      .partial()
      .optional(),
  })

export const entries = {
  '/daily_data/single_eat_and_drink': save({ ...pet, ...basic, ...timed }),
  '/daily_data/batch_single_eat_and_drink': save({ ...pets, ...basic, ...timed }),
  '/daily_data/playplay': save({ ...pet, ...play, ...timed }),
  '/daily_data/batch_playplay': save({ ...pets, ...play, ...timed }),
  '/daily_data/pupuniao_input': save({ ...pet, ...excretion, ...timed }),
  '/daily_data/batch_pupuniao_input': save({ ...pets, ...excretion, ...timed }),
  '/daily_data/goto_hosipital': save({ ...pet, ...visit, ...timed }),
  '/daily_data/quchong': save({ ...pets, ...named }),
  '/daily_data/vaccinum': save({ ...pets, ...named }),
  '/daily_data/cleaning_care_input': save({ ...pet, ...care, cleaning_care_type_list: Remarks }),
  '/daily_data/batch_cleaning_care_input': save({ ...pets, ...care, cleaning_care_type_list: Remarks }),
  '/daily_data/cleaning_disinf_input': save({ ...pet, ...care, cleaning_disinf_type_list: Remarks }),
  '/daily_data/batch_cleaning_disinf_input': save({ ...pets, ...care, cleaning_disinf_type_list: Remarks }),
  /** The pet's profile shows its newest weight, weighed or typed there. */
  '/account_sys/update_pet_weight': save({ ...pet, weight: Kilograms, record_ts: Seconds }),

  '/daily_data/edit_eat_and_drink': edit(changed, basic),
  '/daily_data/edit_playplay': edit(changed, play),
  '/daily_data/edit_pupuniao': edit(changed, excretion),
  '/daily_data/edit_goto_hosipital': edit(changed, visit),
  '/daily_data/edit_quchong': edit(renamed, {}),
  '/daily_data/edit_vaccinum': edit(renamed, {}),
  /** Only what is named; whatever else was done that day stays. */
  '/daily_data/edit_cleaning_care': edit(pet, { ...care, cleaning_care_type_list: Remarks }),
  '/daily_data/edit_cleaning_disinf': edit(pet, { ...care, cleaning_disinf_type_list: Remarks }),
  '/account_sys/update_pet_weight_record': edit({ ...pet, record_ts: Seconds }, { weight: Kilograms }),

  /** Taking out what is already gone is no failure: the answer before may have got lost. */
  '/daily_data/del_single_eat_and_drink': write({ ...removed, input_type: BasicKind }),
  '/daily_data/del_playplay': write(removed),
  '/daily_data/del_pupuniao_input': write(removed),
  '/daily_data/del_goto_hosipital': write(removed),
  '/daily_data/del_quchong': write({ ...pet, dateymd: Day, irtype: Name, ts_id: Id.optional() }),
  '/daily_data/del_vaccinum': write({ ...pet, dateymd: Day, irtype: Name, ts_id: Id.optional() }),
  '/daily_data/del_cleaning_care': write({ ...pet, dateymd: Day, cleaning_care_type: Name }),
  '/daily_data/del_cleaning_disinf': write({ ...pet, dateymd: Day, cleaning_disinf_type: Name }),
  '/daily_data/del_pet_weight_record': write({ ...pet, record_ts: Seconds }),
}
