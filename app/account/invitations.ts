import { write } from '../core/writing/keeper'
import { ApiError, apiPost } from '../core/requests/client'
import { globalData } from '../core/requests/globalData'
import { redirectToLogin } from '../core/session/currentUser'
import { credential, isLoggedIn } from '../core/session/session'
import type { LaunchOptions } from '../platform/lifecycle'
import { storage } from '../platform/storage'
import { pageUrl } from '../platform/pages'

declare module '../platform/storage' {
  interface StoredValues {
    pending_invite_code: string
  }
}

export const INVITE_QUERY_KEY = 'invite_code'
export const INVITE_STORAGE_PENDING_CODE = 'pending_invite_code'
/** Stands in links while the person's own code isn't known. */
export const STUB_INVITE_CODE = 'tabiro666'
export const INVITE_APP_BASE_URL = import.meta.env.VITE_INVITE_URL ?? `${globalData.site}/qy/app`

export const buildInviteAppUrl = (code = STUB_INVITE_CODE) => pageUrl(INVITE_APP_BASE_URL, { [INVITE_QUERY_KEY]: code })

/** The person's own code, how many used it, and whose they used. */
export async function fetchInvitationMsg() {
  if (!credential()) throw new Error('请先登录')
  return apiPost('/account_sys/get_invitation_msg', {})
}

/** Names the friend whose invitation brought the person here. The host takes one for ever. */
export async function signInviteCode(invite_code: string, showLoading = true) {
  if (!credential()) throw new Error('请先登录')
  if (!invite_code) throw new Error('请输入邀请码')
  return write('/account_sys/sign_invite_code', { invite_code }, { showLoading, loadingTitle: '正在绑定邀请码...' })
}

export const clearInvitePendingStorage = () => storage.remove(INVITE_STORAGE_PENDING_CODE)

/** An invitation's link: its code waits for a sign-in; who is signed in already is nobody's new friend. */
export function keepInvitation({ path, query }: LaunchOptions) {
  const code = (query[INVITE_QUERY_KEY] || query.inviteCode)?.trim()
  if (!code && !/^\/qy\/app(\/|$)/.test(path)) return false
  if (code && isLoggedIn.value) clearInvitePendingStorage()
  else if (code) storage.set(INVITE_STORAGE_PENDING_CODE, code)
  return true
}

let binding = false

/** Uses up the invitation that waited for this sign-in. It only waits on when the host couldn't be reached. Never fails. */
export async function bindPendingInviteAfterLogin(showLoading = true) {
  const code = storage.get(INVITE_STORAGE_PENDING_CODE)
  if (!code || binding) return
  binding = true
  try {
    await signInviteCode(code, showLoading)
    clearInvitePendingStorage()
  } catch (error) {
    console.warn('[invite] 绑定邀请码失败（不阻断登录）', (error as Error).message)
    if (error instanceof ApiError && error.kind === 'refused') clearInvitePendingStorage()
  } finally {
    binding = false
  }
}

/** For each show of the tab container: an invitation leads a stranger to the sign-in page first. */
export async function ensureInviteGate() {
  if (credential()) return bindPendingInviteAfterLogin(false)
  if (storage.has(INVITE_STORAGE_PENDING_CODE)) await redirectToLogin()
}
