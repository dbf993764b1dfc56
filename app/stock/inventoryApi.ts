import type { BodyOf, ReadPath, ReplyOf } from '../../api'
import type { StockItem } from '../../api/stock'
import { apiPost, RetryConditions } from '../core/requests/client'
import type { ApiRequestConfig } from '../core/requests/sending'
import { isLoggedIn } from '../core/session/session'
import { API_CODES, API_ENDPOINTS } from './constants'
import { replyCache } from './replyCache'
import type { Version } from './versionManager'

interface RequestOptions extends Pick<ApiRequestConfig, 'xUserIdOverride' | 'lasts'> {
  /** Covers the app until the answer is there. */
  showLoading?: boolean
  loadingTitle?: string
  /** Shows a failure by itself, where whoever asks doesn't. */
  showNativeToast?: boolean
  /** An answer of the last minutes will do. */
  useCache?: boolean
  /** It only reads, so it may be sent again after a failure. */
  repeatable?: boolean
}

/** Asks the host about the stock. A refusal says why. */
export async function makeRequest<P extends ReadPath>(
  path: P,
  body: Omit<BodyOf<P>, 'userid'>,
  { useCache = false, repeatable = useCache, ...options }: RequestOptions = {},
): Promise<ReplyOf<P>> {
  const key = replyCache.keyOf(path, body)
  const kept = useCache && replyCache.get(key)
  if (kept) return kept as ReplyOf<P>
  const reply = await apiPost(path, body, {
    showLoading: true,
    repeatable,
    retry: repeatable ? 3 : 0,
    retryCondition: RetryConditions.smartRetry,
    ...options,
  })
  if (useCache) replyCache.set(key, reply)
  return reply
}

/** Asks anew, whatever was answered before. */
export function forceRefresh<P extends ReadPath>(path: P, body: Omit<BodyOf<P>, 'userid'>, options?: RequestOptions) {
  replyCache.clearCache(path)
  return makeRequest(path, body, { ...options, useCache: false })
}

interface PullOptions extends RequestOptions {
  /** "-1", or nothing, asks for everything. */
  item_version?: Version
}

/** One page of what changed since a version. */
export async function getAllItems({
  item_version,
  last_item_id,
  ...options
}: PullOptions & { last_item_id?: string } = {}) {
  if (!isLoggedIn.value) throw new Error('请先登录')
  return makeRequest(
    API_ENDPOINTS.GET_ALL_ITEMS,
    { item_version: String(item_version || '-1'), last_item_id: last_item_id || '-1' },
    { showLoading: false, repeatable: true, ...options },
  )
}

interface Progress {
  page: number
  currentCount: number
  loading: boolean
  complete?: true
  error?: string
}

/** All pages of what changed since a version. Cut off after `maxPages`, it says no version, so that the rest comes too. */
export async function getAllItemsComplete({
  onProgress,
  maxPages = 100,
  ...options
}: PullOptions & { onProgress?: (progress: Progress) => void; /** 0 = all */ maxPages?: number } = {}) {
  const items: StockItem[] = []
  let item_version: string | undefined
  let last_item_id = '-1'
  let page = 0
  const tell = (progress: Omit<Progress, 'page' | 'currentCount'>) =>
    onProgress?.({ page, currentCount: items.length, ...progress })
  try {
    do {
      if (maxPages && page >= maxPages) {
        console.warn(`[库存API] 已达到最大页数 ${maxPages}`)
        item_version = undefined
        break
      }
      page++
      tell({ loading: true })
      const reply = await getAllItems({ ...options, last_item_id })
      // The first page's: what changed while the others were read comes again with the next pull.
      item_version ||= reply.item_version
      items.push(...(reply.item_datas ?? []))
      // An empty page or one that leads nowhere ends it too.
      const next = String(reply.last_item_id || '-1')
      last_item_id = reply.item_datas?.length && next !== last_item_id ? next : '-1'
    } while (last_item_id !== '-1')
  } catch (error) {
    tell({ loading: false, error: (error as Error).message })
    throw error
  }
  tell({ loading: false, complete: true })
  return {
    code: API_CODES.SUCCESS,
    item_datas: items,
    item_version,
    total_count: items.length,
    page_count: page,
    msg: '获取完成',
  }
}
