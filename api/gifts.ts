import { z } from 'zod'
import { receiver } from './addresses'
import { endpoint } from './endpoint'
import { sent } from './sent'

/** 0 nobody's yet, 1 redeemed, 2 sent, 3 arrived. */
export type GiftStatus = 0 | 1 | 2 | 3

export interface RedeemOrder {
  status: GiftStatus
  /** How many of what. */
  gift_msg: Record<string, number>
  receiver_name: string
  receiver_phone: string
  /** In one line. */
  address_msg: string
}

/** A step on a parcel's way. */
export interface ExpressTraceNode {
  /** Unix time: seconds, from some couriers milliseconds. */
  time: number | string
  desc: string
  /** "accept", "transport", "delivering" or "sign". */
  logisticsStatus?: string
  status?: string
  areaName?: string
  courier?: string
  courierPhone?: string
}

/** Empty before the parcel is sent. */
export interface ExpressTrace {
  express_number?: string
  express_company_name?: string
  express_company_logo?: string
  status?: string
  /** Or the JSON of such a list. */
  trace_details?: readonly ExpressTraceNode[] | string
}

/** 16 letters and digits. Neither case nor hyphens matter. */
const redeem_code = z
  .string()
  .max(40)
  .refine(code => code.replace(/[^a-z\d]/gi, '').length === 16, '请输入完整的16位兑换码')
const to = { ...receiver, address_msg: z.string().min(1, '请选择收货地址').max(250) }

export const gifts = {
  '/market_process/redeem_sys/use_redeem_code': endpoint({ ...sent, redeem_code, ...to }).writes<{}>(),
  /** The newest first. */
  '/market_process/redeem_sys/get_use_user_redeem_code': endpoint({
    /** -1 for all. */
    status: z.int().min(-1).max(3),
    /** Where the page before ended: -1 and "" for the first one. */
    last_created_at: z.number(),
    last_redeem_code: z.string().max(40),
  }).replies<{
    has_next: 0 | 1
    last_created_at: number
    last_redeem_code: string
    /** By their code, in the order in which they are shown. */
    redeem_code_datas: Record<string, RedeemOrder>
  }>(),
  '/market_process/redeem_sys/get_redeem_express': endpoint({ redeem_code }).replies<{
    express_datas: ExpressTrace
  }>(),
  /** Sends it elsewhere, while it hasn't been sent. */
  '/market_process/redeem_sys/user_update_redeem_code': endpoint({ redeem_code, ...to }).writes<{}>(),
  /** The same for something that was bought. */
  '/market_process/order_process/get_order_item_express': endpoint({ order_item_id: z.string().max(40) }).replies<{
    express_datas: ExpressTrace
  }>(),
}
