import type { BodyOf, ReadPath, ReplyOf, WritePath } from '../../api'
import type { ClassTags, StockItem } from '../../api/stock'
import { formatDateCompact } from '../core/values/dates'
import { generateRequestId } from '../core/requests/globalData'
import { write, type Said } from '../core/writing/keeper'
import { ApiError, apiUpload } from '../core/requests/client'
import { heldNow } from '../core/writing/edits'
import { credential, isLoggedIn, sameAccount } from '../core/session/session'
import { API_ENDPOINTS } from './constants'
import { makeRequest } from './inventoryApi'
import { replyCache } from './replyCache'
import { stockStore } from './stockStore'

// What can be done with the supplies. A change is done once the host says so, and then stands in the store; whoever asked
// shows that it goes on, and why it failed.

const catchUp = () => stockStore.refresh().catch(error => console.warn('[stock]', error))

async function ask<P extends ReadPath>(
  path: P,
  body: Omit<BodyOf<P>, 'userid'>,
  /** An answer of the last minutes will do, unless something changed here since. */
  options: { useCache?: boolean; xUserIdOverride?: string; lasts?: boolean } = {},
): Promise<ReplyOf<P>> {
  if (!options.xUserIdOverride && !isLoggedIn.value) throw new Error('请先登录')
  return makeRequest(path, body, { showLoading: false, ...options })
}

/**
 * `take` hands the answer to the store, while it is still the one of this account. Without an answer it may have happened
 * all the same, and a refusal knows more than is known here: the store finds out.
 */
async function change<P extends WritePath>(path: P, body: Said<P>, take: (reply: ReplyOf<P>) => unknown, as?: string) {
  if (!as && !isLoggedIn.value) throw new Error('请先登录')
  const still = sameAccount()
  try {
    const reply = await write(path, body, { as })
    if (still()) await take(reply)
    return reply
  } catch (error) {
    void catchUp()
    throw error
  } finally {
    replyCache.clearCache()
  }
}

export type NewItem = BodyOf<'/item_inv_pro/insert_item_inv'>['item_json']
export type ChangedItem = BodyOf<'/item_inv_pro/update_item'>['item_json']

/** `entry_id` is its draft's. `as`: the credential with which saving it began. */
export async function insertItem(item_json: NewItem, entry_id: string, as?: string) {
  const take = ({ item_data }: { item_data: StockItem }) => {
    stockStore.updateLocalCacheWithItem(item_data)
    void catchUp()
  }
  return change(API_ENDPOINTS.INSERT_ITEM_INV, { item_json, entry_id }, take, as)
}

/**
 * `item_before` is what the sender took the item for. Where somebody else changed the same meanwhile, the host refuses
 * and says how the item is now, which the store takes over.
 */
export async function updateItem(item_json: ChangedItem, item_before?: Partial<StockItem>, as?: string) {
  if (!item_json.item_id) throw new Error('物品ID不能为空')
  const still = sameAccount()
  const take = ({ item_data }: { item_data: StockItem }) => stockStore.updateLocalCacheWithItem(item_data)
  try {
    return await change(API_ENDPOINTS.UPDATE_ITEM, { item_json, item_before }, take, as)
  } catch (error) {
    const theirs = heldNow<StockItem>(error)
    if (theirs && still()) stockStore.updateLocalCacheWithItem(theirs)
    throw error
  }
}

const named = (ids: readonly string[]) =>
  ids.map(item_id => ({ item_id, itemname: stockStore.find(item_id)?.itemname ?? '' }))

/** Up to three names, and how many more there are. */
export function listNames(items: readonly { item_id: string; itemname: string }[]) {
  const names = items.map(({ itemname, item_id }) => itemname || item_id)
  return names.slice(0, 3).join('、') + (names.length > 3 ? `等${names.length - 3}个` : '')
}

/** Only what is all gone can be deleted; `message` says what stays and why. */
export async function deleteItems(del_item_ids: readonly string[]) {
  if (!del_item_ids.length) throw new Error('请选择要删除的物品')
  const take = ({ del_success, not_exists }: Record<'del_success' | 'not_exists', string[]>) =>
    stockStore.removeItemsFromLocalCache([...del_success, ...not_exists])
  // While their names are still known.
  const names = named(del_item_ids)
  const reply = await change(API_ENDPOINTS.DEL_ITEM_INV, { del_item_ids: [...del_item_ids] }, take)
  const { del_success, not_exists, stock_not_empty, using_amount_not_empty } = reply
  const why: [ids: readonly string[], text: string][] = [
    [stock_not_empty, '因库存不为0，无法删除'],
    [using_amount_not_empty, '正在使用中，可以继续使用'],
    [not_exists, '不存在'],
  ]
  const refused = why.filter(([ids]) => ids.length)
  const lines = refused.map(
    ([ids, text]) => `${ids.length} 个物品${text}：${listNames(names.filter(({ item_id }) => ids.includes(item_id)))}`,
  )
  return {
    ...reply,
    message: [`成功删除 ${del_success.length} 个物品`, ...(lines.length ? ['', ...lines] : [])].join('\n'),
  }
}

