import { z } from 'zod'
import { endpoint } from './endpoint'

/** Pet ids travel as numbers and, where they were keys, as decimal text. */
export const PetId = z.union([z.int().positive(), z.string().regex(/^\d{1,15}$/).transform(Number)], '宠物编号不正确')

export const pets = {
  '/account_sys/delete_pet': endpoint({ petid: PetId }).replies<object>(),
}
