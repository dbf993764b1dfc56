import { events } from '../platform/events'
import { cacheManager } from './cacheManager'
import { ApiError, apiRequest, RetryConditions } from './client'
import { sessionExpired } from './expiry'
import { ensureValidFamilyMode } from './familyMode'
import { setHasPwdForUser } from './hasPwd'
import { credential, isFamilyMode, isLoggedIn, renewCredential } from './session'
import { normalizeLoginResponseData, showClearDelAccRecordHintIfNeeded } from './signInReply'
import { fetchUserInfo } from './userStore'

declare module '../platform/events' {
  interface AppEvents {
    /** The session was renewed, perhaps under another credential. */
    'user:useridReady': { userid: string; source: 'tokenRefresh' }
  }
}

let running: Promise<boolean> | undefined

/**
 * Has the host renew the session, and tells whether somebody is signed in afterwards. Only the host's own "no" signs
 * out: without a network, or with a host in trouble, the app goes on with what is stored and asks again later.
 */
export const checkTokenAndAutoLogin = () =>
  (running ??= refresh().finally(() => {
    running = undefined
  }))

async function refresh() {
  ensureValidFamilyMode()
  const before = credential()
  // A family's token is never renewed.
  if (!before || isFamilyMode()) return isLoggedIn.value
  try {
    const answer = await apiRequest({
      url: '/account_sys/update_token_of_qy_pet',
      method: 'POST',
      data: { token: before },
      showNativeToast: false,
      repeatable: true,
      retry: 2,
      retryCondition: RetryConditions.networkError,
    })
    const reply = normalizeLoginResponseData(answer)
    const token = reply?.token || before
    cacheManager.migrateUserScopedKeys(before, token)
    renewCredential(token)
    setHasPwdForUser(token, reply?.has_pwd)
    events.emit('user:useridReady', { userid: token, source: 'tokenRefresh' })
    showClearDelAccRecordHintIfNeeded(reply)
    void fetchUserInfo().catch(error => console.warn('[user] 获取用户信息失败', error))
  } catch (error) {
    if (error instanceof ApiError && error.kind === 'refused' && error.code !== 429) sessionExpired(before)
    else console.warn('[session] 会话刷新失败', error)
  }
  return isLoggedIn.value
}
