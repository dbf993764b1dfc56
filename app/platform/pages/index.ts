import { computed, nextTick, shallowRef } from 'vue'
import { events } from '../events'
import { followHistory, startAddress, startHistory } from './history'
import { closeLaunchScreen, launched } from '../phone/launchScreen'
import type { LaunchOptions } from '../lifecycle'
import { isReloading } from '../offline/missingParts'
import { showModal, showNotice } from '../notices'
import {
  createPage,
  isPage,
  layers,
  openPages,
  pushPage,
  removeLayer,
  replaceFrom,
  runHooks,
  sliding,
  topPage,
} from './stack'
import type { OverlayLayer, Page, Route } from './stack'
import { whenIdle } from '../whenIdle'

declare module '../events' {
  interface AppEvents {
    /** Somebody wants to leave what they see, whatever is going on there. */
    pressedBack: undefined
  }
}

export * from './pageHooks'
export { openPages, pageCovered, somethingOpen, topPage } from './stack'
export type { Page, Route } from './stack'

let routes: Route[] = []
/** The address that the app begins with, when nothing else was asked for. */
let entry = () => routes[0]!.path
let mayOpen: (url: string) => boolean = () => true
/** The page on its way. One that closes all others can't be called off, but by another such. */
const opening = shallowRef<{ url: string; closesAll: boolean }>()
const callOff = () => void (opening.value?.closesAll || (opening.value = undefined))

/** True while a page is on its way. */
export const pageOpening = computed(() => opening.value !== undefined)

/** Whoever guards the pages is asked before each is opened. */
export function guardPages(allow: (url: string) => boolean) {
  mayOpen = allow
}

/** The address of a page with its arguments, as `parseUrl` reads it. What is empty is left out. */
export function pageUrl(path: string, query: Record<string, string | number | null | undefined>) {
  const pairs = Object.entries(query).flatMap(([name, value = '']) =>
    value === null || value === '' ? [] : `${name}=${encodeURIComponent(value)}`,
  )
  return pairs.length ? `${path}?${pairs.join('&')}` : path
}

/** Cuts an address at its query and decodes the query, once. Pages never decode again. */
export function parseUrl(url: string) {
  const [path = '', search = ''] = url.split('#')[0]!.split(/\?(.*)/s)
  const query: Record<string, string> = {}
  for (const pair of search.split('&').filter(Boolean)) {
    const [name = '', value = ''] = pair.split(/=(.*)/s).map(decode)
    query[name] = value
  }
  return { path, query }
}

function decode(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Loads the page of an address and puts it in its place. False: nothing was opened. */
async function open(url: string, place: (page: Page) => void, { slides = false, closesAll = false } = {}) {
  const { path, query } = parseUrl(url)
  const route = routes.find(each => each.path === path)
  if (!route || !mayOpen(url)) return false
  const turn = (opening.value = { url, closesAll })
  try {
    const { default: component } = await route.load()
    if (opening.value !== turn) return false
    sliding.value = slides
    place(createPage(route, url, query, component))
  } catch (error) {
    console.error('[pages]', path, error)
    if (!(await isReloading()) && opening.value === turn)
      showNotice({ title: '页面加载失败，请检查网络后重试', duration: 2500 })
    return false
  } finally {
    if (opening.value === turn) opening.value = undefined
  }
  void followHistory()
  await nextTick()
  return true
}

/** Fetches a page that the next tap is likely to open, once nothing else happens. */
export async function preparePage(path: string) {
  await launched
  const route = routes.find(each => each.path === path)
  whenIdle(() => void route?.load().catch(error => console.warn('[pages]', path, error)))
}

/** Opens a page on top. A second tap opens nothing while the page is on its way; another page takes its turn. */
export async function navigateTo(url: string) {
  if (opening.value?.closesAll || opening.value?.url === url) return false
  return open(url, pushPage, { slides: true })
}

/** Replaces the top page, with whatever lies over it. */
export async function redirectTo(url: string) {
  if (opening.value?.closesAll) return false
  return open(url, page => replaceFrom(Math.max(0, layers.findLastIndex(isPage)), page))
}

/** Closes every page and opens this one. */
export const reLaunch = (url: string) => open(url, page => replaceFrom(0, page), { closesAll: true })

/** Closes the top pages. False on the last one. */
export async function navigateBack(delta = 1) {
  const pages = openPages.value
  if (pages.length < 2) return false
  const lowest = pages[Math.max(1, pages.length - Math.max(1, delta))]
  callOff()
  sliding.value = true
  replaceFrom(layers.findIndex(layer => isPage(layer) && layer.page === lowest))
  void followHistory()
  await nextTick()
  return true
}

let leaveLast: () => unknown = () => reLaunch(entry())
/** What a page's own back button does: on the last page it leads to the app's entry. */
export const leavePage = async () => (await navigateBack()) || leaveLast()

/**
 * Someone pressed "back" on the phone or in the browser. False: there is nothing left but to leave. Some browsers slide
 * the page away themselves (`slid`).
 */
export function pressBack(slid = false) {
  events.emit('pressedBack')
  if (opening.value && !opening.value.closesAll) {
    callOff()
    return true
  }
  const top = layers.at(-1)
  if (!top) return false
  if (!isPage(top)) {
    if (top.close() !== false) removeLayer(top)
    void followHistory()
    return true
  }
  if (runHooks([...top.page.hooks.back].reverse()).includes(true)) return true
  if (openPages.value.length < 2) return false
  sliding.value = !slid
  removeLayer(top)
  void followHistory()
  return true
}

function openLayer(layer: OverlayLayer) {
  layers.push(layer)
  void followHistory()
  return () => {
    removeLayer(layer)
    void followHistory()
  }
}

/**
 * Puts something over the page that "back" closes first; `overAll` when it belongs to no page. Answers how to take it
 * away again.
 */
export const openOverlay = (close: () => boolean | void, overAll = false) => openLayer({ close, overAll, covers: true })

/** The same for something that goes on in the page itself, as while several of its rows are being chosen. */
export const openMode = (end: () => void) => openLayer({ close: end })

/** How often "back" ends something before the first page. */
export const layersAbove = computed(() => Math.max(0, layers.length - 1))

/** What the app was started with: the path and arguments of a link, or of the page that was open before a reload. */
export const launchOptions = (): LaunchOptions => parseUrl(startAddress())

/** Opens the first page inside another page's frame: address and history are that page's, and so is the way out. */
export async function startFramedPages(table: Route[], first: string, leave: () => unknown) {
  routes = table
  entry = () => first
  leaveLast = leave
  return reLaunch(first)
}

/** Opens the first page: the one whose address the browser shows, else the app's entry. */
export async function startPages(table: Route[], entryOf = entry) {
  routes = table
  entry = entryOf
  startHistory({
    get depth() {
      return layers.length
    },
    get address() {
      return topPage.value && { path: topPage.value.route.path, url: topPage.value.url }
    },
    back: pressBack,
    leadHome() {
      if (topPage.value?.route.path === parseUrl(entry()).path) return false
      void reLaunch(entry())
      return true
    },
  })
  // Someone else may send the user elsewhere meanwhile.
  const started = () => topPage.value ?? opening.value
  await reLaunch(startAddress())
  while (!started() && !(await reLaunch(entry())) && !started()) {
    closeLaunchScreen()
    await showModal({ content: '页面加载失败，请检查网络后重试', showCancel: false, confirmText: '重试' })
  }
}
