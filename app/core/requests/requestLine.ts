import { events } from '../../platform/events'
import { hideLoading, showLoading } from '../../platform/notices'
import { repeatWhileShown } from '../time/repeatWhileShown'

interface Running {
  abort: () => void
  since: number
  /** It holds the loading overlay up. */
  loading: boolean
}

const running = new Map<string, Running>()
const waiting: { start: () => void; cancel: () => void }[] = []
let loadingCount = 0
let timeout = 30_000
let most = 10
let cleanupInterval = 60_000
let maxRequestAge = 300_000
let endCleanup: (() => void) | undefined

function stop(id: string) {
  const request = running.get(id)
  request?.abort()
  ApiInterceptorState.removeRequest(id)
  return request !== undefined
}

// What goes on keeps nobody from what they turn to meanwhile.
events.on('pressedBack', () => {
  for (const request of running.values()) request.loading = false
  ApiInterceptorState.resetLoading()
})

/** The requests that are on their way, those that wait for their turn, and the loading overlay that they share. */
export const ApiInterceptorState = Object.freeze({
  getLoadingCount: () => loadingCount,
  /** The first one's title stays until the last one is done. */
  incrementLoading(title = '加载中...') {
    if (++loadingCount === 1) showLoading(title)
    return loadingCount
  },
  decrementLoading() {
    if (loadingCount && --loadingCount === 0) hideLoading()
    return loadingCount
  },
  resetLoading() {
    if (loadingCount) hideLoading()
    loadingCount = 0
  },

  getTimeout: () => timeout,
  setTimeout: (ms: number) => void (timeout = ms),

  registerRequest(id: string, abort: () => void, loading = false) {
    running.set(id, { abort, since: Date.now(), loading })
    if (!endCleanup) ApiInterceptorState.startCleanup()
  },
  /** It is over; the next in line may start. */
  removeRequest(id: string) {
    const request = running.get(id)
    if (!request) return
    running.delete(id)
    // First, so that the overlay doesn't blink between two.
    ApiInterceptorState.processQueue()
    if (request.loading) ApiInterceptorState.decrementLoading()
  },
  cancelRequest: stop,
  /** Those that wait in line are cancelled too. */
  cancelAllRequests() {
    for (const { cancel } of waiting.splice(0)) cancel()
    for (const id of running.keys()) stop(id)
    ApiInterceptorState.resetLoading()
  },

  getActiveRequestCount: () => running.size,
  getConcurrentRequestCount: () => running.size,
  getMaxConcurrentRequests: () => most,
  setMaxConcurrentRequests: (count: number) => void (most = count),
  addToQueue: (start: () => void, cancel: () => void) => void waiting.push({ start, cancel }),
  processQueue() {
    while (waiting.length && running.size < most) waiting.shift()!.start()
  },

  /** Ends what has lived too long, and the oldest where there are far too many. */
  performCleanup() {
    const oldest = [...running].sort(([, one], [, other]) => one.since - other.since)
    const tooMany = running.size > 100 ? running.size - 50 : 0
    oldest.forEach(([id, { since }], index) => {
      if (index < tooMany || Date.now() - since > maxRequestAge) stop(id)
    })
  },
  startCleanup() {
    endCleanup?.()
    endCleanup = repeatWhileShown(ApiInterceptorState.performCleanup, cleanupInterval, '请求清理定时器')
  },
  stopCleanup() {
    endCleanup?.()
    endCleanup = undefined
  },
  setCleanupInterval(ms: number) {
    cleanupInterval = ms
    if (endCleanup) ApiInterceptorState.startCleanup()
  },
  setMaxRequestAge: (ms: number) => void (maxRequestAge = ms),
  getCleanupStats: () => ({
    activeRequestCount: running.size,
    cleanupInterval,
    maxRequestAge,
    isCleanupRunning: endCleanup !== undefined,
  }),
})
