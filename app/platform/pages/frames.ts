import { phone } from '../phone'

/** Whatever one page tells another: `action` says what is wanted. */
export interface Said {
  action?: unknown
  [field: string]: unknown
}

function listen(origin: string, from: () => Window | null | undefined, hear: (said: Said) => void) {
  const take = ({ source, origin: sender, data }: MessageEvent) => {
    if (source && source === from() && sender === origin) hear(Object(data) as Said)
  }
  addEventListener('message', take)
  return () => removeEventListener('message', take)
}

/** Talks with the page in a frame, as long as it is of that origin. */
export function talkWithFrame(frame: () => HTMLIFrameElement | null, origin: string, hear: (said: Said) => void) {
  const inside = () => frame()?.contentWindow
  return { say: (what: Said) => inside()?.postMessage(what, origin), end: listen(origin, inside, hear) }
}

/** What a page in a frame may do, beside what it does with itself: open windows, but never lead the app's own elsewhere. */
export const FRAMED =
  'allow-scripts allow-same-origin allow-forms allow-downloads allow-popups allow-popups-to-escape-sandbox'

/** Opens a page that nobody sees, until it says anything. Answers whether it did. */
export function visitUnseen(url: string, patience: number) {
  const frame = document.createElement('iframe')
  frame.hidden = true
  frame.sandbox.add(...FRAMED.split(' '))
  frame.src = url
  return new Promise<boolean>(resolve => {
    const leave = (heard: boolean) => {
      clearTimeout(timer)
      end()
      frame.remove()
      resolve(heard)
    }
    const timer = setTimeout(leave, patience, false)
    const { end } = talkWithFrame(
      () => frame,
      new URL(url).origin,
      () => leave(true),
    )
    document.body.append(frame)
  })
}

export const isFramed = () => parent !== window

/** For a page in a frame: talks with the one around it. Nothing, where there is none or it isn't the one that is meant. */
export function talkAround(isMeant: (origin: string) => boolean, hear: (said: Said) => void) {
  // An iPhone's shell isn't named as the page that led here.
  const origin = location.ancestorOrigins?.[0] ?? (document.referrer && new URL(document.referrer).origin)
  if (!isFramed() || !origin || !isMeant(origin)) return
  listen(origin, () => parent, hear)
  return (what: Said) => parent.postMessage(what, origin)
}

/** What a frame's address says behind its #. It is read once, and then no longer there. */
export function takeHash() {
  const { hash } = location
  history.replaceState(null, '', location.pathname)
  return hash.slice(1)
}

/** What a frame isn't told by itself: in whose shell it is, and how much of the screen's ends belongs to the phone. */
export function phoneTraits() {
  const { scrollPaddingTop, scrollPaddingBottom } = getComputedStyle(document.querySelector('#app')!)
  return { top: scrollPaddingTop, bottom: scrollPaddingBottom, system: phone.system }
}
export function takeTraits({ top, bottom, system }: Said) {
  const { style } = document.documentElement
  style.setProperty('--inset-top', String(top))
  style.setProperty('--inset-bottom', String(bottom))
  phone.system = system as typeof phone.system
}
