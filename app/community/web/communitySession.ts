import { visitUnseen } from '../../platform/pages/frames'
import { storage } from '../../platform/storage'
import { COMMUNITY_HASH_ENTRY, getCommunityWebOrigin, SIGN_OUT_KEY } from './communityAddress'

declare module '../../platform/storage' {
  interface StoredValues {
    /** Somebody is signed in to the community's own pages. */
    community_entered: boolean
  }
}

export const communityEntered = () => storage.set('community_entered', true)

/** These pages keep a session and messages of their own, which end with the app's session. */
export async function leaveCommunity() {
  if (!storage.get('community_entered')) return
  const url = `${getCommunityWebOrigin()}${COMMUNITY_HASH_ENTRY}?${SIGN_OUT_KEY}=1`
  if (await visitUnseen(url, 20_000)) storage.remove('community_entered')
}
