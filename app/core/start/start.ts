/*
 * Sets up the app's start: drafts are looked after, page addresses go through a guard, and the
 * lifecycle gets its steps. Launch and show both wait for `launched`, then ask whether a newer app
 * is demanded, and stop there if it is. Otherwise launch starts push where the phone has it, and
 * show catches up the session and reports the day.
 */
import { launched } from '../../platform/phone/launchScreen'
import { startLifecycle } from '../../platform/lifecycle'
import { guardPages, launchOptions } from '../../platform/pages'
import { phone } from '../../platform/phone'
import { maybeSilenceConsoleForOfficialHost } from '../requests/apiHost'
import { checkAndShowForceUpdateModal } from './appUpdateService'
import { initAppConfig } from '../session/areaCode'
import { reportDailyActive } from './dailyActive'
import { guardFamilyNavigation } from '../session/familyGuard'
import { globalData } from '../requests/globalData'
import { TABBAR_PAGE } from '../ways/pageRoutes'
import { catchUpSession } from '../profile/refreshSession'
import { isLoggedIn } from '../session/session'
import { initUserState } from '../profile/userStore'
import { renewDrafts } from '../writing/earlierDrafts'
import { finishDrafts } from '../writing/unfinished'
import { tellWhatIsNotStored } from '../storage/notStored'

/** Fills what the app holds in memory from what is stored. */
export async function initStoreModules() {
  initAppConfig()
  await initUserState()
}

/** What nobody has to sign in for. The tab container sends strangers on by itself. */
const openToAll = [TABBAR_PAGE, '/pages/login/', '/pages/resetPwd/', '/pages/common/', '/pages/test/']
/**
 * Compares beginnings, so an entry that ends in a slash opens its whole folder.
 */
const mayOpen = (url: string) => isLoggedIn.value || openToAll.some(start => url.startsWith(start))

/** Runs beside the first page, which doesn't wait for it. */
export function startApp() {
  tellWhatIsNotStored()
  renewDrafts()
  if (isLoggedIn.value) finishDrafts()
  // For strangers the family guard isn't even asked about a page that is closed to them.
  guardPages(url => mayOpen(url) && guardFamilyNavigation(url))
  startLifecycle(launchOptions(), {
    async launch() {
      maybeSilenceConsoleForOfficialHost(globalData.host_http)
      await launched
      void initStoreModules()
      // Launch passes over the stored decision and asks the host; show is content with one up to
      // an hour old.
      if (await checkAndShowForceUpdateModal({ forceServerCheck: true })) return
      if (phone.push) (await import('../push/push')).startPush()
    },
    async show() {
      await launched
      if (await checkAndShowForceUpdateModal()) return
      void catchUpSession()
      void reportDailyActive()
    },
    hide() {},
  })
}
