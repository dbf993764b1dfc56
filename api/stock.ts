import { z } from 'zod'
import { endpoint } from './endpoint'

/** One kind of supply that a household keeps. Days are numbers YYYYMMDD. */
export interface StockItem {
  item_id: string
  itemname: string
  /** "默认" where the owner chose none. */
  itembigclass: string
  itemclass: string
  stock_amount: number
  using_amount: number
  used_amount: number
  is_using: boolean
  /** Fen for one piece; 0 when not given. */
  price: number
  /** Grams; -1 when not given. */
  gram_weight: number
  production_date: number
  /** 30010101 = never. */
  overdue_date: number
  /** Days before that day to remind; -1 = not at all. */
  expiration_preday: number
  remind_date: number
  qgperiod_unit: string
  qgperiod_value: number
  item_pic_url?: string
  details_msg?: {
    spec?: string
    manuname?: string
    trademark?: string
    note?: string
    /** What a food is made of. */
    eatmeatlist?: string[]
  }
  remark: string
  /** 1 = deleted since the version asked from. */
  del_tag: 0 | 1
  item_version: string
  /** Milliseconds since 1970. */
  create_time: number
  updated_at: number
}

/** Counters travel as text and as numbers; "-1" or nothing means from the start. */
const Counter = z
  .union([z.int(), z.string().regex(/^(-1|\d{1,15})?$/)], '应为版本号')
  .transform(value => Number(value || -1))

export const stock = {
  /** Everything, or what changed since a version, with the newest items first. */
  '/item_inv_pro/get_all_item_inv': endpoint(
    { item_version: Counter.default(-1), last_item_id: Counter.default(-1) },
    { family: true },
  ).replies<{
    item_datas: StockItem[]
    /** Only on the first page: what changes while the others are read belongs to the next pull. */
    item_version?: string
    /** Where the next page begins; "-1" after the last. */
    last_item_id: string
  }>(),
}
