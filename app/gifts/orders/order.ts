import type { GiftStatus, RedeemOrder } from '../../../api/gifts'
import { pageUrl } from '../../platform/pages'

export interface Order extends RedeemOrder {
  /** The code that was redeemed. */
  orderId: string
}

export const statusTexts: Record<GiftStatus, string> = { 0: '初始状态', 1: '已兑换', 2: '已发货', 3: '已完成' }

/** Each gift of a parcel has its own wrapping, until the parcel is there. */
export const wrapping = (index: number, status?: number) =>
  `/static/images/redeem/present${status === 3 ? '.open' : (index % 3) + 1}.png`

/** The page about an order. It is told what the list knows of it. */
export function orderUrl({ orderId, gift_msg, status, ...receiver }: Order) {
  const query = { redeem_code: orderId, ...receiver, gift_msg: JSON.stringify(gift_msg), status: status || '' }
  return pageUrl('/pages/redeem-gifts/redeem-order-detail', query)
}
