import type { Pet } from '../../api/pets'
import { globalData } from '../core/requests/globalData'

/** A pet as the app passes it around. Readers may take any of `id`, `petId` and `petid`, and of `name` and `petname`. */
export interface PetListEntry extends Pet {
  id: number
  petId: number
  petid: number
  name: string
  /** Address of a picture to show; never empty. */
  avatar: string
}

/** What is known of a pet. A weight that was just typed is still a text. */
export type PetFacts = Partial<Omit<Pet, 'weight'>> & { weight?: number | string }

/** The one place where what the host says of a pet becomes a pet of the app. */
export function petEntry(petId: number, pet: PetFacts): PetListEntry {
  const { petname = '', gender = '保密', avatar_url = '' } = pet
  return {
    id: petId,
    petId,
    petid: petId,
    name: petname,
    petname,
    gender,
    avatar_url,
    avatar: getPetAvatarUrlSync(avatar_url, gender),
    birthday: pet.birthday ?? '',
    breed: pet.breed ?? '',
    weight: Number(pet.weight) || 0,
    canlay: pet.canlay ?? 0,
    sterildate: pet.sterildate ?? '',
    tohomedate: pet.tohomedate ?? '',
    allergy: pet.allergy ?? [],
    mainfoodpreferences: pet.mainfoodpreferences ?? [],
    medicalhistory: pet.medicalhistory ?? [],
  }
}

/** Where a pet's picture can be loaded: its own, else the one for its sex. */
export function getPetAvatarUrlSync(path = '', gender = '') {
  const own = path.trim()
  if (isShowable(own)) return own
  if (own && globalData.cdn_prefix) return `${globalData.cdn_prefix}/${own.replace(/^\//, '')}`
  return `/static/images/cat_avatar_${isOneOf(girls, gender) ? 'girl' : 'boy'}.png`
}

export const isShowable = (address: string) => /^(https?:\/\/|\/static\/)/.test(address)

const girls = ['女', '妹妹', 'female', 'girl']
const boys = ['男', '弟弟', 'male', 'boy']
const isOneOf = (sexes: string[], gender: string) => sexes.includes(gender.toLowerCase())

/** Tints a screen by the pet's sex. */
export const petTint = ({ gender = '' }: { gender?: string } = {}) =>
  isOneOf(girls, gender) ? 'girl' : isOneOf(boys, gender) ? 'boy' : undefined

/** Three of them by name, and that there are more. */
export const petNames = (pets: readonly PetListEntry[]) =>
  pets
    .slice(0, 3)
    .map(pet => pet.petname)
    .join('、') + (pets.length > 3 ? '...' : '')

/** One label for each pet, in their order. Pets of one name are told apart by their number. */
export const petLabels = (pets: readonly PetListEntry[]) =>
  pets.map(({ petId, petname }) =>
    pets.filter(other => other.petname === petname).length > 1 ? `${petname}（ID:${petId}）` : petname,
  )

/** The pet behind a label that was chosen. */
export const petOfLabel = (pets: readonly PetListEntry[], label: string) => pets[petLabels(pets).indexOf(label)]

/** Age, sex and weight in one line. */
export function petSummary(pet?: PetListEntry) {
  if (!pet) return '暂无宠物信息'
  const { birthday, gender, weight } = pet
  return [ageText(birthday), gender || '性别未知', weight > 0 ? `${weight}kg` : '体重未登记'].join('｜')
}

/** Counts calendar months; the day within the month plays no part. */
function ageText(birthday: string) {
  if (!birthday) return '年龄未知'
  const today = new Date()
  const [year, month] = [Number(birthday.slice(0, 4)), Number(birthday.slice(4, 6))]
  const months = Math.max(0, (today.getFullYear() - year) * 12 + today.getMonth() + 1 - month)
  return `${Math.floor(months / 12)}岁${months % 12}个月`
}
