import { repeatWhileShown } from '../core/time/repeatWhileShown'
import { credential } from '../core/session/session'
import { events } from '../platform/events'

const LIFETIME = 5 * 60_000
const MOST = 100
const SWEEP = 2 * 60_000

/** In memory, the oldest first. */
const replies = new Map<string, { data: unknown; timestamp: number }>()
let endCleanup: (() => void) | undefined

const isValid = (key: string) => Date.now() - (replies.get(key)?.timestamp ?? -Infinity) < LIFETIME

/** What the host said of the stock in the last minutes, for lists that are looked at again and again. */
export const replyCache = {
  /** Each account has its own. */
  keyOf: (path: string, body: object) => `${credential() || 'anonymous'}_${path}_${JSON.stringify(body)}`,

  get: (key: string) => (isValid(key) ? replies.get(key)!.data : undefined),

  set(key: string, data: unknown) {
    replies.delete(key)
    replies.set(key, { data, timestamp: Date.now() })
    for (const oldest of replies.keys()) if (replies.size > MOST) replies.delete(oldest)
    if (!endCleanup) replyCache.startCacheCleanup()
  },

  /** Those whose key contains a text, such as an address; all of them without one. */
  clearCache(pattern = '') {
    for (const key of replies.keys()) if (key.includes(pattern)) replies.delete(key)
  },
  clearUserCache(userid: string) {
    for (const key of replies.keys()) if (key.startsWith(`${userid}_`)) replies.delete(key)
  },

  cleanExpiredCache() {
    for (const key of replies.keys()) if (!isValid(key)) replies.delete(key)
  },
  startCacheCleanup() {
    endCleanup?.()
    endCleanup = repeatWhileShown(replyCache.cleanExpiredCache, SWEEP, 'API缓存清理定时器')
  },
  stopCacheCleanup() {
    endCleanup?.()
    endCleanup = undefined
  },

  getCacheStats: () => ({
    totalEntries: replies.size,
    expiredEntries: [...replies.keys()].filter(key => !isValid(key)).length,
    totalSize: [...replies.values()].reduce((sum, { data }) => sum + JSON.stringify(data).length, 0),
    maxSize: MOST,
    expireTime: LIFETIME,
  }),

  destroy() {
    replyCache.stopCacheCleanup()
    replies.clear()
  },
}

events.on('accountChanged', () => replies.clear())
