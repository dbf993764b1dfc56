import { webAddress } from '../../core/files/webAddress'
import { showNotice } from '../../platform/notices'
import { navigateTo, pageUrl } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { buildActivityDetailUrl } from '../discoverRoutes'
import type { ActivityRow, CommunityActivity } from './activity'

declare module '../../platform/storage' {
  interface StoredValues {
    /** An activity that was tapped, as the list knew it: it opens without a network, too. */
    'discover_activity_list_item_*': ActivityRow
  }
}

export function cacheActivityListItem(advId: string, raw: ActivityRow) {
  if (advId.trim()) storage.set(`discover_activity_list_item_${advId.trim()}`, raw)
}
export function getCachedActivityListItem(advId: string) {
  const raw = storage.get(`discover_activity_list_item_${advId.trim()}`)
  return raw ? { advId: advId.trim(), raw } : undefined
}

type Tapped = Pick<CommunityActivity, 'advId'> & Partial<CommunityActivity>
type Action = { type: 'detail'; advId: string } | { type: 'webview'; url: string; title: string }

/** Whoever can sign up does so in the app. Other activities may have a web page of their own. */
export function resolveActivityTap({ advId, activityType, activityUrl = '', title }: Tapped): Action | undefined {
  if (!advId.trim()) return
  if (activityType !== 'signup' && activityUrl.trim())
    return { type: 'webview', url: activityUrl.trim(), title: title ?? '活动' }
  return { type: 'detail', advId: advId.trim() }
}

export async function applyActivityTapAction(action?: Action, { cache }: { cache?: () => void } = {}) {
  if (action?.type === 'webview') return openActivityWebView(action)
  if (!action) return
  cache?.()
  await navigateTo(buildActivityDetailUrl(action.advId))
}

/** Opens one of those that a page shows, out of the rows that the host gave for them. */
export function openActivity(activity: CommunityActivity, rows: readonly ActivityRow[]) {
  const row = rows.find(({ adv_id }) => String(adv_id).trim() === activity.advId)
  const cache = () => row && cacheActivityListItem(activity.advId, row)
  return applyActivityTapAction(resolveActivityTap(activity), { cache })
}

export async function openActivityWebView({ url, title = '' }: { url: string; title?: string }) {
  const address = webAddress(url)
  if (!address) return showNotice({ title: '活动链接无效' })
  await navigateTo(pageUrl('/pages/common/webview/webview', { url: address, title: title.trim() || '活动' }))
}

export const normalizeLocalPath = (path: string) => path.trim().replace(/^(?=[^/])/, '/')

export async function openActivityLocalPath(path: string) {
  const page = normalizeLocalPath(path)
  if (!page) showNotice({ title: '活动路径无效' })
  else if (!(await navigateTo(page))) showNotice({ title: '页面打开失败' })
}
