import { onUnmounted, ref } from 'vue'
import { phone } from '../../platform/phone'
import { parse } from '../../platform/requests'
import { applyLoginSuccessFromResponseData } from '../afterSignIn'
import { mergeRegistLoginAttributionPayload } from '../origin/clickId'
import { askToSignIn, inPluginWords } from '../outsideSignIn'
import { buildAppleBindUniverifyStyle, buildLoginUniverifyStyle } from './univerifyStyle'

type Purpose = 'login' | 'appleBind'

/** Whether the carrier's view hides how the app opens behind it, or goes before. */
const UNIVERIFY_AFTER_SUCCESS_CLOSE_MODE = 'navigate_then_close' as 'navigate_then_close' | 'legacy'
const UNIVERIFY_CLOSE_AFTER_NAVIGATE_DELAY_MS = 48

const OTHER_WAY = 30002
const CLOSED = 30003
const OWN_BUTTON = 30008

interface ViewFailure {
  errCode?: number | string
  code?: number | string
  errMsg?: string
  message?: string
}
const codeOf = ({ errCode, code }: ViewFailure) => parseInt(`${errCode ?? code}`)

/** Somebody left the view on their own. It opens again only after another pre-login. */
export const isUniverifyPreloginConsumedError = (error: ViewFailure) =>
  [OTHER_WAY, CLOSED, OWN_BUTTON].includes(codeOf(error))

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Signs in by the phone's own number, which the carrier confirms. */
export function useUniverify() {
  const univerifyAvailable = ref(false)

  async function tryPreLoginUniverify() {
    try {
      await phone.carrier?.preLogin()
      univerifyAvailable.value = !!phone.carrier
    } catch (error) {
      univerifyAvailable.value = false
      console.warn('[univerify] no pre-login', codeOf(error as ViewFailure))
    }
  }

  let asking = false
  // Whoever comes in another way meanwhile has no use for the view.
  onUnmounted(() => void (asking && tryCloseUniverifyAuthView()))

  /** Answers how the carrier's view ended. What went wrong there is told on the page behind it. */
  async function openUniverifyAuth(purpose: Purpose, tmp_apple_token?: string) {
    try {
      asking = true
      const proof = await confirmNumber(purpose).finally(() => (asking = false))
      const data = mergeRegistLoginAttributionPayload({ ...proof, tmp_apple_token })
      const reply = await askToSignIn('/account_sys/regist_login_account_1click', data)
      const hides = purpose === 'login' && UNIVERIFY_AFTER_SUCCESS_CLOSE_MODE === 'navigate_then_close'
      if (!hides) await tryCloseUniverifyAuthView(purpose === 'login' ? 80 : 120)
      await applyLoginSuccessFromResponseData(reply, data)
      if (hides) {
        await wait(UNIVERIFY_CLOSE_AFTER_NAVIGATE_DELAY_MS)
        await tryCloseUniverifyAuthView()
      }
      return 'signedIn'
    } catch (error) {
      await tryCloseUniverifyAuthView()
      if (!isUniverifyPreloginConsumedError(error as ViewFailure)) throw error
      void tryPreLoginUniverify()
      return codeOf(error as ViewFailure) === CLOSED ? 'closed' : 'otherWay'
    }
  }

  return { univerifyAvailable, tryPreLoginUniverify, openUniverifyAuth }
}

/** The carrier's proof of the number. */
async function confirmNumber(purpose: Purpose) {
  const style = purpose === 'login' ? buildLoginUniverifyStyle() : buildAppleBindUniverifyStyle()
  const { authResult } = await phone.carrier!.signIn({ style }).catch((error: ViewFailure) => {
    if (isUniverifyPreloginConsumedError(error)) throw error
    return inPluginWords('一键登录失败')(error)
  })
  const proof = typeof authResult === 'string' ? parse(authResult) : authResult
  const { access_token, openid } = (proof ?? {}) as { access_token?: string; openid?: string }
  if (!access_token || !openid) throw new Error('一键登录授权信息无效')
  return { access_token: String(access_token), openid: String(openid) }
}

/** It covers the page until then, also after it has answered. */
async function tryCloseUniverifyAuthView(pause = 0) {
  await phone.carrier?.close().catch(() => console.warn('[univerify] the view stays open'))
  await wait(pause)
}
