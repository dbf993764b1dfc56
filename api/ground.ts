import { z } from 'zod'
import { endpoint } from './endpoint'

const characters = new Intl.Segmenter('zh', { granularity: 'grapheme' })

/** Counted as a person counts: an emoji is one character. */
function isNickname(text: string) {
  if (text.length > 200) return false
  const { length } = [...characters.segment(text)]
  return length >= 2 && length <= 12
}

/** Where a list's file lies below the CDN base. */
const list = () => endpoint({}, { family: true }).replies<{ url: string }>()

/** What every part of the app needs before anything else. */
export const ground = {
  '/basic_main/app/version': endpoint({}, { method: 'GET', open: true }).replies<{
    app_version: number
    must_update: 0 | 1
  }>(),
  /** Answers the bare text "OK". */
  '/basic_main/login/callback': endpoint({}, { family: true }).replies<string>(),

  '/basic_main/list_msg/get_pet_basic_list': list(),
  '/basic_main/list_msg/get_breed_bigclass': list(),
  '/basic_main/list_msg/get_allergy_bigclass': list(),
  '/basic_main/list_msg/get_eat_bigclass': list(),
  '/basic_main/list_msg/get_playplay_list': list(),
  '/basic_main/list_msg/get_medicalhistory_bigclass': list(),
  '/basic_main/list_msg/get_drink_bigclass': list(),
  '/basic_main/list_msg/get_medication_list': list(),
  '/basic_main/list_msg/get_healthproducts_bigclass': list(),
  '/basic_main/list_msg/get_vaccinum_datas': list(),
  '/basic_main/list_msg/get_health_other_basic_list': list(),
  '/basic_main/list_msg/get_treatment_list': list(),
  '/basic_main/list_msg/get_list_msg_config_ver': endpoint({}, { family: true }).replies<{ version: string }>(),
  /** Every list at once, as its file holds it. */
  '/basic_main/list_msg/cdn/get_all_config': endpoint({}, { method: 'GET', open: true }).replies<
    Record<
      | 'eat_msg'
      | 'drink_msg'
      | 'healthproducts_msg'
      | 'medication_msg'
      | 'playplay_msg'
      | 'health_other_msg'
      | 'vaccinum_msg'
      | 'treatment_msg',
      object
    >
  >(),

  '/account_sys/get_basic_msg_of_user': endpoint({}).replies<Profile>(),
  /** Only the fields that change. */
  '/account_sys/reg_basic_msg_of_user': endpoint({
    nickname: z.string().refine(isNickname, '昵称长度需为2-12个字符').optional(),
    gender: z.literal([0, 1, 2]).optional(),
  }).replies<object>(),
  '/account_sys/update_token_of_qy_pet': endpoint({ token: z.string() }).replies<Refreshed>(),
  '/account_sys/store_unicloud_msg': endpoint({
    unicloud_user_id: z.string().optional(),
    push_clientid: z.string().min(1).max(200),
  }).replies<object>(),

  '/daily_data/upload_file': endpoint({}, { file: 'images', family: true }).replies<{ cdn_url_list: string[] }>(),
}

export interface Profile {
  nickname: string
  /** 1 male, 2 female, anything else unknown. */
  gender: number
  phonenumber: string
  /** What other users may know the account by. */
  unique_random_id: string
  /** Below the CDN base; empty without a picture. */
  avatar: string
}

export interface Refreshed {
  token: string
  has_pwd: 0 | 1
  /** A pending deletion of the account was just cancelled. */
  clear_del_acc_record?: 1
}
