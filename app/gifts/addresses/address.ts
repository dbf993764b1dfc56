import type { AddressRecord } from '../../../api/addresses'

/** What the user says of an address. */
export type AddressForm = Omit<AddressRecord, 'address_id' | 'tag' | 'door_delivery' | 'no_call' | 'created_at'>

/** One line without the street. Orders are stored with it and compared by it, so it stays as it is. */
export const formatAddressText = (address?: Partial<AddressForm>) =>
  [address?.province_name, address?.city_name, address?.district_name, address?.detail_address]
    .filter(Boolean)
    .join(' ')

/** What is still missing or wrong, with the label of its field. */
export function addressFaults(address: Partial<AddressForm>) {
  const { receiver_phone = '' } = address
  const phone = receiver_phone.trim() ? '请输入正确的手机号码' : '请输入手机号码'
  const faults: [label: string, text: string | false][] = [
    ['收货人', !address.receiver_name?.trim() && '请输入收货人姓名'],
    ['手机号码', !/^1[3-9]\d{9}$/.test(receiver_phone) && phone],
    ['所在地区', !address.province_name && '请选择省份'],
    ['所在地区', !address.city_name && '请选择城市'],
    ['所在地区', !address.district_name && '请选择区县'],
    ['详细地址', !address.detail_address?.trim() && '请输入详细地址'],
  ]
  return faults.filter(([, text]) => text)
}
export const validateAddressData = (address: Partial<AddressForm>) => addressFaults(address).map(([, text]) => text)
