import type { StockItem } from '../../api/stock'
import { askTogether } from '../core/lists/askTogether'
import { accountOpened, sameAccount } from '../core/session/session'
import { events } from '../platform/events'
import { storage } from '../platform/storage'
import { byName } from './fields/classes'
import { getAllItemsComplete } from './inventoryApi'
import { versionManager } from './versionManager'

declare module '../platform/events' {
  interface AppEvents {
    'inventory:item-updated': { item: StockItem }
    'inventory:items-deleted': { itemIds: (number | string)[] }
  }
}

declare module '../platform/storage' {
  interface StoredValues {
    inventory_items_cache: Partial<Snapshot>
  }
}

const KEY = 'inventory_items_cache'
/** A snapshot that nobody brought up to date for so long counts as none. */
const LIFETIME = 30 * 24 * 60 * 60_000

interface Snapshot {
  items: readonly StockItem[]
  /** When it was last written. */
  timestamp: number
  /** For which opening of an account. Another tab may have switched it meanwhile. */
  owner?: number
}

function snapshot() {
  const kept = storage.get(KEY)
  const fresh = Date.now() - (kept?.timestamp ?? 0) < LIFETIME && kept?.owner === accountOpened()
  return fresh && Array.isArray(kept?.items) && kept.items.length ? (kept as Snapshot) : undefined
}

const write = (items: readonly StockItem[]) =>
  storage.set(KEY, { items, timestamp: Date.now(), owner: accountOpened() })

/** Takes over what changed: in its place, or new in front. */
export function merge(items: readonly StockItem[], changed: readonly StockItem[]) {
  const news = new Map(changed.map(item => [String(item.item_id), item]))
  const kept = items.map(item => {
    const id = String(item.item_id)
    const now = news.get(id) ?? item
    news.delete(id)
    return now
  })
  return [...news.values(), ...kept].filter(item => Number(item.del_tag) !== 1)
}

type News = Pick<Awaited<ReturnType<typeof getAllItemsComplete>>, 'item_version'> & { items: readonly StockItem[] }

async function pull(): Promise<News> {
  const still = sameAccount()
  const held = snapshot()
  if (!held) versionManager.clearVersion()
  const since = versionManager.getVersion()
  const { item_datas, item_version } = await getAllItemsComplete({ item_version: since, maxPages: 0 })
  // The host's data was put back from a backup: what it knows now is everything.
  if (still() && since !== '-1' && versionManager.compareVersion(item_version ?? since, since) === -1) {
    versionManager.clearVersion()
    return pull()
  }
  return { items: merge(since === '-1' ? [] : held!.items, item_datas), item_version }
}

/**
 * Puts a change that was made here into the copy, if there is one. Only pulls move the version: the change comes again
 * with the next, which alone knows what others changed before it.
 */
function change(how: (items: readonly StockItem[]) => readonly StockItem[]) {
  const held = snapshot()
  if (held) write(how(held.items))
  // For a first pull that is under way: something was changed.
  else storage.set(KEY, {})
}

/** The household's supplies, as far as this device knows them. Whatever changes them here goes through this store. */
export const stockStore = {
  /** The newest first. */
  get items() {
    return snapshot()?.items ?? []
  },
  get loading() {
    return stockStore.refresh.loading
  },
  get error() {
    return stockStore.refresh.failure
  },
  /** There may be more than is known here. */
  get hasMore() {
    return !stockStore.refresh.loaded
  },
  find: (itemId: string) => stockStore.items.find(item => String(item.item_id) === itemId),

  /** Asks the host for what changed. */
  refresh: askTogether(
    () => storage.get(KEY),
    pull,
    ({ items, item_version }) => {
      write(items)
      if (versionManager.isValidVersion(item_version)) versionManager.setVersion(item_version)
    },
  ),

  fetchItems: () => stockStore.refresh(),

  /** An item was added or changed on the host. */
  updateLocalCacheWithItem(item: StockItem) {
    change(items => merge(items, [item]))
    events.emit('inventory:item-updated', { item })
  },

  /** These items are gone from the host. */
  removeItemsFromLocalCache(itemIds: (number | string)[]) {
    const gone = new Set(itemIds.map(String))
    change(items => items.filter(item => !gone.has(String(item.item_id))))
    events.emit('inventory:items-deleted', { itemIds })
  },
}

/** For a picker: the names under their classes. */
export function stockCategories(items = stockStore.items) {
  const classes = new Map<string, { itemBigClass: string; itemClass: string; itemNames: Set<string> }>()
  for (const { itembigclass: itemBigClass, itemclass: itemClass, itemname } of items) {
    const key = `${itemBigClass}/${itemClass}`
    const found = classes.get(key) ?? { itemBigClass, itemClass, itemNames: new Set() }
    classes.set(key, found)
    found.itemNames.add(itemname)
  }
  return [...classes.values()]
    .map(each => ({ ...each, itemNames: [...each.itemNames] }))
    .sort((one, other) => byName(one.itemBigClass, other.itemBigClass) || byName(one.itemClass, other.itemClass))
}
