import { checkAndShowForceUpdateModal } from '../core/start/appUpdateService'
import { redirectToLogin } from '../core/session/currentUser'
import { preloadEntryCdn } from '../core/options/entryCdnPreload'
import { consumeFamilySwitchPendingRefresh } from '../core/session/familyMode'
import { checkTokenAndAutoLogin } from '../core/profile/refreshSession'
import { isLoggedIn } from '../core/session/session'
import { closeLaunchScreen, launched } from '../platform/phone/launchScreen'
import { petStore } from '../pets/petStore'

/** A stranger waits no longer than this for the option lists before the sign-in page comes. */
const LONGEST = 8000

/** What happens once behind a new tab container. It stops when the container is gone, which `alive` tells. */
export async function startContainer(alive: () => boolean) {
  // Known pets are seen at once, and the host is asked afterwards.
  if (petStore.loaded) await launched
  if ((await checkAndShowForceUpdateModal()) || !alive()) return
  const lists = preloadEntryCdn()
  if (!isLoggedIn.value) {
    await Promise.race([lists, new Promise(resolve => setTimeout(resolve, LONGEST))])
    if (alive() && !isLoggedIn.value) await redirectToLogin()
    return
  }
  void checkTokenAndAutoLogin()
  await petStore.refresh().catch(error => console.warn('[pets]', error))
  if (!alive() || !isLoggedIn.value) return
  closeLaunchScreen()
  await preloadInventoryDataOnce()
}

/** The forms offer the household's supplies: a device that has none yet fetches them before anybody asks. */
export async function preloadInventoryDataOnce() {
  const asked = consumeFamilySwitchPendingRefresh()
  try {
    const { stockStore } = await import('../stock/stockStore')
    if (asked || !stockStore.items.length) await stockStore.refresh()
  } catch (error) {
    console.warn('[stock]', error)
  }
}