const run = generateRequestId()

/**
 * Opens one piece of each. Until it is known here what became of a piece, another attempt means the same one: the item's
 * version tells them apart.
 */
export async function startUsingItems(ids: readonly string[]) {
  const openingOf = (id: string) => {
    const version = stockStore.find(id)?.item_version
    return { remind_date: -1, use_count: 1, use_up: 0 as const, entry_id: version && `${run}-${version}` }
  }
  const use_item_ids = Object.fromEntries(ids.map(id => [id, openingOf(id)]))
  const reply = await change(API_ENDPOINTS.START_USE_ITEMS, { use_item_ids }, ({ item_datas }) => {
    item_datas.forEach(stockStore.updateLocalCacheWithItem)
    void catchUp()
  })
  return {
    ...reply,
    success_count: reply.item_datas.length,
    no_enough_stock_items: named(reply.no_enough_stock),
    not_exists_items: named(reply.not_exists),
  }
}

const cached = { useCache: true }

export const getUsingItems = (last_using_id = '') => ask(API_ENDPOINTS.GET_USING_ITEMS, { last_using_id }, cached)

/** `as`: the credential with which something began of which this is a step. */
export const getUsingsOfItemId = (item_id: string, last_using_id = '', as?: string) =>
  ask(API_ENDPOINTS.GET_USINGS_OF_ITEMID, { item_id, last_using_id }, as ? { xUserIdOverride: as, lasts: true } : {})

export async function useOverItems(using_id_list: readonly string[], as?: string) {
  if (!using_id_list.length) throw new Error('请选择要标记为用完的物品')
  return change(API_ENDPOINTS.USE_OVER, { using_id_list: [...using_id_list] }, catchUp, as)
}

/** Whatever is in use of an item is used up. */
export async function useUpItem(itemId: string) {
  const as = credential()
  const uses: string[] = []
  let last = ''
  do {
    const page = await getUsingsOfItemId(itemId, last, as)
    uses.push(...page.result_data_list.map(use => use.using_id))
    last = page.last_using_id
  } while (last !== '-1')
  // Somebody else may have said so already.
  if (uses.length) await useOverItems(uses, as)
  else await catchUp()
}

export async function useItems(use_items: BodyOf<'/item_inv_pro/use_items'>['use_items']) {
  if (!use_items.length) throw new Error('请选择要使用的物品')
  return change(API_ENDPOINTS.USE_ITEMS, { use_items }, catchUp)
}

export const getUsingOverItems = (last_using_over_id = '-1') =>
  ask(API_ENDPOINTS.GET_USING_OVER_ITEMS, { last_using_over_id }, cached)

/** Of a month "YYYYMM". */
export const getMonthlyUsingOverItems = (date: string, last_using_over_id = '-1') =>
  ask(API_ENDPOINTS.GET_MONTHLY_USEING_OVER_ITEMS, { date, last_using_over_id }, cached)
export const getMonthlyUsingOverStat = (date: string) =>
  ask(API_ENDPOINTS.GET_MONTHLY_USEING_OVER_STAT, { date }, cached)

export type CostPeriod = 'month' | 'day'
/** What was used up since the month began, or today, in fen. */
export const getCosts = (period: CostPeriod) =>
  ask(period === 'month' ? API_ENDPOINTS.GET_MONTHLY_COST : API_ENDPOINTS.GET_DAILY_COST, { date: formatDateCompact() })

/** What the host knows of a product. With `need_autoclass` 1 it proposes a class, too. */
export async function scanBarcode(barcode: string, need_autoclass: 0 | 1 = 1) {
  if (!barcode.trim()) throw new Error('条形码不能为空')
  return ask(API_ENDPOINTS.SCAN_BARCODE, { barcode: barcode.trim(), need_autoclass })
}

/** What an uploaded picture shows. */
export const parsePicToItem = async (pic_url: string, class_tags: ClassTags) =>
  (await ask(API_ENDPOINTS.PARSE_PIC2ITEM, { pic_url, class_tags })).item_json

/** Where a thing belongs among the owner's classes, by its name. */
export const agentAutoClass = (itemname: string, class_tags: ClassTags) =>
  ask(API_ENDPOINTS.AGENT_AUTO_CLASS, { itemname, class_tags })

/** Answers the picture's address. */
export async function uploadInventoryImage(filePath: string, as?: string) {
  if (!as && !isLoggedIn.value) throw new Error('请先登录')
  const { cdn_url_list } = await apiUpload(API_ENDPOINTS.UPLOAD_FILE, { name: 'images', filePath }, undefined, {
    // A step of saving something goes on with it.
    ...(as && { xUserIdOverride: as, lasts: true }),
  }).catch(error => {
    if (error instanceof ApiError && error.status === 413) throw new Error('数据过大，请检查图片大小或联系管理员')
    throw error
  })
  if (!cdn_url_list?.length) throw new Error('图片上传成功但 cdn_url_list 为空')
  return cdn_url_list[0]!
}
