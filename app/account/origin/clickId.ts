import { storage } from '../../platform/storage'
import { mergeChannelCodeIntoLoginPayload } from './channelCode'

declare module '../../platform/storage' {
  interface StoredValues {
    /** The advertisement that led here, until an account was made of it. */
    pending_tencent_click_id: string
  }
}

const PENDING_TENCENT_CLICK_ID = 'pending_tencent_click_id'

export const getPendingTencentClickId = () => storage.get(PENDING_TENCENT_CLICK_ID) ?? ''
export const clearPendingTencentClickId = () => storage.remove(PENDING_TENCENT_CLICK_ID)

/** The advertisement seen first counts. */
export function savePendingTencentClickId(id: string) {
  if (id.trim() && !getPendingTencentClickId()) storage.set(PENDING_TENCENT_CLICK_ID, id.trim())
}

/** For a sign-in that may make an account: tells what led to it. */
export function mergeRegistLoginAttributionPayload<Payload extends object>(payload: Payload) {
  const click_id = getPendingTencentClickId() || undefined
  return Object.assign(mergeChannelCodeIntoLoginPayload(payload), { click_id })
}

/** The same for one that only opens an account. */
export const mergeLoginAttributionPayload = mergeChannelCodeIntoLoginPayload

/** A sign-in took it along and succeeded. */
export function clearTencentClickIdAfterSubmittedLogin(sent?: string) {
  if (sent && sent === getPendingTencentClickId()) clearPendingTencentClickId()
}
