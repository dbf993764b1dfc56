import { showNotice } from '../../platform/notices'
import { reLaunch } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { TABBAR_PAGE } from '../ways/pageRoutes'
import { credential, isFamilyMode, isFamilyToken, switchAccount } from './session'
import { openAccountKeys } from '../storage/storageKeys'

declare module '../../platform/storage' {
  interface StoredValues {
    mainAccountToken: string
    familyContext: FamilyContext
    /** A family was opened or left, and nobody has looked at it yet. */
    familySwitchPendingRefresh: true
    /** Which of their own pets a person looked at before they went to visit a family. */
    pet_before_visit: number
  }
}

export const MAIN_ACCOUNT_TOKEN_KEY = 'mainAccountToken'
export const FAMILY_CONTEXT_KEY = 'familyContext'
export const FAMILY_SWITCH_PENDING_KEY = 'familySwitchPendingRefresh'

/** The family that is visited. */
export interface FamilyContext {
  family_id?: number | string
  family_name?: string
  nickname_family?: string
  role?: string
}

export { credential as getCurrentUserId } from './session'

export const getFamilyContext = () => storage.get(FAMILY_CONTEXT_KEY) ?? null
export const hasFamilyContext = () => Boolean(getFamilyContext()?.family_id)

/** The person's own credential, also while they visit a family; "" when there is none. */
export const getMainAccountToken = () => (isFamilyMode() ? (storage.get(MAIN_ACCOUNT_TOKEN_KEY) ?? '') : credential())

/** Keeps the person's own credential for the way back; answers it, or "" when there is none. */
export function ensureMainAccountToken() {
  const main = getMainAccountToken()
  if (main) storage.set(MAIN_ACCOUNT_TOKEN_KEY, main)
  return main
}

/** Opens a family under the token that the host gave for it. `completeFamilySwitch` then shows it. */
export function enterFamilyMode(token: string, context: FamilyContext = {}) {
  if (!isFamilyToken(token)) throw new Error('无效的家庭账号 token')
  ensureMainAccountToken()
  if (!isFamilyMode()) storage.set('pet_before_visit', storage.get('petId'))
  forgetVisit()
  clearLegacyGlobalKeys()
  storage.set(FAMILY_CONTEXT_KEY, context)
  switchAccount(token)
  return { userid: token, familyContext: context }
}

/** Returns to the person's own account. Without its credential nobody is signed in afterwards. */
export function exitFamilyMode() {
  const main = getMainAccountToken()
  const pet = storage.get('pet_before_visit')
  clearFamilyAccountStorage()
  if (main !== credential()) {
    if (main) storage.set('petId', pet)
    switchAccount(main)
  }
  return { userid: main, mainAccountToken: main }
}

/** Removes what describes the open account without naming it: its chosen pet, its stock. */
export const clearLegacyGlobalKeys = () => openAccountKeys().forEach(storage.remove)

/** What is kept under a family's credential: the next visit has another one. */
function forgetVisit() {
  const token = credential()
  if (isFamilyToken(token)) storage.keys().forEach(key => key.includes(token) && storage.remove(key))
}

export function clearFamilyAccountStorage() {
  forgetVisit()
  clearLegacyGlobalKeys()
  storage.remove('pet_before_visit')
  storage.remove(MAIN_ACCOUNT_TOKEN_KEY)
  storage.remove(FAMILY_CONTEXT_KEY)
}

/** False: the stored visit named no family and has just been left. */
export function ensureValidFamilyMode() {
  if (!isFamilyMode() || hasFamilyContext()) return true
  exitFamilyMode()
  return false
}

/** The end of every switch, there or back: the app starts anew with the account that is open now. */
export async function completeFamilySwitch() {
  storage.set(FAMILY_SWITCH_PENDING_KEY, true)
  if (!(await reLaunch(TABBAR_PAGE))) throw new Error('页面打开失败，请重试')
}

/** The family's token is no longer good: back to the person's own account. False without one; nobody is signed in then. */
export function recoverFromFamilyTokenExpired() {
  if (!exitFamilyMode().userid) return false
  showNotice({ title: '家庭登录已过期，已返回主账号', duration: 2000 })
  completeFamilySwitch().catch(error => console.error('[familyAccountMode] 家庭 token 过期回主账号失败:', error))
  return true
}

/** True once after a switch: what is shown has to come from the host. */
export function consumeFamilySwitchPendingRefresh() {
  const pending = storage.has(FAMILY_SWITCH_PENDING_KEY)
  storage.remove(FAMILY_SWITCH_PENDING_KEY)
  return pending
}

type LoginFamily<Options> = (
  familyId: number | string,
  options?: Options,
) => Promise<{ family_token?: string; familyToken?: string }>

/** Asks for a family's token and opens the family with it. */
export async function switchFamily<Options>(
  familyId: number | string,
  context: FamilyContext,
  { loginFamily, requestOptions }: { loginFamily: LoginFamily<Options>; requestOptions?: Options },
) {
  if (!familyId) throw new Error('缺少家庭 ID')
  const answer = await loginFamily(familyId, requestOptions)
  const token = answer.family_token || answer.familyToken
  if (!token) throw new Error('进入家庭失败')
  return enterFamilyMode(token, { ...context, family_id: familyId })
}

/** In a family session, says why the host refused. False outside of one. */
export function handlePermissionDeniedInFamilyMode(error?: { message?: string } | null, fallback = '暂无权限') {
  if (!isFamilyMode()) return false
  showNotice({ title: error?.message || fallback, duration: 2000 })
  return true
}
