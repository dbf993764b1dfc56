import {
  computed,
  inject,
  nextTick,
  onMounted,
  onUnmounted,
  provide,
  shallowReactive,
  shallowRef,
  watch,
  type Component,
  type InjectionKey,
} from 'vue'
import { appShown } from './lifecycle'
import { followHistory, startHistory } from './history'

export interface Route {
  path: string
  title: string
  load: () => Promise<{ default: Component }>
  /** Name of the window colours (`--w-…` of the theme) behind the page and past its ends. */
  colours: string
  /** Going back from it leaves the app. */
  quit?: boolean
  /** White text in the phone's status bar. */
  lightStatus?: boolean
  /** Pulling it down past its top reloads it. */
  pullDown?: boolean
  /** It stretches past its ends. */
  bounce?: boolean
  /** False: a swipe from the screen's edge doesn't go back. */
  swipeBack?: boolean
  /** The router draws a plain bar with the title; other pages draw their own. */
  plainBar?: boolean
}

export interface Page {
  id: number
  route: Route
  /** Path and query, as it was opened. */
  url: string
  query: Record<string, string>
  component: Component
}

interface PageLayer {
  page: Page
}
interface OverlayLayer {
  /** False keeps it open. */
  close: () => boolean | void
}

/** Pages and open overlays, lowest first: the order in which "back" takes them away. */
const layers = shallowReactive<(PageLayer | OverlayLayer)[]>([])
const isPage = (layer: PageLayer | OverlayLayer): layer is PageLayer => 'page' in layer

export const openPages = computed(() => layers.filter(isPage).map(layer => layer.page))
export const topPage = computed(() => openPages.value.at(-1))

/** Something lies over the top page and takes its touches and keys. */
export const pageCovered = computed(() => layers.length > 0 && !isPage(layers.at(-1)!))

let routes: Route[] = []
let mayOpen: (url: string) => boolean = () => true
let lastId = 0
const opening = shallowRef<symbol>()

/** True while a page is on its way. */
export const pageOpening = computed(() => opening.value !== undefined)

/** Whoever guards the pages is asked before each is opened. */
export function guardPages(allow: (url: string) => boolean) {
  mayOpen = allow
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
async function open(url: string, place: (layer: PageLayer) => void) {
  const { path, query } = parseUrl(url)
  const route = routes.find(each => each.path === path)
  if (!route || !mayOpen(url)) return false
  const turn = (opening.value = Symbol(path))
  try {
    const { default: component } = await route.load()
    if (opening.value !== turn) return false
    place({ page: { id: ++lastId, route, url, query, component } })
    void followHistory()
    await nextTick()
    return true
  } catch (error) {
    console.error('[pages]', path, error)
    return false
  } finally {
    if (opening.value === turn) opening.value = undefined
  }
}

/** Opens a page on top. A second tap while one is on its way opens nothing. */
export async function navigateTo(url: string) {
  if (opening.value) return false
  return open(url, layer => layers.push(layer))
}

/** Replaces the top page, with whatever lies over it. */
export const redirectTo = (url: string) =>
  open(url, layer => layers.splice(Math.max(0, layers.findLastIndex(isPage)), layers.length, layer))

/** Closes every page and opens this one. */
export const reLaunch = (url: string) => open(url, layer => layers.splice(0, layers.length, layer))

/** Closes the top pages. False on the last one. */
export async function navigateBack(delta = 1) {
  const pages = openPages.value
  if (pages.length < 2 || opening.value) return false
  const first = pages[Math.max(1, pages.length - delta)]
  layers.splice(layers.findIndex(layer => isPage(layer) && layer.page === first))
  void followHistory()
  await nextTick()
  return true
}

/** Someone pressed "back" on the phone or in the browser. False: there is nothing left but to leave. */
export function pressBack() {
  const top = layers.at(-1)
  if (!top) return false
  if (!isPage(top)) {
    if (top.close() !== false) remove(top)
    return true
  }
  for (const claim of [...(backHooks.get(top.page.id) ?? [])].reverse()) if (claim()) return true
  if (openPages.value.length < 2) return false
  layers.pop()
  return true
}

function remove(layer: PageLayer | OverlayLayer) {
  const index = layers.indexOf(layer)
  if (index >= 0) layers.splice(index, 1)
}

/** Puts something over the page that "back" closes first. Answers how to take it away again. */
export function openOverlay(close: OverlayLayer['close']) {
  const layer = { close }
  layers.push(layer)
  void followHistory()
  return () => {
    remove(layer)
    void followHistory()
  }
}

/** Opens the first page: the one whose address the browser shows, else the app's entry. */
export async function startPages(table: Route[]) {
  routes = table
  const start = startHistory({
    get depth() {
      return layers.length
    },
    get address() {
      return topPage.value ? { path: topPage.value.route.path, url: topPage.value.url } : undefined
    },
    back: pressBack,
  })
  const entry = table.find(route => route.quit) ?? table[0]!
  if (!(start && (await reLaunch(start)))) await reLaunch(entry.path)
}

// What a page, and any component inside it, can ask and hear.

const pageKey: InjectionKey<Page> = Symbol('page')
type BackHook = () => boolean | void
const backHooks = new Map<number, Set<BackHook>>()

export const providePage = (page: Page) => provide(pageKey, page)

export function usePage() {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage() belongs in a page or a component inside one')
  return {
    ...page,
    isTop: computed(() => topPage.value === page),
    /** On top, and the app in front. */
    shown: computed(() => topPage.value === page && appShown.value),
  }
}

/** Whether what asks may be seen: its page is on top, or it belongs to no page. */
export function useOnTop() {
  const page = inject(pageKey, undefined)
  return computed(() => !page || topPage.value === page)
}

/** Runs with the page's arguments, before the page is first drawn. */
export const onPageLoad = (hook: (query: Record<string, string>) => void) => hook(usePage().query)

/** Runs at once and each time the page comes back to the top or the app to the front. */
export function onPageShow(hook: () => void) {
  const { shown } = usePage()
  watch(shown, now => now && hook(), { immediate: true, flush: 'post' })
}

export function onPageHide(hook: () => void) {
  const { shown } = usePage()
  watch(shown, now => now || hook(), { flush: 'post' })
}

/** Runs once the page has been drawn. */
export const onPageReady = (hook: () => void) => onMounted(() => void nextTick(hook))

export const onPageUnload = (hook: () => void) => onUnmounted(hook)

/** Hears "back" before the page closes; answers true to stay. */
export function onPageBack(hook: BackHook) {
  const { id } = usePage()
  const hooks = backHooks.get(id) ?? new Set()
  backHooks.set(id, hooks.add(hook))
  onUnmounted(() => {
    hooks.delete(hook)
    if (!hooks.size) backHooks.delete(id)
  })
}
