import { z } from 'zod'
import { Day, Seconds, Whole } from './diary'
import { endpoint } from './endpoint'
import { sent } from './sent'

/** One line of the account book. */
export interface LedgerRecord {
  id: number
  /** "YYYY-MM-DD HH:MM:SS" in Shanghai, wherever the phone and the host are: the same moment as `record_ts`. */
  record_time: string
  /** Unix seconds. */
  record_ts: number
  /** Fen. */
  amount: number
  /** 1 = income, 2 = expense. */
  type: 1 | 2
  /** Of the owner's categories, one that they deleted since, or "". */
  category: string
  remark: string
}

/** Each category and whose it is: "1" = everyone's, "2" = the owner's own. */
export type ClassMap = Record<string, '1' | '2'>

interface Classes {
  user_define_class: ClassMap
  /** In the owner's order. */
  rank_class_list: string[]
}

export interface LedgerStat {
  /** Fen of the whole range. */
  category_expense_amount: { all: number }
  category_income_amount: { all: number }
  /** One for each category and period, the largest expense first. */
  result_data: {
    category: string
    expense_amount: number
    income_amount: number
    year?: number
    /** YYYYMM */
    year_month?: number
    /** YYYYMMDD, a Monday. */
    week_start_date?: number
  }[]
}

const fields = {
  amount: z.int().min(1, '请输入正确金额').max(999_999_999, '金额过大'),
  type: z.literal([1, 2], '请选择支出或收入'),
  category: z.string().trim().max(50).default(''),
  remark: z.string().trim().max(1000).default(''),
  record_ts: Seconds,
}
/** As an entry stands, also where it wouldn't be taken like that today: it is only compared. */
const standing = z.object({ ...fields, amount: z.int(), category: z.string(), remark: z.string() })
/** An entry is named by both, so that nobody deletes one that was moved meanwhile. */
const named = { id: Whole, record_time: z.string().max(30) }

/** All of them when empty. "未分类" stands for entries without one. */
const Categories = z.array(z.string().max(50)).max(200).optional()
const Month = Whole.refine(month => /^\d{4}(0[1-9]|1[0-2])$/.test(String(month)), '月份应为 YYYYMM')
const Year = Whole.refine(year => year > 1900 && year < 2200, '年份应为四位数')

export const ledger = {
  '/ledger_sys/insert_new_record': endpoint(
    {
      /** Each may have an `entry_id` of its own. */
      insert_record_list: z.array(z.object({ ...fields, ...sent })).max(100),
      ...sent,
    },
    { family: true },
  ).writes<{ insert_record_list: LedgerRecord[] }>(),

  /** With `record_before`, the entry as the sender took it, what they left as it was is left to whoever changed it meanwhile. */
  '/ledger_sys/edit_record': endpoint(
    { ...named, ...fields, record_before: standing.optional() },
    { family: true },
  ).writes<{ insert_record_list: LedgerRecord[] }>(),

  '/ledger_sys/del_record': endpoint({ del_datalist: z.array(z.object(named)).max(100) }, { family: true }).writes<{
    /** Some hosts say here from where the list goes on. */
    last_id?: number
    last_record_time?: string
    has_next?: boolean
  }>(),

  /** The newest first. A page begins after a position in time, whatever was added or deleted before it meanwhile. */
  '/ledger_sys/search_record': endpoint(
    {
      search_params: z.object({
        type: fields.type.optional(),
        categories: Categories,
        start_date: Day.optional(),
        end_date: Day.optional(),
        /** Only these. */
        ids: z.array(Whole).max(500).optional(),
      }),
      last_record_time: z.string().max(30).default(''),
      last_id: Whole.default(-1),
    },
    { family: true },
  ).replies<{ result_data: LedgerRecord[]; has_next: boolean; last_id: number; last_record_time: string }>(),

  '/ledger_sys/search_week_stat': endpoint(
    { search_params: z.object({ start_yyyymmdd: Day, end_yyyymmdd: Day, categories: Categories }) },
    { family: true },
  ).replies<LedgerStat>(),
  '/ledger_sys/search_month_stat': endpoint(
    { search_params: z.object({ start_year_month: Month, end_year_month: Month, categories: Categories }) },
    { family: true },
  ).replies<LedgerStat>(),
  '/ledger_sys/search_year_stat': endpoint(
    { search_params: z.object({ start_year: Year, end_year: Year, categories: Categories }) },
    { family: true },
  ).replies<LedgerStat>(),

  '/ledger_sys/get_user_class': endpoint({}, { family: true }).replies<Classes>(),
  '/ledger_sys/edit_class': endpoint(
    {
      classname: z.string().trim().min(1, '请输入类别名称').max(4, '类别名称最多4个字'),
      /** "1" adds it, "2" deletes it. */
      control: z.literal(['1', '2']),
    },
    { family: true },
  ).writes<object>(),
  '/ledger_sys/edit_rank': endpoint(
    { rank_class_list: z.array(z.string().max(50)).max(200) },
    { family: true },
  ).writes<Classes>(),
}
