import { globalData } from '../../core/requests/globalData'
import { isAppProduction } from '../../core/requests/apiHost'
import { pageUrl } from '../../platform/pages'
import { TABBAR_PAGE } from '../../core/ways/pageRoutes'

/** Asks the community's page to open a feed first. */
export const FEED_H5_OPEN_KEY = 'feed_open'
/** Asks it to forget whoever is signed in there. */
export const SIGN_OUT_KEY = 'sign_out'
export const COMMUNITY_HASH_ENTRY = '/#/pages/sso/tabiro_feed'
export const COMMUNITY_FEED_LIST_HASH = '/#/pages/feed/list'

/** A local host has the community's pages at its next port. */
function nextPort(host: string) {
  const url = new URL(host, 'http://localhost')
  url.port = String(Number(url.port || (url.protocol === 'https:' ? 443 : 80)) + 1)
  return url.origin
}

/** Where the community's pages lie. */
export function getCommunityWebOrigin() {
  const { VITE_COMMUNITY_WEB_ORIGIN_PROD: prod, VITE_COMMUNITY_WEB_ORIGIN_TEST: test } = import.meta.env
  const { host_http } = globalData
  return (isAppProduction(host_http) && prod) || test || nextPort(host_http)
}

/**
 * Whether a page around the community's is the app: it lies with these pages, with its host or its site, or comes from the
 * phone itself.
 */
export function isApp(origin: string) {
  const { host_http, site } = globalData
  const places = [host_http, site].map(address => new URL(address, location.href).hostname)
  return [location.hostname, 'localhost', ...places].includes(new URL(origin).hostname)
}

/** Where the app shows what somebody wanted to see who opened the community's page by itself. */
export const addressInApp = (feedId?: string) =>
  globalData.site + pageUrl(feedId ? '/s/feed' : TABBAR_PAGE, { feed_id: feedId })

/** The page that lets somebody in by a code, and opens a feed if one is named. */
export function buildCommunityWebviewUrl(tokenCode = '', { feedId = '' }: { feedId?: string } = {}) {
  const query = { token_code: tokenCode.trim(), [FEED_H5_OPEN_KEY]: feedId.trim() }
  return getCommunityWebOrigin() + pageUrl(COMMUNITY_HASH_ENTRY, query)
}
