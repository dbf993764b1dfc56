import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    'user_has_pwd_*': 0 | 1
  }
}

export const getHasPwdStorageKey = (credential: string) => `user_has_pwd_${credential}` as const

/** Whether the account behind a credential has a password: 0 or 1, null when nobody said so yet. */
export const getHasPwdForUser = (credential: string) => storage.get(getHasPwdStorageKey(credential)) ?? null

/** Numbers and their text count; anything else changes nothing. */
export function setHasPwdForUser(credential: string, flag: unknown) {
  const value = flag === '' || flag === null ? NaN : Number(flag)
  if (!credential || (value !== 0 && value !== 1)) return false
  storage.set(getHasPwdStorageKey(credential), value)
  return true
}

export const clearHasPwdForUser = (credential: string) => storage.remove(getHasPwdStorageKey(credential))
