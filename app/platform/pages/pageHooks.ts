import { computed, inject, nextTick, onMounted, onUnmounted, provide, watch, type App, type InjectionKey } from 'vue'
import { appShown } from '../lifecycle'
import { events } from '../events'
import { openPages, pageCovered, runHooks, topPage, type Page } from './stack'

// What a page, and any component inside it, can ask and hear. Order: load, show, ready; then hide and show in turns;
// unload at the end, without a hide before it.

const pageKey: InjectionKey<Page> = Symbol('page')

/** To all that a component holds; or to an app of its own, which then belongs to the page. */
export const providePage = (page: Page, app?: App) => void (app ? app.provide(pageKey, page) : provide(pageKey, page))

function ownPage() {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage() belongs in a page or a component inside one')
  return page
}

export function usePage() {
  const page = ownPage()
  return {
    ...page,
    isTop: computed(() => topPage.value === page),
    /** On top, with nobody asked anything above it. Only then may a page close itself: whoever has left isn't sent anywhere. */
    isFree: () => topPage.value === page && !pageCovered.value,
    /** Not closed yet: its user may come back to it. */
    isOpen: () => openPages.value.includes(page),
    /** On top, and the app in front. */
    shown: computed(() => topPage.value === page && appShown.value),
    /** For the page's frame: its content was scrolled to the end. */
    reachBottom: () => void runHooks(page.hooks.reachBottom),
    /** For the page's frame: it was pulled down. Ends when all that listen are done. */
    async pullDown() {
      for (const end of await Promise.allSettled(runHooks(page.hooks.pullDown)))
        if (end.status === 'rejected') console.error('[pages]', end.reason)
    },
  }
}

/** Whether what asks belongs to a page. */
export const useInPage = () => inject(pageKey, undefined) !== undefined

/** Whether what asks may be seen: its page is on top, or it belongs to no page. */
export function useOnTop() {
  const page = inject(pageKey, undefined)
  return computed(() => !page || topPage.value === page)
}

/** Runs with the page's arguments, before the page is first drawn. */
export const onPageLoad = (hook: (query: Record<string, string>) => void) => hook(ownPage().query)

declare module '../events' {
  interface AppEvents {
    /** Something that was begun before the app was closed has reached the host, after the pages asked what there is. */
    finishedLater: undefined
  }
}

/** Runs at once, each time the page comes back to the top or the app to the front, and when it may show too little. */
export function onPageShow(hook: () => void) {
  const { shown } = usePage()
  watch(shown, now => now && hook(), { immediate: true, flush: 'post' })
  onUnmounted(events.on('finishedLater', () => shown.value && hook()))
}

export function onPageHide(hook: () => void) {
  const { shown } = usePage()
  watch(shown, now => now || hook(), { flush: 'post' })
}

/** Runs once the page has been drawn. */
export const onPageReady = (hook: () => void) => onMounted(() => void nextTick(hook))

export const onPageUnload = (hook: () => void) => onUnmounted(hook)

function listen<T>(hooks: Set<T>, hook: T) {
  hooks.add(hook)
  onUnmounted(() => hooks.delete(hook))
}

/** Runs when the page closes. Until what it answers has ended, its elements stay, out of sight: so does a frame. */
export const onPageClose = (hook: () => unknown) => listen(ownPage().hooks.close, hook)

/** Hears "back" before the page closes; answers true to stay. */
export const onPageBack = (hook: () => boolean | void) => listen(ownPage().hooks.back, hook)

/** Runs when the page's content has been scrolled to its end: time to load more. */
export const onReachBottom = (hook: () => void) => listen(ownPage().hooks.reachBottom, hook)

/** Runs when the page was pulled down. The refresh ends by itself with the promise that the hook answers. */
export const onPullDownRefresh = (hook: () => unknown) => listen(ownPage().hooks.pullDown, hook)
