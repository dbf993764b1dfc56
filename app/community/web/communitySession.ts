import { draftsBy, draftsOf, putDrafts } from '../../core/writing/keptDrafts'
import { getMainAccountToken } from '../../core/session/familyMode'
import { visitUnseen } from '../../platform/pages/frames'
import { storage } from '../../platform/storage'
import { COMMUNITY_HASH_ENTRY, getCommunityWebOrigin, SIGN_OUT_KEY } from './communityAddress'

declare module '../../platform/storage' {
  interface StoredValues {
    /** Somebody is signed in to the community's own pages. */
    community_entered: boolean
  }
}

/**
 * What somebody is writing on these pages. iPhones forget what a frame stores when they close the app, so it lies among the
 * app's drafts, too: what was on its way is finished at the next start, and the rest stands there when they open again.
 */
const writer = () => `${getMainAccountToken()}_framed`
export const communityDrafts = () => draftsBy(writer())
export function keepCommunityDrafts(drafts: ReturnType<typeof draftsBy>) {
  draftsOf(writer()).forEach(storage.remove)
  putDrafts(writer(), drafts)
}

export const communityEntered = () => storage.set('community_entered', true)

/** These pages keep a session and messages of their own, which end with the app's session. */
export async function leaveCommunity() {
  if (!storage.get('community_entered')) return
  const url = `${getCommunityWebOrigin()}${COMMUNITY_HASH_ENTRY}?${SIGN_OUT_KEY}=1`
  if (await visitUnseen(url, 20_000)) storage.remove('community_entered')
}
