import { endpoint } from './endpoint'

/** Where a list's file lies below the CDN base. */
const list = () => endpoint({}, { family: true }).replies<{ url: string }>()

/** What the app offers to choose from: breeds, food, medicines and the like. */
export const lists = {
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
}
