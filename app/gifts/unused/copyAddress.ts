import type { AddressRecord } from '../../../api/addresses'
import { copyText } from '../../platform/system'

/** For another app: who and where, in two lines. Answers whether the clipboard took it. */
export const copyAddressToClipboard = ({ receiver_name, receiver_phone, ...address }: AddressRecord) =>
  copyText(
    `${receiver_name} ${receiver_phone}\n${address.province_name}${address.city_name}${address.district_name}${address.street_name}${address.detail_address}`,
  ).then(
    () => true,
    () => false,
  )
