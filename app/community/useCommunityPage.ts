import { onPageHide, onPageShow, onPageUnload } from '../platform/pages'
import { communityDmStore } from './messages/communityDmStore'

/** For each page of the community: while one is open, its person hears of what others write and do. */
export function useCommunityPage() {
  onPageShow(communityDmStore.onDiscoverPageShow)
  onPageHide(communityDmStore.onDiscoverPageHide)
  onPageUnload(communityDmStore.onDiscoverPageHide)
}
