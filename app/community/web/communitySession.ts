import { sameAccount } from '../../core/session/session'
import { visitUnseen, type Said } from '../../platform/pages/frames'
import { storage } from '../../platform/storage'
import { COMMUNITY_HASH_ENTRY, FINISH_KEY, getCommunityWebOrigin, SIGN_OUT_KEY } from './communityAddress'

declare module '../../platform/storage' {
  interface StoredValues {
    /** Somebody is signed in to the community's own pages. */
    community_entered: boolean
    /** They are open, or still writing: after the app was closed, something may be left to be sent. */
    community_open: boolean
    /** What exists only there, by its keys. */
    community_kept: Record<string, unknown>
  }
}

export function communityEntered() {
  storage.set('community_entered', true)
  storage.set('community_open', true)
}
export const communityClosed = () => storage.remove('community_open')

/**
 * iPhones forget what a frame stores when they close the app. So it tells the app, which gives it back to the same person's
 * next frame. Answers whether that is what was said.
 */
export function keepForCommunity() {
  const same = sameAccount()
  return ({ action, kept }: Said, say: (what: Said) => void) => {
    if (action === 'keep' && same()) storage.set('community_kept', kept as Record<string, unknown>)
    if (action === 'empty') say({ action: 'kept', kept: same() && storage.get('community_kept') })
    return action === 'keep' || action === 'empty'
  }
}

function visit(wish: string, patience: number) {
  const keep = keepForCommunity()
  const url = `${getCommunityWebOrigin()}${COMMUNITY_HASH_ENTRY}?${wish}=1`
  return visitUnseen(url, patience, (said, say) => !keep(said, say))
}

/** At the start of the app: what these pages were sending when it was closed doesn't wait until somebody opens them. */
export async function finishCommunity() {
  if (storage.get('community_open') && (await visit(FINISH_KEY, 90_000))) communityClosed()
}

/** These pages keep a session and messages of their own, which end with the app's session. */
export async function leaveCommunity() {
  if (!storage.get('community_entered')) return
  if (await visit(SIGN_OUT_KEY, 20_000)) storage.remove('community_entered')
}
