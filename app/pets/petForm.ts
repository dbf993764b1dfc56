import type { BodyOf } from '../../api'
import type { Pet } from '../../api/pets'
import { convertYYYYMMDDToYYYY_MM_DD, convertYYYY_MM_DDToYYYYMMDD } from '../core/values/dates'

/** The pet form as its fields show it. Days are "YYYY-MM-DD". */
export interface PetForm {
  petName: string
  gender: string
  breed: string
  /** Typed, while `breed` is "其他". */
  customBreed: string
  birthday: string
  sterilization: string
  sterilizationDate: string
  weight: string
  homeDate: string
  allergy: string[]
  medical: string[]
  food: string[]
}

const sexes: Record<string, string> = { 男: '弟弟', 女: '妹妹', 保密: '保密' }
export const genders = Object.values(sexes)
/** In the order of the host's numbers. */
const neutered = ['未知', '已绝育', '未绝育']
export const sterilizations = ['已绝育', '未绝育', '未知']

export const OTHER_BREED = '其他'

const dayText = (day: unknown) => convertYYYYMMDDToYYYY_MM_DD(String(day ?? ''))
const names = (list: unknown) => (Array.isArray(list) ? list.map(String) : [])
const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Takes what the host says of a pet, or what somebody else believes to know of a new one. */
export function formOf(pet: { [Field in keyof Pet]?: unknown } = {}): PetForm {
  return {
    petName: text(pet.petname),
    gender: sexes[text(pet.gender)] ?? text(pet.gender),
    breed: text(pet.breed),
    customBreed: '',
    birthday: dayText(pet.birthday),
    sterilization: neutered[Number(pet.canlay ?? -1)] ?? '',
    sterilizationDate: dayText(pet.sterildate),
    weight: Number(pet.weight) > 0 ? String(pet.weight) : '',
    homeDate: dayText(pet.tohomedate),
    allergy: names(pet.allergy),
    medical: names(pet.medicalhistory),
    food: names(pet.mainfoodpreferences),
  }
}

export type Details = Omit<BodyOf<'/account_sys/regist_pet'>, 'userid'>

/** As the host keeps it. */
export function allDetails(form: PetForm) {
  const breed = (form.breed === OTHER_BREED && form.customBreed) || form.breed
  const canlay = neutered.indexOf(form.sterilization)
  return {
    petname: form.petName,
    gender: Object.keys(sexes).find(sex => sexes[sex] === form.gender) ?? form.gender,
    breed: breed.trim() && breed,
    birthday: convertYYYY_MM_DDToYYYYMMDD(form.birthday),
    weight: form.weight.trim(),
    canlay: canlay < 0 ? undefined : canlay,
    sterildate: convertYYYY_MM_DDToYYYYMMDD(form.sterilizationDate),
    tohomedate: convertYYYY_MM_DDToYYYYMMDD(form.homeDate),
    allergy: form.allergy,
    medicalhistory: form.medical,
    mainfoodpreferences: form.food,
  }
}

/** Only what differs from when the form was `filled`, so that another phone's changes stay. */
export function detailsOf(form: PetForm, filled: PetForm) {
  const before: Partial<Record<string, unknown>> = allDetails(filled)
  const changed = Object.entries(allDetails(form)).filter(
    ([name, value]) => JSON.stringify(value) !== JSON.stringify(before[name]),
  )
  return Object.fromEntries(changed) as Details
}

export const isWeight = (typed: string) => /^\d{1,3}(\.\d{1,3})?$/.test(typed.trim()) && Number(typed) > 0
