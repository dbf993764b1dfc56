import { readonly, ref } from 'vue'
import { inShell, phone } from './phone'

/** What the phone or the browser tells about itself. Lengths are CSS pixels of the app's frame. */
export interface SystemInfo {
  platform: 'ios' | 'android' | 'web'
  /** "web" in any browser; "app" inside the phone's shell. */
  runtime: 'web' | 'app'
  osName: string
  osVersion: string
  system: string
  brand: string
  deviceBrand: string
  windowWidth: number
  windowHeight: number
  screenHeight: number
  statusBarHeight: number
  safeAreaInsets: { top: number; bottom: number }
  safeArea: { bottom: number }
}

const userAgent = () => (typeof navigator === 'undefined' ? '' : navigator.userAgent)

function readSystem() {
  const text = userAgent()
  const ios = /(?:iPhone|iPad).*? OS ([\d_]+)/.exec(text)
  const android = /Android ([\d.]+)/.exec(text)
  if (ios) return { osName: 'iOS', osVersion: ios[1]!.replaceAll('_', '.') }
  if (android) return { osName: 'Android', osVersion: android[1]! }
  return { osName: /Windows|Mac OS|Linux/.exec(text)?.[0] ?? '', osVersion: '' }
}

export function systemInfo(): SystemInfo {
  const frame = typeof document === 'undefined' ? undefined : document.getElementById('app')
  const { width = 375, height = 812 } = frame?.getBoundingClientRect() ?? {}
  const style = frame && getComputedStyle(frame)
  const inset = (side: 'Top' | 'Bottom') => parseFloat(style?.[`scrollPadding${side}`] ?? '') || 0
  const [top, bottom] = [inset('Top'), inset('Bottom')]
  const { osName, osVersion } = readSystem()
  return {
    platform: phone.system ?? 'web',
    runtime: phone.system ? 'app' : 'web',
    osName,
    osVersion,
    system: `${osName} ${osVersion}`.trim(),
    brand: '',
    deviceBrand: '',
    windowWidth: width,
    windowHeight: height,
    screenHeight: height,
    statusBarHeight: top,
    safeAreaInsets: { top, bottom },
    safeArea: { bottom: height - bottom },
  }
}

/** A host on this machine is there without a network, too. A shell's app comes from there, but not its host. */
const isLocal = () =>
  typeof location !== 'undefined' && !inShell && /^(localhost|127\.0\.0\.1|\[::1\])$/.test(location.hostname)

/** A browser only knows whether there is a network, not which. */
export const networkType = () =>
  typeof navigator !== 'undefined' && navigator.onLine === false && !isLocal() ? 'none' : 'wifi'

const online = ref(networkType() !== 'none')
if (typeof window !== 'undefined')
  for (const event of ['online', 'offline']) addEventListener(event, () => (online.value = networkType() !== 'none'))

/** Whether there is a network at all, as far as the browser knows. */
export const connected = readonly(online)

/** Calls when there is a network again. Answers how to stop that. */
export function onNetworkBack(hook: () => void) {
  const listening = new AbortController()
  if (typeof window !== 'undefined') addEventListener('online', hook, { signal: listening.signal })
  return () => listening.abort()
}

/** Opens an address outside the app. False: that can't be done here. */
export function openOutside(url: string) {
  const opened = window.open(url, '_blank')
  // What opens there has no hold on the app.
  if (opened) opened.opener = null
  // An iPhone's shell hands the address on, and has no window to show for it.
  return opened !== null || phone.system === 'ios'
}

/** Puts a text on the clipboard. Where an address has no https, only the old way is left. */
export async function copyText(text: string) {
  if (navigator.clipboard) return navigator.clipboard.writeText(text)
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('复制失败，请稍后重试')
}

/** Hands a number to whatever makes calls here. */
export const callNumber = (number: string) => void location.assign(`tel:${number.replace(/[^\d+*#,]/g, '')}`)
