import { computed, onScopeDispose, shallowRef } from 'vue'
import type { EditQuota } from '../../api/account'
import { credential } from '../core/session/session'
import { userInfo } from '../core/profile/userStore'
import { cdnAddress } from '../core/files/webAddress'
import { events } from '../platform/events'
import { getCachedUserMsgEdit } from './userMsgEdit'

export const DEFAULT_AVATAR = '/static/images/cat_avatar_boy.png'

/** The picture of whoever signed in. */
export const avatarUrl = computed(() => {
  const path = userInfo.value.avatar?.trim()
  return path ? cdnAddress(path) : DEFAULT_AVATAR
})

/** What the host said last about changing the nickname and the picture. */
export function useEditQuota() {
  const quota = shallowRef<Partial<EditQuota>>(getCachedUserMsgEdit(credential()) ?? {})
  onScopeDispose(events.on('userMsgEditUpdated', ({ userid, data }) => userid === credential() && (quota.value = data)))
  return quota
}
