import type { Path } from '../../api'
import type { RecordKind } from '../../api/diary'

export type { BasicKind, RecordKind } from '../../api/diary'

interface Kind {
  title: string
  picture: string
  /** Address of the form that adds one. */
  form: string
  /** Reads the records of this kind alone, page after page. */
  read: Path
  /** Adds a record for one pet, or the same for several at once. Some kinds only know one of the two. */
  add?: Path
  addForPets?: Path
  edit: Path
  remove: Path
}

/** What a pet eats, drinks and takes goes one way; the request names its kind. */
const taken = {
  read: '/daily_data/get_date_single_eat_and_drink',
  add: '/daily_data/single_eat_and_drink',
  addForPets: '/daily_data/batch_single_eat_and_drink',
  edit: '/daily_data/edit_eat_and_drink',
  remove: '/daily_data/del_single_eat_and_drink',
} as const

/** All that the app has to know about a kind of record, beside what such a record says. */
export const kinds = {
  eat: {
    title: '饮食',
    picture: '/static/appimages/index/cat_eat.png',
    form: '/package_daily_data_forms/eat/eat',
    ...taken,
  },
  drink: {
    title: '饮水',
    picture: '/static/appimages/index/cat_drink.png',
    form: '/package_daily_data_forms/drink/drink',
    ...taken,
  },
  health: {
    title: '保健品',
    picture: '/static/appimages/index/cat_supplement.png',
    form: '/package_daily_data_forms/supplement/supplement',
    ...taken,
  },
  medication: {
    title: '用药',
    picture: '/static/appimages/index/cat_medication.png',
    form: '/package_daily_data_forms/use-medication/use-medication',
    ...taken,
  },
  treatment: {
    title: '就医',
    picture: '/static/appimages/index/cat_treatment.png',
    form: '/package_daily_data_forms/to-hospital/to-hospital',
    read: '/daily_data/get_date_goto_hospital',
    add: '/daily_data/goto_hosipital',
    edit: '/daily_data/edit_goto_hosipital',
    remove: '/daily_data/del_goto_hosipital',
  },
  playplay: {
    title: '玩乐',
    picture: '/static/appimages/index/cat_playplay.png',
    form: '/package_daily_data_forms/playplay/playplay',
    read: '/daily_data/get_date_playplay',
    add: '/daily_data/playplay',
    addForPets: '/daily_data/batch_playplay',
    edit: '/daily_data/edit_playplay',
    remove: '/daily_data/del_playplay',
  },
  pupuniao: {
    title: '尿便',
    picture: '/static/appimages/index/cat_pupu.png',
    form: '/package_daily_data_forms/pee-poo/pee-poo',
    read: '/daily_data/get_pupuniao_daily',
    add: '/daily_data/pupuniao_input',
    addForPets: '/daily_data/batch_pupuniao_input',
    edit: '/daily_data/edit_pupuniao',
    remove: '/daily_data/del_pupuniao_input',
  },
  cleaningcare: {
    title: '洗护',
    picture: '/static/appimages/index/cat_bath.png',
    form: '/package_daily_data_forms/cleaning-care/cleaning-care',
    read: '/daily_data/get_cleaning_care',
    add: '/daily_data/cleaning_care_input',
    addForPets: '/daily_data/batch_cleaning_care_input',
    edit: '/daily_data/edit_cleaning_care',
    remove: '/daily_data/del_cleaning_care',
  },
  cleaningdisinf: {
    title: '清洁消毒',
    picture: '/static/appimages/index/cat_disinfect.png',
    form: '/package_daily_data_forms/cleaning-disinf/cleaning-disinf',
    read: '/daily_data/get_cleaning_disinf',
    add: '/daily_data/cleaning_disinf_input',
    addForPets: '/daily_data/batch_cleaning_disinf_input',
    edit: '/daily_data/edit_cleaning_disinf',
    remove: '/daily_data/del_cleaning_disinf',
  },
  insectrepellent: {
    title: '驱虫',
    picture: '/static/appimages/index/cat_insectrepellent.png',
    form: '/package_daily_data_forms/quchong/quchong',
    read: '/daily_data/get_date_quchong',
    addForPets: '/daily_data/quchong',
    edit: '/daily_data/edit_quchong',
    remove: '/daily_data/del_quchong',
  },
  vaccinum: {
    title: '疫苗',
    picture: '/static/appimages/index/cat_vaccinum.png',
    form: '/package_daily_data_forms/vaccinum/vaccinum',
    read: '/daily_data/get_date_vaccinum',
    addForPets: '/daily_data/vaccinum',
    edit: '/daily_data/edit_vaccinum',
    remove: '/daily_data/del_vaccinum',
  },
  weight: {
    title: '体重',
    picture: '/static/appimages/index/cat_weight.png',
    form: '/package_daily_data_forms/weight/weight',
    read: '/daily_data/get_weight_record',
    add: '/account_sys/update_pet_weight',
    edit: '/account_sys/update_pet_weight_record',
    remove: '/daily_data/del_pet_weight_record',
  },
} as const satisfies Record<RecordKind, Kind>

/** In the order in which they are shown. */
export const RECORD_TYPE_LIST = Object.keys(kinds) as readonly RecordKind[]

export const isKind = (type: string): type is RecordKind => Object.hasOwn(kinds, type)

// For names from elsewhere too: a reminder's, or one that a newer host knows.
export const getTypeTitle = (type: string) => (isKind(type) ? kinds[type].title : type)
/** The ground of a section's head or of a tag, as the theme has it. */
export const getTypeBgColor = (type: string) => `var(--k-${isKind(type) ? type : 'other'})`
/** Weight's ground is too dark for the usual ink. */
export const getTypeTextColor = (type: string) => (type === 'weight' ? 'var(--k-ink-dark)' : 'var(--k-ink)')
