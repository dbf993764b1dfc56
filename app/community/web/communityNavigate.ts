import { globalData } from '../../core/requests/globalData'
import { redirectToLogin } from '../../core/session/currentUser'
import { guardFamilyNavigation } from '../../core/session/familyGuard'
import { isLoggedIn } from '../../core/session/session'
import { openFromOutside } from '../../core/start/pendingPage'
import { events } from '../../platform/events'
import type { LaunchOptions } from '../../platform/lifecycle'
import { showNotice } from '../../platform/notices'
import { navigateTo, pageUrl } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { buildFeedDetailUrl } from '../discoverRoutes'
import { FEED_H5_OPEN_KEY } from './communityAddress'
import { leaveCommunity } from './communitySession'

declare module '../../platform/storage' {
  interface StoredValues {
    /** A feed that somebody shared waits for a sign-in. */
    pending_feed_id: string
  }
}

export const COMMUNITY_WEB_PAGE = '/pages/common/webview/webview-community'
export const FEED_PENDING_STORAGE_KEY = 'pending_feed_id'
const FEED_QUERY_KEY = 'feed_id'
/** A link may arrive by several ways at once. */
const JUST_NOW = 2500

events.on('accountChanged', () => isLoggedIn.value || void leaveCommunity())

/** Opens the community, over it a feed if one is named. Answers whether it did. */
export async function openCommunity({ feedId = '', navigate = navigateTo } = {}) {
  if (!guardFamilyNavigation(COMMUNITY_WEB_PAGE)) return false
  if (!isLoggedIn.value || !globalData.host_http) {
    showNotice({ title: isLoggedIn.value ? '服务未就绪' : '请先登录' })
    return false
  }
  return navigate(pageUrl(COMMUNITY_WEB_PAGE, { [FEED_H5_OPEN_KEY]: feedId.trim() }))
}

export const getPendingFeedId = () => storage.get(FEED_PENDING_STORAGE_KEY)?.trim() ?? ''
export const clearPendingFeedId = () => storage.remove(FEED_PENDING_STORAGE_KEY)
export function setPendingFeedId(feedId: string) {
  if (feedId.trim()) storage.set(FEED_PENDING_STORAGE_KEY, feedId.trim())
}

let opened = { feed: '', at: -Infinity }

/** Leads to a feed that somebody shared; a stranger by way of the sign-in page. */
export async function routeFeedDeepLink(feedId: string, { source = 'unknown' } = {}) {
  const feed = feedId.trim()
  if (!feed || (feed === opened.feed && performance.now() - opened.at < JUST_NOW)) return
  console.info('[feed-deeplink]', source, feed)
  if (!isLoggedIn.value) {
    setPendingFeedId(feed)
    await redirectToLogin()
    return
  }
  opened = { feed, at: performance.now() }
  await openFromOutside(buildFeedDetailUrl(feed))
}

/** The link of a feed: it waits until somebody is signed in and sees the app. */
export function keepSharedFeed({ path, query }: LaunchOptions) {
  if (!/^\/s\/feed\/?$/.test(path)) return false
  setPendingFeedId(query[FEED_QUERY_KEY] ?? '')
  return true
}

/** For each show of the tab container: opens the feed that waited for it. */
export async function openPendingFeed(source = 'pending') {
  const feed = getPendingFeedId()
  if (!feed || !isLoggedIn.value) return
  clearPendingFeedId()
  await routeFeedDeepLink(feed, { source })
}
export const consumePendingFeedDeepLinkAfterLogin = () => openPendingFeed('login-pending')
export const resumePendingFeedDeepLinkIfNeeded = () => openPendingFeed('app-resume-pending')
