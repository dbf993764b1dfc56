import type { Envelope } from '../../../api'
import type { Refreshed } from '../../../api/account'
import { showNotice } from '../../platform/notices'

/** What the host answers to a sign-in or a renewal; any of it may be missing. */
export type SignInReply = Partial<Refreshed & Envelope> & {
  /** In place of a credential: the Apple ID or the WeChat user has no phone number yet, and this binds them to one. */
  tmp_apple_token?: string
  tmp_wxmini_token?: string
  phone_not_match?: number | boolean
}

/** The reply comes as an object, or as a list that holds it. */
export function normalizeLoginResponseData(body: unknown): SignInReply | null {
  const reply: unknown = Array.isArray(body) ? body[0] : body
  return typeof reply === 'object' && reply && !Array.isArray(reply) ? reply : null
}

export function isLoginApiSuccess(body: unknown) {
  const reply = normalizeLoginResponseData(body)
  return reply?.code === 200 || reply?.status === 'SUCCESS'
}

export const getBusinessErrorMsgForToast = (body: unknown, fallback = '登录失败，请稍后重试') =>
  normalizeLoginResponseData(body)?.error_msg?.trim() || fallback

/** Signing in cancels a deletion of the account that was on its way. */
export function showClearDelAccRecordHintIfNeeded(body: unknown) {
  if (Number(normalizeLoginResponseData(body)?.clear_del_acc_record) === 1)
    showNotice({ title: '账号注销已取消登记', duration: 3500 })
}
