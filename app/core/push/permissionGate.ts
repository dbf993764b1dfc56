import { phone } from '../../platform/phone'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    push_permission_user_denied: true
  }
}

/**
 * On Android nothing touches the push service before the system lets the app notify, and only a tap of the person's own
 * asks for that. Elsewhere nothing is held back.
 */
export const isAndroidAppPlus = () => phone.system === 'android'
export const areAndroidNotificationsEnabled = () => !isAndroidAppPlus() || (phone.push?.allowed() ?? false)

const DENIED = 'push_permission_user_denied'

/** Whoever said no may have changed their mind in the system's settings. */
export function syncAndroidDeniedFromSystem() {
  if (isAndroidAppPlus() && areAndroidNotificationsEnabled()) storage.remove(DENIED)
}

export function canAndroidAutoTouchPushApis() {
  syncAndroidDeniedFromSystem()
  return areAndroidNotificationsEnabled()
}

export function markAndroidPushPermissionDenied() {
  if (isAndroidAppPlus()) storage.set(DENIED, true)
}

/** The person asks for it themselves: what they said before no longer counts. */
export function prepareAndroidUserInitiatedPushSolicit() {
  if (isAndroidAppPlus()) storage.remove(DENIED)
}
