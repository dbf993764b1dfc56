import { endpoint } from './endpoint'

/** Names, and what each is good for. */
type Effects = Record<string, string>

/** What the app offers to choose from: each list's name, and what its file holds. */
export interface OptionLists {
  pet_basic_list: { gender_list: string[]; sterilization_list: string[] }
  /** By the first letter of the Chinese name's pinyin. */
  breed_bigclass: { pinyin_catbreeds: Record<string, [chinese: string, english: string][]> }
  /** By where a cat meets them. */
  allergy_bigclass: { cat_allergens: Record<string, string[]> }
  medicalhistory_bigclass: { diseases_names: string[] }
  eat_bigclass: {
    /** Sorts of food, such as 罐头. */
    data_list: string[]
    /** Flavours. */
    meat_list: string[]
    amount_list: string[]
    foodTypes: string[]
  }
  drink_bigclass: { data_list: string[]; amount_list: string[] }
  /** The first three go side by side, one place for each product. */
  healthproducts_bigclass: {
    healthproducts_types: string[]
    healthproducts_names: string[]
    healthproducts_eff: string[]
    type_healthproducts_eff: Record<string, Effects>
    /** The types once each. */
    data_list: string[]
    use_amount_list: string[]
    amount_list: string[]
  }
  medication_list: {
    medications_types: string[]
    medications_names: string[]
    medications_eff: string[]
    type_medications_eff: Record<string, Effects>
    use_amount_list: string[]
    amount_list: string[]
  }
  playplay_list: {
    playplay_types: string[]
    playplay_names: string[]
    playplay_eff: string[]
    cat_play_activities: Record<string, Effects>
  }
  health_other_basic_list: {
    urinevolume_list: string[]
    pupu_list: string[]
    stateofmind_list: string[]
    quchong_list: string[]
  }
  vaccinum_datas: { main_vaccinum_namelist: string[]; else_vaccinum_namelist: string[]; vaccinum_list: string[] }
  /** For each type of check, the values it looks at with their usual range. */
  treatment_list: { all_check_types: string[]; details_indicators: Effects[] }
}
export type ListName = keyof OptionLists

/** The lists of the diary's forms, under the names that they bear when they come all at once. */
export interface AllLists {
  eat_msg: OptionLists['eat_bigclass']
  drink_msg: OptionLists['drink_bigclass']
  healthproducts_msg: OptionLists['healthproducts_bigclass']
  medication_msg: OptionLists['medication_list']
  playplay_msg: OptionLists['playplay_list']
  health_other_msg: OptionLists['health_other_basic_list']
  vaccinum_msg: OptionLists['vaccinum_datas']
  treatment_msg: OptionLists['treatment_list']
}

/** Where a list's file lies below the CDN base. */
const place = () => endpoint({}, { family: true }).replies<{ url: string }>()

const places = {
  '/basic_main/list_msg/get_pet_basic_list': place(),
  '/basic_main/list_msg/get_breed_bigclass': place(),
  '/basic_main/list_msg/get_allergy_bigclass': place(),
  '/basic_main/list_msg/get_eat_bigclass': place(),
  '/basic_main/list_msg/get_playplay_list': place(),
  '/basic_main/list_msg/get_medicalhistory_bigclass': place(),
  '/basic_main/list_msg/get_drink_bigclass': place(),
  '/basic_main/list_msg/get_medication_list': place(),
  '/basic_main/list_msg/get_healthproducts_bigclass': place(),
  '/basic_main/list_msg/get_vaccinum_datas': place(),
  '/basic_main/list_msg/get_health_other_basic_list': place(),
  '/basic_main/list_msg/get_treatment_list': place(),
} satisfies Record<`/basic_main/list_msg/get_${ListName}`, unknown>

export const lists = {
  ...places,
  '/basic_main/list_msg/get_list_msg_config_ver': endpoint({}, { family: true }).replies<{ version: string }>(),
  '/basic_main/list_msg/cdn/get_all_config': endpoint({}, { method: 'GET', open: true }).replies<AllLists>(),
}
