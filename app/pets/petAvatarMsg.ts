import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'pet_avatar_msg_*': string
  }
}

/** What the host said when a pet's picture was changed last: how often it may still change. */
const keyOf = (petId: number | string) => `pet_avatar_msg_${petId}` as const

export const getCachedPetAvatarMsg = (petId: number | string) => storage.get(keyOf(petId)) ?? ''

/** False: there is nothing to keep, and what was said before stays. */
export function setCachedPetAvatarMsg(petId: number | string, message = '') {
  if (!petId || !message.trim()) return false
  storage.set(keyOf(petId), message.trim())
  return true
}
