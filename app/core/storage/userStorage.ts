import type { Profile } from '../../../api/account'
import { storage } from '../../platform/storage'

/** What is written is there at once. */
const saved = (key: string, value: unknown) => {
  storage.set(key, value)
  return true
}

export const userStorage = {
  getUserInfo: () => storage.get<Partial<Profile>>('userInfo') ?? null,
  saveUserInfo: (info: Partial<Profile>) => saved('userInfo', info),
  /** The credential of the account that is open, "" when nobody is signed in. */
  getToken: () => storage.get<string>('userid') ?? '',
  saveToken(credential: string) {
    if (credential) return saved('userid', credential)
    console.warn('[storage] 尝试保存空token')
    return false
  },
  clearUserData: () => ['userInfo', 'userid', 'app_settings'].forEach(storage.remove),
}

export const cartStorage = {
  getCart: <Item>() => storage.get<readonly Item[]>('cartList') ?? [],
  saveCart: (list: readonly unknown[]) => saved('cartList', list),
  clearCart: () => storage.remove('cartList'),
}

export const appStorage = {
  getAreaCode: () => storage.get<string>('areaCode') || '+86',
  saveAreaCode: (code: string) => saved('areaCode', code),
}
