import { z } from 'zod'
import { Amount } from './diary'
import { endpoint } from './endpoint'
import { PetId } from './pets'
import { sent } from './sent'

const Count = z.number().default(0)
/** A day "YYYYMMDD", or another number that nobody may know. */
const Maybe = z.number().default(-1)
const Text = z.string().max(500).default('')

/** A supply that somebody ticked, as far as it matters for a meal. */
const Candidate = z.object({
  del_tag: Count,
  details_msg: z.looseObject({ eatmeatlist: z.array(z.string().max(50)).max(50).optional() }).default({}),
  gram_weight: Maybe,
  item_pic_url: Text,
  item_version: Text,
  itembigclass: Text,
  itemclass: Text,
  itemname: Text,
  overdue_date: Maybe,
  price: Count,
  production_date: Maybe,
  qgperiod_unit: z.string().max(10).default('day'),
  qgperiod_value: Maybe,
  remind_date: Maybe,
  stock_amount: Count,
  used_amount: Count,
  using_amount: Count,
  item_id: z.string().min(1).max(100),
})
export type Candidate = z.output<typeof Candidate>

/** What one pet gets, and why. */
export interface GachaDrawResult {
  petid: string
  petname: string
  /** Empty where nothing fits: then the reason says why. */
  item_id: string
  itemname: string
  reason?: string
}

const Word = z.string().max(1000)
/** Meal, class, flavours, how much, name, portions, unit, note: the eight places of a meal in the diary. */
const Meal = z.tuple([Word, Word, z.array(z.string().max(100)).max(50), Word, Word, Amount, Word, Word])
export type Meal = z.output<typeof Meal>

export const draw = {
  /** Chooses one of some foods for each pet, as the owner wishes. */
  '/voveruzore_cat/doc_recipe_creation': endpoint(
    {
      user_input_text: z.string().max(200, '偏好不能超过200个字').default(''),
      petid_list: z.array(PetId).min(1, '请至少选择 1 只宠物').max(50),
      sel_item_datas: z.array(Candidate).min(1, '请至少选择 1 项食物').max(1000),
    },
    { family: true },
  ).replies<{ result: GachaDrawResult[] }>(),

  /** One meal for each of several pets, at the time when it arrives: all of them or none. */
  '/daily_data/ndj_eat_insert': endpoint(
    {
      petid_msgdata: z
        .record(
          z.string().regex(/^\d{1,15}$/, '宠物编号不正确'),
          z.object({
            msgtext: Meal,
            pic_url_list: z.array(z.string().max(1000)).max(3).default([]),
            /** Under which it may be written alone, too. */
            entry_id: sent.entry_id,
          }),
        )
        .refine(meals => Object.keys(meals).length, '没有可批量记录的内容'),
      ...sent,
    },
    { family: true },
  ).writes<object>(),
}
