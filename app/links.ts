import { whenDevicePrivacyAgreed } from './account/devicePrivacy'
import { keepInvitation } from './account/invitations'
import { reportChannelCode, savePendingChannelCode } from './account/origin/channelCode'
import { savePendingTencentClickId } from './account/origin/clickId'
import { findIn } from './account/origin/findIn'
import { startInstallTrace } from './account/origin/installTrace'
import { keepSharedFeed, resumePendingFeedDeepLinkIfNeeded, routeFeedDeepLink } from './community/web/communityNavigate'
import { globalData } from './core/requests/globalData'
import { LOGIN_PAGE } from './core/ways/pageRoutes'
import { redirectToLogin } from './core/session/currentUser'
import { isLoggedIn } from './core/session/session'
import { openPendingPage } from './core/start/pendingPage'
import { webAddress } from './core/files/webAddress'
import { keepGift } from './gifts/orders/giftLink'
import type { LaunchOptions } from './platform/lifecycle'
import { launchOptions, parseUrl } from './platform/pages'
import { phone } from './platform/phone'

/**
 * What opens the app from outside. A link holds an invitation, a gift, a shared feed or a promotion: each is kept until
 * somebody is signed in and sees the home page, which opens it. So it is the same in a browser, where the app begins with
 * the link, and on a phone, where it may be running already.
 */
export async function startLinks() {
  reportChannelCode()
  const { links, wechat } = phone
  if (!links) return void keep(launchOptions())
  const first = read(await links.launch().catch(() => undefined))
  if (first) keep(first)
  links.listen(url => void handleIncomingUniversalLink(url))
  wechat?.addListener?.('opened', data => void arrived('wechat-open-tag', data))
  whenDevicePrivacyAgreed(() => {
    startInstallTrace(arrived).catch(error => console.warn('[ShareTrace]', error))
  })
}

/** Keeps what a link holds. True when it leads somewhere. */
function keep(link: LaunchOptions) {
  savePendingChannelCode(findIn(link.query, 'channel_code'))
  savePendingTencentClickId(findIn(link.query, 'gdt_vid', 'qz_gdt'))
  const kept = [keepInvitation(link), keepGift(link), keepSharedFeed(link)]
  return kept.includes(true) || link.path.endsWith(LOGIN_PAGE)
}

/** A phone may tell of the link that opened the app once more. */
const JUST_NOW = 3000
let last = { url: '', at: -Infinity }

/**
 * A phone hands over whatever it is given: only a link to the maker's own web host counts, and only once. An Android phone
 * knows ours by a scheme that stands in its place.
 */
function read(url = '') {
  const address = webAddress(url.replace(/^tabiro:\/*/, `${globalData.site}/`))
  if (!address || new URL(address).origin !== new URL(globalData.site).origin) return
  const again = address === last.url && performance.now() - last.at < JUST_NOW
  last = { url: address, at: performance.now() }
  return again ? undefined : parseUrl(address.slice(new URL(address).origin.length))
}

/**
 * One comes while the app is running: it opens over what is there, where somebody may be writing. An invitation means
 * nothing to whoever is here already.
 */
async function handleIncomingUniversalLink(url: string) {
  const link = read(url)
  if (!link || !keep(link)) return
  if (!isLoggedIn.value) return void redirectToLogin()
  await openPendingPage()
  await resumePendingFeedDeepLinkIfNeeded()
}

/** What another app, or the install, says of how somebody came here. False when that is nothing. */
function arrived(source: string, data: unknown) {
  const code = findIn(data, 'channel_code')
  const feed = findIn(data, 'feed_id', 'feedId')
  savePendingChannelCode(code)
  if (feed) void routeFeedDeepLink(feed, { source })
  else if (code && !isLoggedIn.value) void redirectToLogin()
  return Boolean(code || feed)
}
