import { z } from 'zod'
import { endpoint } from './endpoint'

const filter = z.string().max(50).default('')

/** A product that costs less for a while. */
export interface Offer {
  push_id: string
  item_name: string
  item_discount_msg: string
  item_introduction: string
  /** Seconds since 1970; 0 when it has no beginning or no end. */
  profit_startts: number
  profit_endts: number
  item_url: string
  item_pic: string
  brand: string
  item_class: string
  /** The shop. */
  item_source: string
  item_discount_info: string
  pick_count: number
}

export const offers = {
  '/push_msg/get_push_data_for_users': endpoint({
    item_class: filter,
    brand: filter,
    query: filter,
    /** Empty for the first page. */
    last_next_token: z.string().max(50).default(''),
  }).replies<{ datalist: Offer[]; next_token: string }>(),
  '/push_msg/user_click': endpoint({ push_id: z.string().max(40) }, { notes: 'again' }).replies<object>(),
}
