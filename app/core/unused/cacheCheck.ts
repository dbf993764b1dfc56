import { storage } from '../../platform/storage'

const MONTH = 30 * 86_400_000

/** An option list is there, however old. */
export const checkCdnCache = (key: string) => Boolean(storage.get(key))

/** The copy of the stock holds something and isn't older than a month. */
export function checkInventoryCache() {
  try {
    const stored = storage.get<string | object>('inventory_items_cache') ?? '{}'
    const { items, timestamp = 0 } = (typeof stored === 'string' ? JSON.parse(stored) : stored) as {
      items?: unknown[]
      timestamp?: number
    }
    return Boolean(items?.length) && Date.now() - timestamp < MONTH
  } catch {
    return false
  }
}

/** A form that needs this list and the stock has to wait for one of them. */
export const needShowLoading = (key: string) => !checkInventoryCache() || !checkCdnCache(key)
