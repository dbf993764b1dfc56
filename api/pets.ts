import { z } from 'zod'
import { endpoint } from './endpoint'
import { sent } from './sent'

const unknownPet = '宠物编号不正确'

/** Pet ids travel as numbers and, where they were keys, as decimal text. */
export const PetId = z.union(
  [
    z.int(unknownPet).positive(unknownPet),
    z
      .string()
      .regex(/^\d{1,15}$/, unknownPet)
      .transform(Number),
  ],
  unknownPet,
)

const date = z.iso.date()
const isDay = (text: string) =>
  /^\d{8}$/.test(text) && date.safeParse(`${text.slice(0, 4)}-${text.slice(4, 6)}-${text.slice(6)}`).success
const day = (name: string) => z.string().refine(text => !text || isDay(text), `${name}不正确`)
const names = z.array(z.string().min(1).max(100)).max(200)

const petname = z
  .string()
  .max(100)
  .refine(name => name.trim(), '请输入宠物名')
const gender = z.enum(['男', '女', '保密'], '请选择性别')

/** Left out means unknown in a new pet and unchanged in a known one; empty means cleared. */
const details = {
  breed: z.string().max(100).optional(),
  /** Days are "YYYYMMDD". */
  birthday: day('生日').optional(),
  /** Kilograms, as typed. */
  weight: z
    .string()
    .refine(text => !text || (/^\d{1,3}(\.\d{1,3})?$/.test(text) && Number(text) > 0), '请输入正确的体重')
    .optional(),
  /** Neutered: 0 unknown, 1 yes, 2 no. */
  canlay: z.literal([0, 1, 2]).optional(),
  sterildate: day('绝育日期').optional(),
  tohomedate: day('到家日期').optional(),
  allergy: names.optional(),
  medicalhistory: names.optional(),
  mainfoodpreferences: names.optional(),
}

const changes = { petname: petname.optional(), gender: gender.optional(), ...details }

export interface Pet {
  petname: string
  gender: '男' | '女' | '保密'
  breed: string
  birthday: string
  /** Kilograms; 0 when unknown. */
  weight: number
  canlay: 0 | 1 | 2
  sterildate: string
  tohomedate: string
  allergy: string[]
  medicalhistory: string[]
  mainfoodpreferences: string[]
  /** Below the CDN base; empty without a picture. */
  avatar_url: string
}

export const pets = {
  '/account_sys/get_all_regist_pet': endpoint({}, { family: true }).replies<{
    /** By pet id. */
    petid_msg: Record<string, Pet>
  }>(),
  '/account_sys/get_pet_basic_msg': endpoint({ petid: PetId }, { family: true }).replies<Pet & { petid: number }>(),
  '/account_sys/regist_pet': endpoint({ petname, gender, ...details, ...sent }).writes<{ new_petid: number }>(),
  '/account_sys/update_pet_basic_msg': endpoint({
    petid: PetId,
    ...changes,
    /** For what the sender took the pet: what they left as it was is left to whoever changed it meanwhile. */
    before: z.object(changes).optional(),
    ...sent,
  }).writes<object>(),
  /** Of a pet, or without `petid` of the user. `msg` tells how many changes are left. */
  '/account_sys/upload_avatar': endpoint({ petid: PetId.optional() }, { file: 'file' }).writes<{
    upload_succ: 1
    msg: string
  }>(),
  '/account_sys/delete_pet': endpoint({ petid: PetId }).writes<object>(),
}
