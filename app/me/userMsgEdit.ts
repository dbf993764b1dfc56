import type { EditQuota } from '../../api/account'
import { apiPost } from '../core/requests/client'
import { events } from '../platform/events'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'user_msg_edit_*': EditQuota
  }
}
declare module '../platform/events' {
  interface AppEvents {
    /** How often somebody may still change their nickname and picture. */
    userMsgEditUpdated: { userid: string; data: EditQuota }
  }
}

const keyOf = (credential: string) => `user_msg_edit_${credential.trim()}` as const

export const getCachedUserMsgEdit = (credential: string) => storage.get(keyOf(credential)) ?? null
export const setCachedUserMsgEdit = (credential: string, quota: EditQuota) => storage.set(keyOf(credential), quota)

/** What the host says now; null when it doesn't. Never fails. */
export async function fetchUserMsgEdit(credential: string) {
  if (!credential.trim()) return null
  try {
    const { nickname_msg, nickname_edit, userpic_msg, userpic_edit } = await apiPost(
      '/account_sys/get_user_msg_update_edit',
      {},
      { xUserIdOverride: credential },
    )
    const quota = { nickname_msg, nickname_edit, userpic_msg, userpic_edit }
    setCachedUserMsgEdit(credential, quota)
    return quota
  } catch (error) {
    console.warn('[userMsgEdit]', error)
    return null
  }
}

/** After a change: whoever shows the quotas hears the new ones. */
export async function refreshAndNotify(credential: string) {
  const data = await fetchUserMsgEdit(credential)
  if (data) events.emit('userMsgEditUpdated', { userid: credential, data })
  return data
}
