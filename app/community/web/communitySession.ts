import { visitUnseen } from '../../platform/pages/frames'
import { storage } from '../../platform/storage'
import { COMMUNITY_HASH_ENTRY, FINISH_KEY, getCommunityWebOrigin, SIGN_OUT_KEY } from './communityAddress'

declare module '../../platform/storage' {
  interface StoredValues {
    /** Somebody is signed in to the community's own pages. */
    community_entered: boolean
    /** They are open, or still writing: after the app was closed, something may be left to be sent. */
    community_open: boolean
  }
}

export function communityEntered() {
  storage.set('community_entered', true)
  storage.set('community_open', true)
}
export const communityClosed = () => storage.remove('community_open')

const visit = (wish: string, patience: number) =>
  visitUnseen(`${getCommunityWebOrigin()}${COMMUNITY_HASH_ENTRY}?${wish}=1`, patience)

/** At the start of the app: what these pages were sending when it was closed doesn't wait until somebody opens them. */
export async function finishCommunity() {
  if (storage.get('community_open') && (await visit(FINISH_KEY, 90_000))) communityClosed()
}

/** These pages keep a session and messages of their own, which end with the app's session. */
export async function leaveCommunity() {
  if (!storage.get('community_entered')) return
  if (await visit(SIGN_OUT_KEY, 20_000)) storage.remove('community_entered')
}
