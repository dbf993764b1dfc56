import { z } from 'zod'
import { endpoint } from './endpoint'
import { sent } from './sent'

/** A place where parcels go. */
export interface AddressRecord {
  address_id: number
  receiver_name: string
  receiver_phone: string
  province_name: string
  city_name: string
  district_name: string
  street_name: string
  detail_address: string
  postal_code: string
  /** Where parcels go if nothing else is said. */
  is_default: 0 | 1
  /** Such as "家" or "公司". */
  tag: string
  door_delivery: boolean
  no_call: boolean
  /** ISO 8601 */
  created_at: string
}

const text = (most: number, missing: string) =>
  z
    .string()
    .max(most, `最多${most}个字`)
    .refine(value => value.trim() !== '', missing)

/** Who gets a parcel. */
export const receiver = {
  receiver_name: text(20, '请输入收货人姓名'),
  receiver_phone: z.string().regex(/^1[3-9]\d{9}$/, '请输入正确的手机号码'),
}

const address_id = z.int().positive()

const fields = {
  ...receiver,
  province_name: text(30, '请选择省份'),
  city_name: text(30, '请选择城市'),
  district_name: text(30, '请选择区县'),
  street_name: z.string().max(50),
  detail_address: text(120, '请输入详细地址'),
  postal_code: z.string().max(6),
}

export const addresses = {
  '/market_process/address_process/get_user_all_address': endpoint({}).replies<{ address_list: AddressRecord[] }>(),
  '/market_process/address_process/set_default_address': endpoint({ address_id }).writes<{}>(),
  /** One that is gone already is no failure. */
  '/market_process/address_process/del_address': endpoint({ address_id }).writes<{}>(),
  /** Adds one, or with an `address_id` changes it. */
  '/market_process/address_process/update_new_address': endpoint({
    ...sent,
    ...fields,
    address_id: address_id.optional(),
    /** For what the sender took it. What is still the same isn't changed. */
    before: z.object(fields).optional(),
    /** 1 takes it from the others. Missing, it stays as it is. */
    is_default: z.union([z.literal(0), z.literal(1)]).optional(),
  }).writes<{}>(),
}
