import type { AddressRecord } from '../../../api/addresses'
import { generateRequestId } from '../../core/requests/globalData'
import { write } from '../../core/writing/keeper'
import { sentAs } from '../../core/writing/sentAs'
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

/** Under which each code was sent: sent once more, because an answer got lost, it isn't a second attempt. */
const entries = new Map<string, string>()

export async function redeemCode(redeem_code: string, address: AddressRecord) {
  const name = redeem_code.toUpperCase()
  const entry = entries.get(name) ?? generateRequestId()
  entries.set(name, entry)
  await write('/market_process/redeem_sys/use_redeem_code', { redeem_code, ...receiverOf(address), ...sentAs(entry) })
  entries.delete(name)
}

/** Answers where it goes now. */
export async function sendElsewhere(redeem_code: string, address: AddressRecord) {
  const receiver = receiverOf(address)
  await write('/market_process/redeem_sys/user_update_redeem_code', { redeem_code, ...receiver })
  events.emit('redeem-order-updated')
  return receiver
}
