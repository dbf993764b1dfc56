import { credential } from '../../core/session/session'
import { fetchUserInfo } from '../../core/profile/userStore'
import { storage } from '../../platform/storage'

/** Whose conversations these are. The session notes the number when somebody signs in, and keeps it. */
export const getPhoneNumberFromCache = () => storage.get('im_user_phone_number') || undefined

export async function getPhoneNumber(forceRefresh = false) {
  const known = getPhoneNumberFromCache()
  if (known && !forceRefresh) return known
  if (!credential()) throw new Error('用户未登录，无法获取手机号')
  const { phonenumber } = await fetchUserInfo()
  if (!phonenumber) throw new Error('获取手机号失败')
  return phonenumber
}

/** Stands in keys for a number that isn't known yet. */
export const UNKNOWN = 'unknown'
export const owner = () => getPhoneNumberFromCache() ?? UNKNOWN
