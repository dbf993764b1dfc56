import { onUnmounted, ref, shallowRef, type Ref } from 'vue'
import { TABBAR_PAGE } from '../../core/ways/pageRoutes'
import { apiPost } from '../../core/requests/client'
import { sameAccount } from '../../core/session/session'
import { useAction } from '../../core/useAction'
import { phoneTraits, talkWithFrame, type Said } from '../../platform/pages/frames'
import { showNotice } from '../../platform/notices'
import { navigateBack, onPageBack, onPageClose, openMode, reLaunch } from '../../platform/pages'
import { markNotifySeen, notifySeenTs } from '../messages/notifyRows'
import { buildCommunityWebviewUrl, getCommunityWebOrigin } from './communityAddress'
import { communityDrafts, communityEntered, keepCommunityDrafts } from './communitySession'
import { shareWebpageToWeChat, type ShareRequest } from './shareWebpage'

export const COMMUNITY_WEBVIEW_CLOSE_ACTION = 'closeNativeWebView'
export const COMMUNITY_WEBVIEW_SHARE_ACTION = 'shareToWeChat'
export const COMMUNITY_CENTER_TAB_URL = `${TABBAR_PAGE}?tab=mine`

/** After so long without a word of it, the page isn't there. */
const PATIENCE = 20_000
/** How long it may go on after it was closed. */
const LONGEST_END = 90_000
/** "Back" goes on through any number of pages: those beyond have their turn when the ones above are closed. */
const MOST_ABOVE = 50

/**
 * The community's web page in a frame, and what it asks of the app. It can say that it got a code, that it is there, that
 * nobody could be signed in, that its session is over, that it closes, and that something is to be shared; the app tells it
 * whether the code is its own, and asks it to go back. Both tell each other what was looked at and what is being written.
 */
export function useCommunityFrame(frame: Ref<HTMLIFrameElement | null>, feedId?: string) {
  const address = ref<string>()
  const there = ref(false)
  const failure = shallowRef<unknown>()
  let code: string | undefined
  let waiting: ReturnType<typeof setTimeout> | undefined
  const stopWaiting = () => clearTimeout(waiting)
  const fail = () => (failure.value = new Error('社区暂时打不开，请稍后重试'))

  /** Each time with a new code: one that was used opens nothing. */
  async function open() {
    stopWaiting()
    setDepth(0)
    address.value = failure.value = undefined
    there.value = false
    try {
      const asked = { code_type: 'comm_h5' } as const
      const { token_code } = await apiPost('/account_sys/get_token_code', asked, { timeout: 15_000 })
      if (!token_code?.trim()) throw new Error('获取社区凭证失败')
      code = token_code.trim()
      address.value = buildCommunityWebviewUrl(token_code, { feedId })
      waiting = setTimeout(fail, PATIENCE)
    } catch (error) {
      failure.value = error
    }
  }

  let closing = false
  /**
   * One for each page that is open in the frame over its first. Like any page it has its entry in the browser's history,
   * made by the tap that opened it: browsers skip those that a page makes by itself.
   */
  const above: (() => void)[] = []
  function setDepth(count: number) {
    while (above.length < count) above.push(openMode(goBack))
    while (above.length > count) above.pop()!()
  }
  /** The frame may refuse, and tells how deep it is afterwards. */
  function goBack() {
    above.pop()
    if (!closing) say({ action: 'back' })
  }

  async function close(title: string) {
    if (closing) return
    closing = true
    showNotice({ title, duration: 1000 })
    if (!(await navigateBack())) await reLaunch(COMMUNITY_CENTER_TAB_URL)
  }

  const same = sameAccount()
  const drafts = ({ drafts: now }: Said) => same() && keepCommunityDrafts(now as ReturnType<typeof communityDrafts>)
  const share = useAction((asked: ShareRequest) => shareWebpageToWeChat(asked))
  let answers: Record<string, (said: Said) => unknown> = {
    // A stranger's would sign the user in as that stranger.
    code: ({ token_code }) => token_code === code && say({ action: 'enter', drafts: communityDrafts() }),
    ready() {
      stopWaiting()
      there.value = true
      failure.value = undefined
      communityEntered()
      say({ action: 'insets', ...phoneTraits() })
      say({ action: 'seen', ...notifySeenTs() })
    },
    seen: markNotifySeen,
    drafts,
    depth: ({ count }) => setDepth(Math.min(Math.max(0, Number(count) || 0), MOST_ABOVE)),
    failed() {
      stopWaiting()
      fail()
    },
    sessionExpired: () => close('社区登录已过期，请重新进入'),
    [COMMUNITY_WEBVIEW_CLOSE_ACTION]: () => close('关闭社区'),
    [COMMUNITY_WEBVIEW_SHARE_ACTION]: said =>
      share.busy ? showNotice({ title: '分享处理中，请稍后再试', duration: 2000 }) : share(said as ShareRequest),
  }
  /** The frame, once its page is closed. */
  let closed: HTMLIFrameElement | null = null
  const { say, end } = talkWithFrame(
    () => frame.value ?? closed,
    getCommunityWebOrigin(),
    said => {
      const { action } = said
      if (typeof action === 'string' && Object.hasOwn(answers, action)) answers[action]!(said)
    },
  )

  // With its last page it closes by itself.
  onPageBack(() => {
    if (!there.value || closing) return false
    say({ action: 'back' })
    return true
  })
  /** What was begun in the frame is finished there, and said here. */
  onPageClose(() => {
    const tell = ({ title, icon }: Said) =>
      showNotice({ title: String(title).slice(0, 100), icon: icon === 'success' || icon === 'error' ? icon : 'none' })
    const finished = new Promise<unknown>(resolve => {
      answers = { seen: markNotifySeen, drafts, tell, finished: resolve }
      setTimeout(resolve, there.value ? LONGEST_END : 0)
    })
    closed = frame.value
    say({ action: 'finish' })
    return finished.then(end)
  })
  onUnmounted(() => {
    stopWaiting()
    setDepth(0)
  })
  void open()
  return { address, there, failure, open }
}
