import type { AddressRecord } from '../../../api/addresses'

/** What the user says of an address. */
export type AddressForm = Omit<AddressRecord, 'address_id' | 'tag' | 'door_delivery' | 'no_call' | 'created_at'>

/** One line without the street. Orders are stored with it and compared by it, so it stays as it is. */
export const formatAddressText = (address?: Partial<AddressForm>) =>
  [address?.province_name, address?.city_name, address?.district_name, address?.detail_address]
    .filter(Boolean)
    .join(' ')

/** What is still missing or wrong. */
export function validateAddressData(address: Partial<AddressForm>) {
  const { receiver_phone = '' } = address
  const phone = receiver_phone.trim() ? '请输入正确的手机号码' : '请输入手机号码'
  return [
    !address.receiver_name?.trim() && '请输入收货人姓名',
    !/^1[3-9]\d{9}$/.test(receiver_phone) && phone,
    !address.province_name && '请选择省份',
    !address.city_name && '请选择城市',
    !address.district_name && '请选择区县',
    !address.detail_address?.trim() && '请输入详细地址',
  ].filter(Boolean) as string[]
}
