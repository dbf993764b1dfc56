import { createApp, watch } from 'vue'
import './ui/text/letters.css'
import './ui/theme.css'
import './ui/frame.css'
import App from './App.vue'
import { communityRoutes } from './communityRoutes'
import { buildFeedDetailUrl, DISCOVER_FEED_PAGE } from './community/discoverRoutes'
import { markNotifySeen, notifySeenTs } from './community/messages/notifyRows'
import { addressInApp, FEED_H5_OPEN_KEY, isApp, SIGN_OUT_KEY } from './community/web/communityAddress'
import { apiPost } from './core/requests/client'
import { logout, signIn } from './core/session/accounts'
import { credential, isLoggedIn } from './core/session/session'
import { initUserState } from './core/profile/userStore'
import { draftsBy, putDrafts } from './core/writing/keptDrafts'
import { finishDrafts } from './core/writing/unfinished'
import { allWritten, isWriting } from './core/writing/keeper'
import { closeLaunchScreen, startLaunchScreen } from './platform/phone/launchScreen'
import { events } from './platform/events'
import { notices } from './platform/notices'
import { isFramed, takeHash, takeTraits, talkAround, type Said } from './platform/pages/frames'
import { keepFocus } from './platform/focus'
import { mendMissingParts } from './platform/offline/missingParts'
import { layersAbove, navigateTo, parseUrl, pressBack, startFramedPages } from './platform/pages'
import { openStorage, storageSaved } from './platform/storage'
import { hideBrokenPictures } from './ui/media/brokenPictures'
import { startTypeface } from './ui/text/typeface'

/**
 * The community as a web page of its own, in a frame of the app: its pages and nothing else. Whoever is signed in there
 * comes in by a code. Anybody can make an address with a code in it, so it counts only where the app says that it is its
 * own, and outside of the app there is nothing to see here.
 */
const close = () => say?.({ action: 'closeNativeWebView' })
let enter = (_drafts?: unknown) => {}
const mayEnter = new Promise<unknown>(resolve => (enter = resolve))
const PATIENCE = 60_000
const hears: Record<string, (said: Said) => void> = {
  enter: ({ drafts }) => enter(drafts),
  insets: takeTraits,
  seen: markNotifySeen,
  /** It is out of sight by now, and goes when all is written. What there is to say of that, the app says. */
  async finish() {
    const tell = () => notices.toast && say?.({ action: 'tell', ...notices.toast })
    watch(() => notices.toast?.id, tell, { flush: 'sync' })
    do {
      await allWritten(PATIENCE)
      // How it ended is said right after.
      await new Promise(resolve => setTimeout(resolve, 100))
    } while (isWriting())
    say?.({ action: 'finished' })
  },
  // With the last page the frame goes.
  back() {
    if (!pressBack()) close()
    tellDepth()
  },
}
const say = talkAround(isApp, said => hears[String(said.action)]?.(said))

const tellDepth = () => say?.({ action: 'depth', count: layersAbove.value })

/** Opened by a reload, it goes on with the session that it has. */
async function comeIn(token_code?: string) {
  if (!token_code) return
  say?.({ action: 'code', token_code })
  // An app from before an update doesn't answer that. Where the browser names it as the one that led here, nobody has to.
  const { origin } = new URL(document.referrer || location.href)
  if (origin !== location.origin && isApp(origin)) setTimeout(enter, 2000)
  const drafts = await mayEnter
  const { token, phonenumber } = await apiPost('/account_sys/open_by_token_code', { token_code })
  if (token !== credential()) signIn(token, phonenumber)
  putDrafts(credential(), Object(drafts) as ReturnType<typeof draftsBy>)
}

/** Nobody is signed in here any more. */
async function forget(action: string) {
  logout()
  await storageSaved()
  say?.({ action })
}

async function start() {
  const { query } = parseUrl(takeHash())
  if (!isFramed()) return location.replace(addressInApp(query[FEED_H5_OPEN_KEY]))
  if (!say) return
  startLaunchScreen()
  void startTypeface()
  hideBrokenPictures()
  keepFocus()
  mendMissingParts()
  await openStorage()
  if (query[SIGN_OUT_KEY]) return forget('signedOut')
  createApp(App).mount('#app')
  try {
    await comeIn(query.token_code)
  } catch (error) {
    console.warn('[community]', error)
    // Whoever was here last may be somebody else.
    return forget('failed')
  }
  const end = () => say({ action: 'sessionExpired' })
  if (!isLoggedIn.value) return end()
  // Also when it is somebody else's from now on, whom another tab has let in.
  events.on('accountChanged', end)
  void initUserState()
  const drafts = () => isLoggedIn.value && draftsBy(credential())
  watch(drafts, now => now && say({ action: 'drafts', drafts: now }), { immediate: true })
  finishDrafts()
  await startFramedPages(communityRoutes, DISCOVER_FEED_PAGE, close)
  watch(layersAbove, tellDepth)
  watch(notifySeenTs, seen => say({ action: 'seen', ...seen }))
  if (query[FEED_H5_OPEN_KEY]) await navigateTo(buildFeedDetailUrl(query[FEED_H5_OPEN_KEY]))
  closeLaunchScreen()
  say({ action: 'ready' })
}
void start()
