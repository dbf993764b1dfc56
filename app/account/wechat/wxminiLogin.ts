import type { SignInReply } from '../../core/profile/signInReply'
import { useAction } from '../../core/useAction'
import { redirectTo } from '../../platform/pages'
import { phone } from '../../platform/phone'
import { storage } from '../../platform/storage'
import { applyLoginSuccessFromResponseData } from '../afterSignIn'
import { askToSignIn, inPluginWords, telling } from '../outsideSignIn'
import { askToAgree } from '../policy'

declare module '../../platform/storage' {
  interface StoredValues {
    /** Of a WeChat user who has no phone number here yet, and when the host gave it. */
    tmp_wxmini_token: string
    tmp_wxmini_token_at_ms: number
  }
}

export const STORAGE_TMP_WXMINI_TOKEN = 'tmp_wxmini_token'
export const STORAGE_TMP_WXMINI_TOKEN_AT = 'tmp_wxmini_token_at_ms'
export const TMP_WXMINI_TOKEN_TTL_MS = 180_000

export const BIND_PAGE = '/pages/login/wxmini-bind-phone'

export const postMiniproLogin = (wxlogin_code: string) => askToSignIn('/account_sys/minipro_login', { wxlogin_code })

export const postMiniproPhoneBind = (data: { phone_code: string; tmp_wxmini_token: string }) =>
  askToSignIn('/account_sys/minipro_phone_bind', data, '绑定失败，请稍后重试')

export function cacheTmpWxminiToken(token: string) {
  storage.set(STORAGE_TMP_WXMINI_TOKEN, token)
  storage.set(STORAGE_TMP_WXMINI_TOKEN_AT, Date.now())
}

export function clearTmpWxminiToken() {
  storage.remove(STORAGE_TMP_WXMINI_TOKEN)
  storage.remove(STORAGE_TMP_WXMINI_TOKEN_AT)
}

/** Empty once it is too old to bind anything. */
export function readTmpWxminiTokenIfValid() {
  const token = storage.get(STORAGE_TMP_WXMINI_TOKEN) ?? ''
  if (Date.now() - (storage.get(STORAGE_TMP_WXMINI_TOKEN_AT) ?? 0) <= TMP_WXMINI_TOKEN_TTL_MS) return token
  clearTmpWxminiToken()
  return ''
}

/** The host can't tell yet by which phone number it knows the WeChat user. */
export const isWxminiPhoneBindRequired = ({ tmp_wxmini_token, phone_not_match }: SignInReply) =>
  !!tmp_wxmini_token?.trim() && (phone_not_match === true || Number(phone_not_match) === 1)

/** Signs in by the WeChat user who has the mini-program open, perhaps after a page that asks for their number. */
export const useWxMiniLogin = (agreed: () => boolean) =>
  useAction(async () => {
    if (!agreed()) return askToAgree()
    const { code } = await phone.wechat!.signIn!().catch(inPluginWords('微信登录失败'))
    if (!code?.trim()) throw new Error('未获取到微信授权码')
    const reply = await postMiniproLogin(code.trim())
    if (!isWxminiPhoneBindRequired(reply)) return applyLoginSuccessFromResponseData(reply)
    cacheTmpWxminiToken(reply.tmp_wxmini_token!)
    if (!(await redirectTo(BIND_PAGE))) throw new Error('打开绑定页失败')
  }, telling)
