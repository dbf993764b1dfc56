import { showNotice } from '../../platform/notices'
import { leavePage, topPage } from '../../platform/pages'
import { isFamilyMode } from './session'

export const FAMILY_BLOCK_MESSAGE = '家庭子账号暂不支持该功能'

const blocked = [
  '/pages/pet-create/pet-create',
  '/pages/pet-manage/pet-manage',
  '/package_vip/pet-paper/',
  '/pages/mailbox/mailbox',
  '/pages/common/webview/webview-community',
  '/package_discover/',
  '/pages/settings/',
  '/pages/address/',
  '/pages/redeem-invite/',
  '/pages/redeem-gifts/',
  '/pages/notification-settings/',
  // No page: the name under which the me page asks for a rating.
  '/pages/app-store-review/',
  '/package_accounting/pages/vuzurezo/',
]

const pathOf = (url: string) => url.trim().split(/[?#]/)[0]!.replace(/^\/?/, '/')

/** What a family's sub-account may not open. */
export const isFamilyFeatureBlockedUrl = (url = '') => blocked.some(start => pathOf(url).startsWith(start))

let shownAt = -Infinity

/** Several taps in a row show it once. */
export function showFamilyFeatureBlockedToast(title = FAMILY_BLOCK_MESSAGE) {
  if (performance.now() - shownAt < 1000) return
  shownAt = performance.now()
  showNotice({ title, duration: 1800 })
}

/** The router asks before it opens a page; features without a page of their own ask under a name of that form. */
export function guardFamilyNavigation(url: string, { message }: { message?: string } = {}) {
  if (!isFamilyMode() || !isFamilyFeatureBlockedUrl(url)) return true
  showFamilyFeatureBlockedToast(message)
  return false
}

let leaving: ReturnType<typeof setTimeout> | undefined

/** For a page that is open already: false when the account may not see it, and then it closes once that was read. */
export function guardFamilyPageAccess(url: string, options?: { message?: string }) {
  if (guardFamilyNavigation(url, options)) return true
  clearTimeout(leaving)
  leaving = setTimeout(() => topPage.value?.route.path === pathOf(url) && void leavePage(), 350)
  return false
}
