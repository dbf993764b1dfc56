import { events } from '../../platform/events'
import { cacheManager } from '../storage/cacheManager'
import { ApiError, apiRequest, RetryConditions } from '../requests/client'
import { sessionExpired } from '../session/expiry'
import { ensureValidFamilyMode } from '../session/familyMode'
import { setHasPwdForUser } from './hasPwd'
import { credential, isFamilyMode, isLoggedIn, renewCredential } from '../session/session'
import { normalizeLoginResponseData, showClearDelAccRecordHintIfNeeded } from './signInReply'
import { initUserState, userInfo } from './userStore'

declare module '../../platform/events' {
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

/** The last renewal found no host that could answer. */
let missed = false

/** Makes up for a renewal that couldn't be had, whenever the app comes back to the front. */
export const catchUpSession = () => missed && checkTokenAndAutoLogin()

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
      repeatable: true,
      retry: 2,
      retryCondition: RetryConditions.networkError,
    })
    const reply = normalizeLoginResponseData(answer)
    const token = reply?.token || before
    // Another tab may have renewed it meanwhile.
    cacheManager.migrateUserScopedKeys(credential(), token)
    renewCredential(token)
    setHasPwdForUser(token, reply?.has_pwd)
    events.emit('user:useridReady', { userid: token, source: 'tokenRefresh' })
    showClearDelAccRecordHintIfNeeded(reply)
    missed = false
    if (!userInfo.value.phonenumber) void initUserState()
  } catch (error) {
    if (error instanceof ApiError && error.kind === 'refused' && error.code !== 429) sessionExpired(before)
    else missed = true
  }
  return isLoggedIn.value
}
