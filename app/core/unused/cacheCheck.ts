import { anyStorage, storage } from '../../platform/storage'

const MONTH = 30 * 86_400_000

/** An option list is there, however old. */
export const checkCdnCache = (key: string) => Boolean(anyStorage.get(key))

/** The copy of the stock holds something and isn't older than a month. */
export function checkInventoryCache() {
  const { items, timestamp = 0 } = storage.get('inventory_items_cache') ?? {}
  return Boolean(items?.length) && Date.now() - timestamp < MONTH
}

/** A form that needs this list and the stock has to wait for one of them. */
export const needShowLoading = (key: string) => !checkInventoryCache() || !checkCdnCache(key)
