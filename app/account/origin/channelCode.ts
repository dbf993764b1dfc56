import { watch } from 'vue'
import { write } from '../../core/writing/keeper'
import { getMainAccountToken } from '../../core/session/familyMode'
import { isLoggedIn, sameAccount } from '../../core/session/session'
import { appShown } from '../../platform/lifecycle'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    /** The promotion that led here, until the host has heard of it. */
    pending_channel_code: string
    /** The last one that it heard of from this account. */
    'channel_review_done_*': string
  }
}

export const CHANNEL_QUERY_KEY = 'channel_code'

export const getPendingChannelCode = () => storage.get('pending_channel_code') ?? ''
export const clearPendingChannelCode = () => storage.remove('pending_channel_code')

/** The promotion seen last counts. */
export function savePendingChannelCode(code: string) {
  if (code.trim()) storage.set('pending_channel_code', code.trim())
}

/** For whatever signs in: it tells the host by the way. */
export function mergeChannelCodeIntoLoginPayload<Payload extends object>(payload: Payload) {
  const channel_code = getPendingChannelCode() || undefined
  return Object.assign(payload, { channel_code })
}

/** The host has heard of it from whoever is signed in now. */
export function channelCodeArrived(code: string) {
  storage.set(`channel_review_done_${getMainAccountToken()}`, code)
  if (code === getPendingChannelCode()) clearPendingChannelCode()
}

/** Tells the host what led somebody here who was signed in already, as soon as it takes that. */
export const reportChannelCode = () =>
  watch([getPendingChannelCode, isLoggedIn, resolvePhonenumberForChannelReview, appShown], tryChannelReviewBackfill, {
    immediate: true,
  })

/** Known a moment after the app has started, or after a sign-in. */
const resolvePhonenumberForChannelReview = () => storage.get('im_user_phone_number') || storage.get('account')

let reviewing = false

async function tryChannelReviewBackfill() {
  const channel_code = getPendingChannelCode()
  const as = getMainAccountToken()
  const phonenumber = resolvePhonenumberForChannelReview()
  if (!channel_code || !as || !phonenumber || !appShown.value || reviewing) return
  if (storage.get(`channel_review_done_${as}`) === channel_code) return clearPendingChannelCode()
  const still = sameAccount()
  reviewing = true
  try {
    await write('/account_sys/channel_review', { phonenumber, channel_code }, { as })
    if (still()) channelCodeArrived(channel_code)
  } catch (error) {
    console.warn('[Channel]', (error as Error).message)
  } finally {
    reviewing = false
  }
}
