import { computed, shallowRef } from 'vue'
import type { BodyOf } from '../../../api'
import type { Profile } from '../../../api/account'
import { events } from '../../platform/events'
import { storage } from '../../platform/storage'
import { write } from '../writing/keeper'
import { apiPost, RetryConditions } from '../requests/client'
import { heldNow } from '../writing/edits'
import { ensureValidFamilyMode } from '../session/familyMode'
import { requestDeduplication } from '../requests/requestDeduplication'
import { credential, isFamilyMode, isLoggedIn, sameAccount } from '../session/session'

declare module '../../platform/storage' {
  interface StoredValues {
    userInfo: Partial<Profile>
    /** Whose things lie here; it outlasts the session. */
    im_user_phone_number: string
  }
}

/** The profile of the person who signed in, also while they visit a family. Empty until it is known. */
export const userInfo = shallowRef<Partial<Profile>>({})

export const userNickname = computed(() => userInfo.value.nickname || '萌宠小主人')
export const userGenderText = computed(() => ({ 1: '男生', 2: '女生' })[userInfo.value.gender ?? 0] ?? '未设置性别')

function setUserInfo(fields: Partial<Profile>) {
  userInfo.value = { ...userInfo.value, ...fields }
  storage.set('userInfo', userInfo.value)
}

/** Whoever asks for the profile next gets it from the host. */
export function clearUserInfoCache() {
  userInfo.value = {}
  storage.remove('userInfo')
}

export async function fetchUserInfo() {
  const userid = credential()
  if (!userid) throw new Error('用户未登录')
  const asked = ['/account_sys/get_basic_msg_of_user', { userid }] as const
  return requestDeduplication.get<typeof userInfo.value>(...asked) ?? requestDeduplication.add(...asked, load())
}

/** The profile as it is known, else from the host, with a name in any case; null when it can't be had. */
export async function getUserInfo() {
  if (!credential()) return null
  if (!userInfo.value.phonenumber) await fetchUserInfo().catch(error => console.warn('[user] 获取用户信息失败', error))
  return userInfo.value.phonenumber ? { ...userInfo.value, nickname: userNickname.value } : null
}

async function load() {
  const options = { repeatable: true, retry: 2, retryCondition: RetryConditions.networkError }
  const profile = await apiPost('/account_sys/get_basic_msg_of_user', {}, options)
  if (profile.phonenumber) storage.set('im_user_phone_number', profile.phonenumber)
  setUserInfo(profile)
  return userInfo.value
}

/** Never fails: the result holds what to tell the user. */
export async function updateUserInfo(fields: Omit<BodyOf<'/account_sys/reg_basic_msg_of_user'>, 'userid'>) {
  if (!credential()) return { success: false, message: '用户未登录' }
  const still = sameAccount()
  try {
    await write('/account_sys/reg_basic_msg_of_user', fields)
    const { before: _, ...changed } = fields
    if (still()) setUserInfo(changed)
    return { success: true }
  } catch (error) {
    if (still()) setUserInfo(heldNow(error) ?? {})
    return { success: false, message: (error as Error).message || '网络错误', error }
  }
}

/** Shows what is stored at once and asks for the rest. Never fails: without a network only the profile is missing. */
export async function initUserState() {
  ensureValidFamilyMode()
  if (!isLoggedIn.value) return clearUserInfoCache()
  userInfo.value = storage.get('userInfo') ?? {}
  if (isFamilyMode()) return
  await fetchUserInfo().catch(error => console.warn('[user] 获取用户信息失败', error))
}

events.on('accountChanged', () => void initUserState())
