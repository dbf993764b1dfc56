import { watch } from 'vue'
import { events } from '../../platform/events'
import { appShown } from '../../platform/lifecycle'
import { phone } from '../../platform/phone'
import { storage } from '../../platform/storage'
import { apiPost } from '../requests/client'
import { getMainAccountToken } from '../session/familyMode'
import { isLoggedIn } from '../session/session'
import { clearPushBadge, ensurePushListenersOnly } from './messages'
import {
  areAndroidNotificationsEnabled,
  canAndroidAutoTouchPushApis,
  markAndroidPushPermissionDenied,
  prepareAndroidUserInitiatedPushSolicit,
} from './permissionGate'

declare module '../../platform/storage' {
  interface StoredValues {
    /** The name under which the push service knows this phone. While nobody is signed in there is none. */
    push_client_id: string
    /** The same, until the host has taken it for whoever is signed in. */
    pending_push_token: string
  }
}

/** The push service may never answer. */
const PATIENCE = 30_000
/** What failed is tried again, each time after twice as long; later only when the app is taken up again. */
const FIRST_PAUSE = 3000
const LONGEST_PAUSE = 200_000

/** Only where there is push. From here on it follows who is signed in and what the system allows. */
export function startPush() {
  events.on('accountChanged', () => {
    storage.set('pending_push_token', storage.get('push_client_id'))
    initPush()
  })
  const look = () => {
    if (!appShown.value) return
    initPush()
    clearPushBadge()
  }
  watch([phone.push!.allowed, appShown], look, { immediate: true })
}

let turn = Promise.resolve()
let timer: ReturnType<typeof setTimeout> | undefined

/**
 * Brings the phone in line with whoever is signed in: their messages arrive, and none when nobody is. One turn waits for
 * the other, so the last word is about the account that is open by then. Never fails.
 */
export function initPush(pause = FIRST_PAUSE) {
  clearTimeout(timer)
  turn = turn.then(settle).catch(error => {
    console.warn('[push]', (error as Error).message)
    clearTimeout(timer)
    if (pause < LONGEST_PAUSE) timer = setTimeout(initPush, pause, pause * 2)
  })
}

async function settle() {
  const push = phone.push!
  ensurePushListenersOnly()
  if (!isLoggedIn.value) {
    if (!storage.has('push_client_id')) return
    await inTime(push.unregister())
    storage.remove('push_client_id')
    storage.remove('pending_push_token')
    return
  }
  // An iPhone asks once in its life, and has no switch for it in its settings before.
  if (phone.system === 'ios' && push.undecided()) await push.askPermission()
  if (!canAndroidAutoTouchPushApis()) return
  const id = await inTime(push.clientId())
  if (id !== storage.get('push_client_id')) {
    storage.set('push_client_id', id)
    storage.set('pending_push_token', id)
  }
  await checkAndUploadPendingToken()
}

const inTime = <Answer>(answer: Promise<Answer>) =>
  Promise.race([
    answer,
    new Promise<never>((_, reject) => setTimeout(reject, PATIENCE, new Error('the push service is silent'))),
  ])

/** Tells the host which phone is theirs. What it doesn't take waits for the next turn. */
export async function checkAndUploadPendingToken() {
  const push_clientid = storage.get('pending_push_token')
  const xUserIdOverride = getMainAccountToken()
  if (!push_clientid || !xUserIdOverride) return
  const asked = { unicloud_user_id: '', push_clientid }
  await apiPost('/account_sys/store_unicloud_msg', asked, { xUserIdOverride })
  storage.remove('pending_push_token')
}

/** In answer to a tap. True when the app may notify from now on; push then starts by itself. */
export async function requestAndroidNotificationPermissionUserInitiated() {
  if (phone.system !== 'android') return false
  prepareAndroidUserInitiatedPushSolicit()
  if (!areAndroidNotificationsEnabled()) await phone.push?.askPermission().catch(() => false)
  const allowed = areAndroidNotificationsEnabled()
  if (!allowed) markAndroidPushPermissionDenied()
  return allowed
}
