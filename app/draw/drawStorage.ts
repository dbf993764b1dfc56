import type { GachaDrawResult } from '../../api/draw'
import type { StockItem } from '../../api/stock'
import { generateRequestId } from '../core/requests/globalData'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    /** JSON, but for a plain text and the mode. */
    'gacha_*': string
  }
}

export const GACHA_STORAGE_KEYS = {
  candidateIds: 'gacha_candidate_ids',
  eatPrefill: 'gacha_eat_prefill',
  userInputText: 'gacha_user_input_text',
  mode: 'gacha_mode',
  recipeSession: 'gacha_recipe_session',
} as const
const { candidateIds, eatPrefill, mode, recipeSession } = GACHA_STORAGE_KEYS

/** By chance, or as the owner wishes. */
export type GachaMode = 'basic' | 'vip'

/** A drawn food on its way into the diary. */
export interface GachaEatPrefill {
  itemId: number | string
  itemname: string
  itemclass: string
  itembigclass?: string
  item_pic_url?: string
  /** Flavours. */
  eatmeatlist: string[]
  petId?: string
  petname?: string
  /** Why it was chosen for this pet. */
  reason?: string
  /** Under which the host knows the meal, whichever way it is written. */
  entryId?: string
}

/** What a result needs to know of a supply, which may be used up by the time it is read. */
export type DrawnItem = Pick<StockItem, 'item_id' | 'itemname' | 'itemclass' | 'itembigclass'> &
  Pick<StockItem, 'item_pic_url' | 'details_msg'>
export type ItemMap = Readonly<Record<string, DrawnItem>>

/** The result that the draw shows until its owner closes it. */
export interface GachaRecipeSession {
  variant: GachaMode
  results: readonly GachaDrawResult[]
  /** A single food, for no pet in particular. */
  drawResult: DrawnItem | null
  /** By their ids. */
  itemMap: ItemMap
  /** Pet and food of what already stands in the diary. */
  savedKeys: readonly string[]
  /** The ids of its meals begin with it. */
  id: string
  /** Of meals whose first id names what another pet ate. */
  newIds?: Readonly<Record<string, string>>
}
type Stored = Partial<Omit<GachaRecipeSession, 'itemMap'>> & { items?: DrawnItem[] }

function read<T extends object>(key: `gacha_${string}`) {
  try {
    return JSON.parse(storage.get(key) ?? 'null') as T | null
  } catch (error) {
    console.warn('[draw]', key, error)
    return null
  }
}
const write = (key: `gacha_${string}`, value: unknown) => storage.set(key, JSON.stringify(value))

export function loadCandidateIds() {
  const ids = read<unknown[]>(candidateIds)
  return Array.isArray(ids) ? ids.map(String) : []
}
export const saveCandidateIds = (ids: readonly (number | string)[]) => write(candidateIds, ids.map(String))

export const saveGachaMode = (chosen: GachaMode) => storage.set(mode, chosen)

export const saveGachaEatPrefill = (prefill: GachaEatPrefill) => write(eatPrefill, prefill)

/** What the draw left for the meal form. It is there once. */
export function consumeGachaEatPrefill() {
  const prefill = read<GachaEatPrefill>(eatPrefill)
  storage.remove(eatPrefill)
  return prefill?.itemname ? prefill : undefined
}

/** Tells one row from the others; empty for one without a food. */
export const makeGachaResultKey = ({ petid = '', item_id }: { petid?: number | string; item_id?: number | string }) =>
  item_id === undefined || item_id === '' ? '' : `${petid}:${item_id}`

const asItem = ({ item_id, itemname, itemclass, itembigclass, item_pic_url, details_msg }: DrawnItem): DrawnItem => ({
  item_id: String(item_id),
  itemname,
  itemclass,
  itembigclass,
  item_pic_url: item_pic_url ?? '',
  details_msg: details_msg ?? {},
})

export function saveGachaRecipeSession({ itemMap, ...session }: GachaRecipeSession) {
  const savedKeys = [...new Set(session.savedKeys.filter(Boolean))]
  write(recipeSession, { ...session, items: Object.values(itemMap).map(asItem), savedKeys })
}

export function loadGachaRecipeSession(): GachaRecipeSession | undefined {
  const stored = read<Stored>(recipeSession)
  if (!stored) return
  const { variant, results = [], drawResult = null, items = [], savedKeys = [], id = generateRequestId() } = stored
  const { newIds = {} } = stored
  return {
    variant: variant === 'vip' ? 'vip' : 'basic',
    results,
    drawResult,
    itemMap: Object.fromEntries(items.map(item => [String(item.item_id), item])),
    savedKeys: savedKeys.map(String),
    id,
    newIds,
  }
}

export const clearGachaRecipeSession = () => storage.remove(recipeSession)

/** Lets the draw's result show that these foods were written into the diary. Answers all that were. */
export function markGachaRecipeSavedBatch(rows: readonly Parameters<typeof makeGachaResultKey>[0][]) {
  const session = loadGachaRecipeSession()
  if (!session) return []
  const savedKeys = [...new Set([...session.savedKeys, ...rows.map(makeGachaResultKey)])].filter(Boolean)
  saveGachaRecipeSession({ ...session, savedKeys })
  return savedKeys
}

/** The same for a meal that was opened in its form, where other pets may have been chosen: whoever ate has eaten. */
export function markGachaRecipeSaved({ petId, itemId }: GachaEatPrefill, eaters: readonly number[]) {
  const session = loadGachaRecipeSession()
  if (!session) return
  const key = makeGachaResultKey({ petid: petId, item_id: itemId })
  if (!eaters.includes(Number(petId)))
    saveGachaRecipeSession({ ...session, newIds: { ...session.newIds, [key]: generateRequestId() } })
  const ate = ({ petid }: GachaDrawResult) => eaters.includes(Number(petid))
  markGachaRecipeSavedBatch(
    session.results.filter(row => ate(row) && (String(row.petid) !== petId || makeGachaResultKey(row) === key)),
  )
}

/** A drawn item as the cupboard knows it now. */
export function mergeRecipeItemWithInventory(item: DrawnItem, stock: readonly StockItem[]): DrawnItem {
  const now = stock.find(({ item_id }) => String(item_id) === String(item.item_id))
  if (!now) return item
  return {
    ...item,
    itemname: now.itemname || item.itemname,
    itemclass: now.itemclass || item.itemclass,
    itembigclass: now.itembigclass || item.itembigclass,
    item_pic_url: now.item_pic_url || item.item_pic_url,
    details_msg: now.details_msg ?? item.details_msg,
  }
}
export const mergeRecipeItemMapWithInventory = (items: ItemMap, stock: readonly StockItem[]): ItemMap =>
  Object.fromEntries(Object.entries(items).map(([id, item]) => [id, mergeRecipeItemWithInventory(item, stock)]))
