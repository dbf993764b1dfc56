import { showToast } from '../platform/notices'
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

/** What a family's sub-account may not open. */
export function isFamilyFeatureBlockedUrl(url = '') {
  const path = url.trim().split(/[?#]/)[0]!.replace(/^\/?/, '/')
  return blocked.some(start => path.startsWith(start))
}

let shownAt = -Infinity

/** Several taps in a row show it once. */
export function showFamilyFeatureBlockedToast(title = FAMILY_BLOCK_MESSAGE) {
  if (performance.now() - shownAt < 1000) return
  shownAt = performance.now()
  showToast({ title, duration: 1800 })
}

/** The router asks before it opens a page; features without a page of their own ask under a name of that form. */
export function guardFamilyNavigation(url: string, { message }: { message?: string } = {}) {
  if (!isFamilyMode() || !isFamilyFeatureBlockedUrl(url)) return true
  showFamilyFeatureBlockedToast(message)
  return false
}
