/*
 * Groups access to the stored profile, credential, cart and area code, with a fallback for each
 * value that is absent. Writes go through `saved`, which ties each key to its value's type and
 * returns true.
 */
import type { Profile } from '../../../api/account'
import { storage, type StoredValues } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    cartList: readonly unknown[]
  }
}

/** What is written is there at once. */
function saved<K extends 'userInfo' | 'userid' | 'cartList' | 'areaCode'>(key: K, value: StoredValues[K]) {
  storage.set(key, value as never)
  return true
}

export const userStorage = {
  getUserInfo: () => storage.get('userInfo') ?? null,
  saveUserInfo: (info: Partial<Profile>) => saved('userInfo', info),
  getToken: () => storage.get('userid') ?? '',
  saveToken(credential: string) {
    // An empty credential is refused with false, so the one already stored stays.
    if (credential) return saved('userid', credential)
    console.warn('[storage] 尝试保存空token')
    return false
  },
  clearUserData: () => ['userInfo', 'userid', 'app_settings'].forEach(storage.remove),
}

export const cartStorage = {
  getCart: () => storage.get('cartList') ?? [],
  saveCart: (list: readonly unknown[]) => saved('cartList', list),
  clearCart: () => storage.remove('cartList'),
}

export const appStorage = {
  // `||` also replaces an empty stored code, which `??` would keep.
  getAreaCode: () => storage.get('areaCode') || '+86',
  saveAreaCode: (code: string) => saved('areaCode', code),
}
