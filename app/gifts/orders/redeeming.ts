import type { AddressRecord } from '../../../api/addresses'
import { write } from '../../core/writing/keeper'
import { events } from '../../platform/events'
import { formatAddressText } from '../addresses/address'

declare module '../../platform/events' {
  interface AppEvents {
    /** A gift goes elsewhere now. */
    'redeem-order-updated': undefined
  }
}

/** In the fields of an order. */
export const receiverOf = (address: AddressRecord) => ({
  receiver_name: address.receiver_name,
  receiver_phone: address.receiver_phone,
  address_msg: formatAddressText(address),
})

/** `entry_id` is the draft's in which the code was typed. */
export const redeemCode = (redeem_code: string, address: AddressRecord, entry_id: string) =>
  write('/market_process/redeem_sys/use_redeem_code', { redeem_code, ...receiverOf(address), entry_id })

/** Answers where it goes now. */
export async function sendElsewhere(redeem_code: string, address: AddressRecord) {
  const receiver = receiverOf(address)
  await write('/market_process/redeem_sys/user_update_redeem_code', { redeem_code, ...receiver })
  events.emit('redeem-order-updated')
  return receiver
}
