import { storage } from '../platform/storage'

/** What the host said when a pet's picture was changed last: how often it may still change. */
const keyOf = (petId: number | string) => `pet_avatar_msg_${petId}`

export const getCachedPetAvatarMsg = (petId: number | string) => storage.get<string>(keyOf(petId)) ?? ''

/** False: there is nothing to keep, and what was said before stays. */
export function setCachedPetAvatarMsg(petId: number | string, message = '') {
  if (!petId || !message.trim()) return false
  storage.set(keyOf(petId), message.trim())
  return true
}
