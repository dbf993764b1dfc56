import { pageUrl, parseUrl } from '../../platform/pages'
import { getCommunityWebOrigin } from '../web/communityAddress'
import { COMMUNITY_WEBVIEW_SHARE_ACTION } from '../web/useCommunityFrame'

/** The page on the web by which a feed is shared. It leads into the app. */
export function buildFeedShareLandingUrl(feedId = '') {
  const feed = feedId.trim()
  return pageUrl(`${getCommunityWebOrigin()}/s/feed`, { feed_id: feed })
}

/** A wish to share that a web page wrote into an address, for lack of another way to say it; null when it is none. */
export function parseSharePayloadFromNativeUrl(url: string) {
  const { scene = 'session', title = '', description = '', url: page = '', imageUrl = '' } = parseUrl(url).query
  if (!url.includes('__community_native_share__') || !page) return null
  return { action: COMMUNITY_WEBVIEW_SHARE_ACTION, scene, title, description, url: page, imageUrl }
}
