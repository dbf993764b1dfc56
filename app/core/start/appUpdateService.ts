/*
 * Finds out whether the app may go on in this version, and holds the person at a dialog while it
 * may not. A decision comes from the lock in storage or from the host, whose answers renew that
 * lock. When a newer app is demanded, the dialog comes back after each press until a decision no
 * longer demands it; then the app is relaunched at the tab page. `asking` and `open` keep requests
 * and dialogs from doubling.
 */
import { closeLaunchScreen } from '../../platform/phone/launchScreen'
import { showModal, showNotice } from '../../platform/notices'
import { reLaunch } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { openOutside } from '../../platform/system'
import { appIdentity } from './appIdentity'
import { apiRequestWithRetry } from '../requests/client'
import { globalData } from '../requests/globalData'
import { TABBAR_PAGE } from '../ways/pageRoutes'
import { isAndroid, isIOS } from './platformEnv'

declare module '../../platform/storage' {
  interface StoredValues {
    app_force_update_lock_v1: Lock
  }
}

const LOCK_KEY = 'app_force_update_lock_v1'
const LOCK_TTL_MS = 3_600_000

interface Decision {
  shouldForceUpdate: boolean
  localVersionCode: number
  appVersion?: number
  mustUpdate: number
  reason:
    | 'server_not_required_or_invalid'
    | 'server_required'
    | 'local_satisfy'
    | 'cache'
    | 'cache_after_request_fail'
    | 'request_fail'
}

/**
 * The app's own version isn't stored, because it may have changed by the time the lock is read.
 */
type Lock = Pick<Decision, 'shouldForceUpdate' | 'appVersion' | 'mustUpdate'> & { checkedTs: number }

/** The last decision, for an hour. One that demands a newer app ends with the newer app. */
function lastDecision(reason: Decision['reason']): Decision | undefined {
  const lock = storage.get(LOCK_KEY)
  const { versionCode } = appIdentity
  if (!lock || Date.now() - lock.checkedTs > LOCK_TTL_MS) return
  // With 300 stored, version 299 stays held. Version 300 passes over the lock and the host is
  // asked anew, even within the hour.
  if (lock.shouldForceUpdate && versionCode >= (lock.appVersion ?? 0)) return
  const { shouldForceUpdate, appVersion, mustUpdate } = lock
  return { shouldForceUpdate, appVersion, mustUpdate, localVersionCode: versionCode, reason }
}

/**
 * Reads the first value that is neither undefined nor null: "300" gives 300, "2.11" gives 2. Text
 * without a leading number gives undefined, and later values aren't tried then.
 */
const whole = (...values: unknown[]) => {
  const number = parseInt(String(values.find(value => value !== undefined && value !== null)), 10)
  return Number.isFinite(number) ? number : undefined
}

async function askHost(): Promise<Decision> {
  const { versionCode } = appIdentity
  try {
    const answer: object = await apiRequestWithRetry({ url: '/basic_main/app/version', timeout: 5000 }, { retry: 2 })
    const { data } = answer as { data?: unknown }
    // The fields may stand in `data` or directly in the answer; a `data` that is null or no object
    // is passed over.
    const fields = (typeof data === 'object' && data ? data : answer) as Record<string, unknown>
    const appVersion = whole(fields.app_version, fields.appVersion, fields.app_version_code)
    const mustUpdate = whole(fields.must_update, fields.mustUpdate) ?? 0
    const required = appVersion !== undefined && mustUpdate === 1
    // A demand for 300 holds version 299 ("server_required") and lets 300 go on ("local_satisfy").
    const shouldForceUpdate = required && versionCode < appVersion
    const reason = shouldForceUpdate ? 'server_required' : required ? 'local_satisfy' : 'server_not_required_or_invalid'
    // Stored even when nothing is demanded, so calls that don't force a check can do without the
    // host for an hour.
    storage.set(LOCK_KEY, { shouldForceUpdate, appVersion, mustUpdate, checkedTs: Date.now() })
    return { shouldForceUpdate, appVersion, mustUpdate, localVersionCode: versionCode, reason }
  } catch {
    // Whoever can't reach the host may go on.
    const last = lastDecision('cache_after_request_fail')
    // A demand stored within the hour still holds without the host. The failure itself isn't
    // stored, so the next call tries again.
    return last ?? { shouldForceUpdate: false, localVersionCode: versionCode, mustUpdate: 0, reason: 'request_fail' }
  }
}

/**
 * The request under way. Calls that come meanwhile share it, forced or not; once it ends, the next
 * one asks anew.
 */
let asking: Promise<Decision> | undefined

/** Whether this version may still be used. Never fails. */
export async function getForceUpdateDecision({ forceServerCheck = false } = {}) {
  const last = forceServerCheck ? undefined : lastDecision('cache')
  return last ?? (asking ??= askHost().finally(() => (asking = undefined)))
}

let open = false

/** True when the app has to stop here: a newer one is demanded, and a dialog says so until it is there. */
export async function checkAndShowForceUpdateModal(options?: { forceServerCheck?: boolean }) {
  const { shouldForceUpdate } = await getForceUpdateDecision(options)
  // Not awaited: the caller learns at once that it has to stop, while the dialog stays open.
  if (shouldForceUpdate && !open) void insist()
  return shouldForceUpdate
}

async function insist() {
  // Set before the first await, so a second caller can't open another dialog.
  open = true
  closeLaunchScreen()
  const android = isAndroid()
  // The check after a press isn't forced. While the lock is valid it answers, so a withdrawn
  // demand is noticed only when the lock has run out or a forced check has overwritten it.
  do {
    await showModal({
      title: '更新提示',
      content: android
        ? '检测到新版本\n请前往官网下载页安装最新版本后才能继续使用。'
        : '检测到新版本\n需要手动更新后才能继续使用。',
      showCancel: false,
      confirmText: android ? '去下载' : '去更新',
    })
    openAppStoreLink()
  } while ((await getForceUpdateDecision()).shouldForceUpdate)
  open = false
  // The demand was withdrawn: whatever stopped for it starts again.
  await reLaunch(TABBAR_PAGE)
}

/** Opens the page where this phone gets the newest version. */
export function openAppStoreLink() {
  // On a phone that is neither, there is no page to open and only the notice is shown. The notice
  // also steps in when the page couldn't be opened.
  const page = isIOS()
    ? import.meta.env.VITE_APP_STORE_PAGE
    : isAndroid()
      ? (import.meta.env.VITE_DOWNLOAD_PAGE ?? `${globalData.host_http}/download`)
      : undefined
  if (page && openOutside(page)) return
  const title = isAndroid() ? '请在官网下载页安装最新版本' : '请前往应用商店更新到最新版本'
  showNotice({ title, duration: 2500 })
}
