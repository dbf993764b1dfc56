import { startLifecycle } from '../platform/lifecycle'
import { guardPages, launchOptions } from '../platform/pages'
import { checkAndShowForceUpdateModal } from './appUpdateService'
import { reportDailyActive } from './dailyActive'
import { guardFamilyNavigation } from './familyGuard'
import { catchUpSession } from './refreshSession'
import { initUserState } from './userStore'

/** Runs beside the first page, which doesn't wait for it. */
export function startApp() {
  guardPages(url => guardFamilyNavigation(url))
  startLifecycle(launchOptions(), {
    launch() {
      void initUserState()
      void checkAndShowForceUpdateModal({ forceServerCheck: true })
    },
    async show() {
      if (await checkAndShowForceUpdateModal()) return
      void catchUpSession()
      void reportDailyActive()
    },
    hide() {},
  })
}
