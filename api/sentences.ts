import { z } from 'zod'
import type { RecordKind, Visit } from './diary'
import { endpoint } from './endpoint'
import type { LedgerRecord } from './ledger'
import type { Pet } from './pets'
import { ClassTags, type StockItem } from './stock'

// What zor makes of somebody's words. Nothing is written by it: its reader looks it over first.

const user_input_text = z.string().trim().min(1, '请输入内容').max(2000)

export interface Understood {
  /** What zor says to it, also where it understood nothing. */
  resp_text?: string
  /** The questions of the day. */
  askcount?: number
}

/**
 * A record of the diary as it was read. What it says stands under the names that the endpoint has which adds such a
 * record. Kinds whose endpoint takes a day have `dateymd`, the others `record_ts`.
 */
export interface ParsedRecord extends Partial<Visit> {
  /** Hosts have several names for a kind; this one says `RecordKind`. */
  input_type?: RecordKind | (string & {})
  /** Names the kind where `input_type` doesn't. */
  edit_fc?: string
  petid: number | string
  /** Seconds. */
  record_ts?: number | string
  /** "YYYYMMDD" */
  dateymd?: number | string
  /** Of what a pet eats, drinks and takes. Some hosts say other kinds so, too. */
  msg_json?: unknown
  urinevolume?: string
  pupu?: string
  notes?: string
  playtype?: string
  playname?: string
  /** What was given against parasites, "内驱" and "外驱", or which vaccines. */
  irtype_list?: string[]
  /** Remark by what was done. Several things of one day may stand in one record. */
  cleaning_care_type_list?: Record<string, string>
  cleaning_disinf_type_list?: Record<string, string>
  /** Kilograms. */
  weight?: number | string
}

/** Something that could be looked up in the diary of one pet. */
export interface SearchRequest {
  petid: number | string
  /** "YYYYMMDD", both included. */
  start_date: string
  end_date: string
  /** Under each kind that is asked for where its records begin, as when days are read; without any kind, all. */
  search_params: Partial<Record<RecordKind, object>>
}

type Known = 'itemname' | 'itembigclass' | 'itemclass' | 'gram_weight' | 'production_date' | 'overdue_date'
/** A supply as it was read: -1 for whatever nobody said. */
export interface ReadItem extends Pick<StockItem, Known | 'remind_date' | 'stock_amount'> {
  /** Fen for one piece. */
  price: number
}

/** Which entries are meant. Days are "YYYYMMDD" as numbers, both included. */
export interface LedgerSearch {
  type?: LedgerRecord['type']
  categories?: string[]
  start_date?: number
  end_date?: number
}
interface LedgerSum<Params> {
  search_params: Params & { categories?: string[] }
  /** Finds the entries behind it. */
  search_record_params?: LedgerSearch
}

/** What was made of a sentence about money: one of these. */
export interface LedgerReading {
  /** These are in the book already. */
  insert_new_record?: { insert_record_list: LedgerRecord[] }
  search_record?: { search_params?: LedgerSearch }
  search_record_params?: LedgerSearch
  search_year_stat?: LedgerSum<{ start_year: number; end_year: number }>
  search_month_stat?: LedgerSum<{ start_year_month: number; end_year_month: number }>
  search_week_stat?: LedgerSum<{ start_yyyymmdd: number; end_yyyymmdd: number }>
  none?: { response?: string }
}

export const sentences = {
  '/voveruzore_cat/parse_text2input': endpoint({ user_input_text }, { family: true, notes: 'once' }).replies<
    /** `alarm` can't wait; `resp_text` begins with it. */
    Understood & { edit_msg_list?: ParsedRecord[]; alarm?: string }
  >(),
  /** A pet that is described. Without `regist_msg`, none was. */
  '/voveruzore_cat/parse_text2regist': endpoint({ user_input_text }, { notes: 'once' }).replies<
    Understood & { regist_msg?: Partial<Omit<Pet, 'avatar_url'>> }
  >(),
  '/voveruzore_cat/parse_text2search': endpoint({ user_input_text }, { family: true, notes: 'once' }).replies<
    Understood & { req_params?: SearchRequest[] }
  >(),
  /** A text, or with `image_url` a picture that lies on this host. */
  '/voveruzore_cat/parse_text2storagema': endpoint(
    { user_input_text: z.string().trim().max(2000), image_url: z.string().max(500).optional(), class_tags: ClassTags },
    { family: true, notes: 'once' },
  ).replies<
    Understood & {
      process_result: {
        /** What is to be put into the cupboard. */
        insert?: ReadItem[]
        /** Ids of what lies there, where it was asked for. */
        search?: string[]
        /** Neither was meant. */
        none?: { response: string }
      }
    }
  >(),
  /** A text, or with `image_url` a picture that lies on this host. */
  '/voveruzore_cat/parse_text2ledger': endpoint(
    {
      user_input_text: z.string().trim().max(2000),
      image_url: z.string().max(500).optional(),
      /** The categories as the phone knows them. */
      class_names: z.record(z.string().max(50), z.string().max(10)).optional(),
      /** The same for a question that is sent again: its entries aren't written twice. */
      entry_id: z.string().min(1).max(60).optional(),
    },
    { family: true, notes: 'once' },
  ).replies<Understood & { process_result?: LedgerReading }>(),
}
