import { onScopeDispose } from 'vue'
import type { DrawnItem } from './drawStorage'

/** From the tap until the capsules roll, for how long they do, and until the won one is out. */
export const GACHA_DRAW_PREP_MS = 200
export const GACHA_DRAW_CAROUSEL_MS = 3000
export const GACHA_DRAW_POP_MS = 1000
export const GACHA_CAROUSEL_INTERVAL_MS = 120
export const GACHA_GIFT_COUNT = 6

export type MachinePhase = 'idle' | 'drawing' | 'pop'

/** Which capsule a number stands for. */
export const place = (index: number) => ((index % GACHA_GIFT_COUNT) + GACHA_GIFT_COUNT) % GACHA_GIFT_COUNT

/** The same food always comes in the same capsule. */
export function getGiftIndexForItem(item: Pick<DrawnItem, 'item_id'> | undefined, fallback = 0) {
  const id = Number(item?.item_id)
  return Number.isFinite(id) ? Math.abs(id) % GACHA_GIFT_COUNT : place(fallback)
}
export const getGiftSrc = (index: number) => `/static/appimages/lottery/gift${place(index) + 1}.png`
/** The cat with the lid of that capsule on her head. */
export const getOpenSrc = (index: number) => `/static/appimages/lottery/open${place(index) + 1}.png`

/**
 * The one clock of the draw's page: all that takes time waits here. Once the page has gone, nothing that waited goes on. It
 * runs by the timers of the platform, which a test can set.
 */
export function useClock() {
  const running = new Set<ReturnType<typeof setInterval>>()
  let stopped = false
  onScopeDispose(() => {
    stopped = true
    for (const timer of running) clearTimeout(timer)
  })
  return {
    /** Ends after so many milliseconds, or never. */
    wait: (ms: number) =>
      new Promise<void>(resolve => {
        if (!stopped) running.add(setTimeout(resolve, ms))
      }),
    /** Calls at once and again and again, counting from 0. Answers how to stop that. */
    tick(ms: number, job: (count: number) => void) {
      let count = 0
      job(count)
      const timer = setInterval(() => job(++count), ms)
      running.add(timer)
      return () => clearInterval(timer)
    },
    /** The same promise, but for somebody who may have left by then. */
    still: <T>(promise: Promise<T>) =>
      new Promise<T>((resolve, reject) => {
        promise.then(
          value => stopped || resolve(value),
          error => stopped || reject(error),
        )
      }),
  }
}
export type Clock = ReturnType<typeof useClock>

/** Goes through the foods while the machine turns. */
export const createCarouselTicker = (
  clock: Clock,
  items: readonly DrawnItem[],
  onTick: (item: DrawnItem, index: number) => void,
) =>
  items.length
    ? clock.tick(GACHA_CAROUSEL_INTERVAL_MS, count => onTick(items[count % items.length]!, count % items.length))
    : () => {}
