import { computed, ref, shallowReactive, type Component, type Ref } from 'vue'

export interface Route {
  path: string
  title: string
  load: () => Promise<{ default: Component }>
  /** Name of the window colours (`--w-…` of the theme) behind the page and past its ends. */
  colours: string
  /** Going back from it leaves the app. */
  quit?: boolean
  /** Pulling it down past its top reloads it. */
  pullDown?: boolean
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
  /** What the plain bar shows, and what screen readers call the page. A page may change it. */
  title: Ref<string>
  hooks: {
    back: Set<() => boolean | void>
    reachBottom: Set<() => void>
    pullDown: Set<() => unknown>
    close: Set<() => unknown>
  }
}

interface PageLayer {
  page: Page
}
export interface OverlayLayer {
  /** False keeps it open. */
  close: () => boolean | void
  /** It belongs to no page and lies over those that open later, too. */
  overAll?: boolean
  /** It takes the touches and keys of the page under it. */
  covers?: boolean
}
type Layer = PageLayer | OverlayLayer

/** Pages and open overlays, lowest first: the order in which "back" takes them away. */
export const layers = shallowReactive<Layer[]>([])
export const isPage = (layer: Layer): layer is PageLayer => 'page' in layer

export const openPages = computed(() => layers.filter(isPage).map(layer => layer.page))
export const topPage = computed(() => openPages.value.at(-1))

/** What is open over the top page, or goes on in it. */
const open = computed(() => layers.slice(layers.findLastIndex(isPage) + 1) as OverlayLayer[])
/** "Back" has something to end before the page. */
export const somethingOpen = computed(() => open.value.length > 0)
export const pageCovered = computed(() => open.value.some(({ covers }) => covers))

/** Whether the next page slides in or out. One that replaces another just takes its place. */
export const sliding = ref(false)

let lastId = 0

export const createPage = (route: Route, url: string, query: Record<string, string>, component: Component): Page => ({
  id: ++lastId,
  route,
  url,
  query,
  component,
  title: ref(route.title),
  hooks: { back: new Set(), reachBottom: new Set(), pullDown: new Set(), close: new Set() },
})

/** What still goes on in the pages that were closed, by their elements. */
export const closing = new WeakMap<Element, Promise<unknown>>()

/** Puts a page over all others. */
export function pushPage(page: Page) {
  const under = layers.findLastIndex(layer => isPage(layer) || !layer.overAll)
  layers.splice(under + 1, 0, { page })
}

/** Puts a page, or nothing, in place of all layers from one upwards. An overlay that refuses to close stays on top. */
export function replaceFrom(index: number, page?: Page) {
  const gone = layers.splice(index, layers.length, ...(page ? [{ page }] : []))
  for (const layer of gone) if (!isPage(layer) && layer.close() === false) layers.push(layer)
}

export function removeLayer(layer: Layer) {
  const index = layers.indexOf(layer)
  if (index >= 0) layers.splice(index, 1)
}

/** Runs hooks so that the failure of one, which is logged, doesn't keep the others from running. */
export function runHooks<T>(hooks: Iterable<() => T>) {
  return [...hooks].map(hook => {
    try {
      return hook()
    } catch (error) {
      console.error('[pages]', error)
    }
  })
}
