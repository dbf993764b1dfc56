import { computed, onScopeDispose, shallowRef } from 'vue'
import type { EditQuota } from '../../api/account'
import { globalData } from '../core/globalData'
import { credential } from '../core/session/session'
import { userInfo } from '../core/session/userStore'
import { events } from '../platform/events'
import { getCachedUserMsgEdit } from './userMsgEdit'

export const DEFAULT_AVATAR = '/static/images/cat_avatar_boy.png'

/** The picture of whoever signed in. */
export const avatarUrl = computed(() => {
  const path = userInfo.value.avatar?.trim()
  if (!path) return DEFAULT_AVATAR
  return /^https?:\/\//.test(path) ? path : `${globalData.cdn_prefix}/${path.replace(/^\//, '')}`
})

/** What the host said last about changing the nickname and the picture. */
export function useEditQuota() {
  const quota = shallowRef<Partial<EditQuota>>(getCachedUserMsgEdit(credential()) ?? {})
  onScopeDispose(events.on('userMsgEditUpdated', ({ userid, data }) => userid === credential() && (quota.value = data)))
  return quota
}
