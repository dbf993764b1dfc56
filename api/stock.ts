import { z } from 'zod'
import { endpoint } from './endpoint'
import { sent } from './sent'

/** "YYYYMMDD" as a number; -1 for none, which some write as 0. */
const Day = z
  .int()
  .refine(
    day => day === -1 || day === 0 || /^\d{4}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])$/.test(String(day)),
    '日期不正确',
  )
  .transform(day => day || -1)
/** "默认" where the owner chose none. */
const Class = (label: string) =>
  z
    .string()
    .trim()
    .max(16, `${label}不能超过16个字符`)
    .transform(text => text || '默认')

/** What its owner says of an item. */
const item = {
  itemname: z.string().trim().min(1, '请输入物品名称').max(50, '物品名称不能超过50个字符'),
  itembigclass: Class('物品分类'),
  itemclass: Class('分类标签'),
  stock_amount: z.int().min(0).max(9999, '库存数量过大'),
  /** Fen for one piece; -1, or 0, when not given. */
  price: z.int().min(-1).max(999_999_900, '价格过大'),
  /** Grams; -1 when not given. */
  gram_weight: z.int().min(-1).max(9_999_999, '重量过大'),
  production_date: Day,
  /** 30010101 = never. */
  overdue_date: Day.transform(day => (day === -1 ? 30010101 : day)),
  /** Days before that day to remind; -1 = not at all. */
  expiration_preday: z.int().min(-1),
  remind_date: Day,
  /** How long it keeps. */
  qgperiod_unit: z.string().max(10).optional(),
  qgperiod_value: z.int().min(-1).optional(),
  item_pic_url: z.string().max(500).optional(),
  details_msg: z
    .object({
      spec: z.string().max(200).optional(),
      manuname: z.string().max(200).optional(),
      trademark: z.string().max(200).optional(),
      note: z.string().max(1000).optional(),
      /** What a food is made of: the host's. */
      eatmeatlist: z.array(z.string().max(50)).max(50).optional(),
    })
    .optional(),
  remark: z.string().max(1000).optional(),
}
const Item = z.object(item)
export type StockFields = z.output<typeof Item>

/** One kind of supply that a household keeps. */
export interface StockItem extends StockFields {
  item_id: string
  using_amount: number
  used_amount: number
  is_using: boolean
  /** 1 = deleted since the version asked from. */
  del_tag: 0 | 1
  item_version: string
  /** Milliseconds since 1970. */
  create_time: number
  updated_at: number
}

/** Counters travel as text and as numbers; "-1" or nothing means from the start. */
const Counter = z
  .union([z.int(), z.string().regex(/^(-1|\d{1,15})?$/)], '应为编号')
  .transform(value => Number(value || -1))
const first = Counter.default(-1)
const Id = Counter.refine(id => id > 0, '物品编号不正确')
const Ids = z.array(Id).min(1, '请选择物品').max(10_000)
/** The month of a day, however it is written: "YYYYMM". */
const Month = z
  .string()
  .regex(/^\d{4}-?\d\d/, '日期不正确')
  .transform(text => text.replaceAll('-', '').slice(0, 6))
const DayText = z.string().regex(/^\d{8}$/, '日期不正确')

/** The owner's classes, each with the tags used in it: what a guess may choose from. */
export const ClassTags = z.record(z.string().max(100), z.array(z.string().max(100)).max(1000)).default({})
export type ClassTags = z.output<typeof ClassTags>

const use = {
  remind_date: Day.default(-1),
  use_count: z.int().min(1).max(9999).default(1),
  /** Sent again under the same one, because an answer got lost, the pieces are opened once. */
  entry_id: z.string().max(100).optional(),
}

/** Pieces of an item that were opened together. */
export interface StockUse extends Pick<StockItem, 'item_id' | 'itemname' | 'itembigclass' | 'itemclass' | 'price'> {
  using_id: string
  use_count: number
  remind_date: number
  /** Milliseconds since 1970. */
  start_time: number
}
/** Pieces that are used up, with what they cost in fen. */
export interface StockUsedUp extends Omit<StockUse, 'using_id'> {
  using_over_id: string
  cost_sum: number
  over_time: number
}
type Sums = [name: string, { cost_sum: number; used_amount: number }][]

interface Costs {
  /** Fen by name, by class, and by name within each class. */
  itemname_costsum: Record<string, number>
  itemclass_costsum: Record<string, number>
  itemclass_itemname_costsum: Record<string, Record<string, number>>
}
interface Written {
  item_data: StockItem
  item_version: string
}
interface Product {
  itemname: string
  /** Empty where none of the owner's fits. */
  itembigclass: string
  itemclass: string
  item_pic_url: string
}

