/*
 * Wires the app's start: a guard is put before the opening of pages, and the lifecycle gets its
 * steps for launch, show and hide. Launch and show both ask whether a newer app is demanded and go
 * no further when it is.
 */
import { startLifecycle } from '../platform/lifecycle'
import { guardPages, launchOptions } from '../platform/pages'
import { clearBadge } from '../platform/phone'
import { maybeSilenceConsoleForOfficialHost } from './apiHost'
import { checkAndShowForceUpdateModal } from './appUpdateService'
import { initAppConfig } from './areaCode'
import { reportDailyActive } from './dailyActive'
import { guardFamilyNavigation } from './familyGuard'
import { globalData } from './globalData'
import { catchUpSession } from './refreshSession'
import { initUserState } from './userStore'

/** Fills what the app holds in memory from what is stored. */
export async function initStoreModules() {
  initAppConfig()
  await initUserState()
}

/** Runs beside the first page, which doesn't wait for it. */
export function startApp() {
  guardPages(url => guardFamilyNavigation(url))
  startLifecycle(launchOptions(), {
    async launch() {
      maybeSilenceConsoleForOfficialHost(globalData.host_http)
      // Not awaited, so the question about the version doesn't wait for the stored user state.
      void initStoreModules()
      if (await checkAndShowForceUpdateModal({ forceServerCheck: true })) return
      clearBadge()
    },
    async show() {
      if (await checkAndShowForceUpdateModal()) return
      clearBadge()
      void catchUpSession()
      void reportDailyActive()
    },
    hide() {},
  })
}