/** A family sees and keeps its owner's cupboard. */
const family = { family: true }

export const stock = {
  /** Everything, or what changed since a version, with the newest items first. */
  '/item_inv_pro/get_all_item_inv': endpoint({ item_version: first, last_item_id: first }, family).replies<{
    item_datas: StockItem[]
    /** Only on the first page: what changes while the others are read belongs to the next pull. */
    item_version?: string
    /** Where the next page begins; "-1" after the last. */
    last_item_id: string
  }>(),
  '/item_inv_pro/insert_item_inv': endpoint({ item_json: Item, ...sent }, family).writes<Written>(),
  /**
   * Changes the fields given. With `item_before`, the whole item as the sender took it, fields that are as before are left
   * to whoever changed them meanwhile; and one that both changed is refused with the item as it is.
   */
  '/item_inv_pro/update_item': endpoint(
    { item_json: Item.partial().extend({ item_id: Id }), item_before: Item.partial().optional() },
    family,
  ).writes<Written>(),
  /** Only what is neither in the cupboard nor in use goes. */
  '/item_inv_pro/del_item_inv': endpoint({ del_item_ids: Ids }, family).writes<{
    del_success: string[]
    not_exists: string[]
    stock_not_empty: string[]
    using_amount_not_empty: string[]
    item_version: string
  }>(),

  /** Opens pieces, by the item's id; `use_up` 1 uses them up at once. */
  '/item_inv_pro/start_use_items': endpoint(
    { use_item_ids: z.record(z.string(), z.object({ ...use, use_up: z.literal([0, 1]).default(0) })) },
    family,
  ).writes<{ item_datas: StockItem[]; no_enough_stock: string[]; not_exists: string[] }>(),
  '/item_inv_pro/use_items': endpoint(
    { use_items: z.array(z.object({ item_id: Id, ...use })).min(1, '请选择要使用的物品') },
    family,
  ).writes<{}>(),
  '/item_inv_pro/get_start_using_items': endpoint({ last_using_id: first }, family).replies<{
    result_data_list: StockUse[]
    last_using_id: string
  }>(),
  '/item_inv_pro/get_usings_of_itemid': endpoint({ item_id: Id, last_using_id: first }, family).replies<{
    result_data_list: StockUse[]
    last_using_id: string
  }>(),
  '/item_inv_pro/use_over': endpoint({ using_id_list: Ids }, family).writes<{}>(),
  '/item_inv_pro/get_using_over_items': endpoint({ last_using_over_id: first }, family).replies<{
    item_datas: StockUsedUp[]
    last_using_over_id: string
  }>(),

  '/item_inv_pro/monthly_using_over_items': endpoint({ date: Month, last_using_over_id: first }, family).replies<{
    item_datas: StockUsedUp[]
    last_using_over_id: string
  }>(),
  '/item_inv_pro/monthly_using_over_stat': endpoint({ date: Month }, family).replies<{
    stat_dict: Record<'itembigclass' | 'itemclass' | 'itemname', Sums>
  }>(),
  /** What was used up in the month of a day, or on the day itself. */
  '/item_inv_pro/get_monthly_cost_msg': endpoint({ date: DayText }, family).replies<Costs>(),
  '/item_inv_pro/get_daily_cost_msg': endpoint({ date: DayText }, family).replies<Costs>(),

  '/item_inv_pro/upload_file': endpoint({}, { file: 'images', family: true }).replies<{ cdn_url_list: string[] }>(),
  '/item_inv_pro/scan_bar_code': endpoint(
    { barcode: z.string().trim().min(1, '条形码不能为空').max(100), need_autoclass: z.literal([0, 1]).default(1) },
    family,
  ).replies<Product & { details_msg: NonNullable<StockFields['details_msg']> }>(),
  '/item_inv_pro/agent_autoclass_v2': endpoint(
    { itemname: z.string().trim().min(1, '物品名称不能为空').max(200), class_tags: ClassTags },
    family,
  ).replies<{ itembigclass: string; itemclass: string }>(),
  /** Reads a picture that lies on this host. */
  '/voveruzore_cat/parse_pic2item': endpoint(
    { pic_url: z.string().trim().min(1, '图片地址无效').max(500), class_tags: ClassTags },
    family,
  ).replies<{ item_json: Product & { stock_amount?: number } }>(),
}
