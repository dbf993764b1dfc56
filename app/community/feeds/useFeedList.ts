import { computed, ref, shallowReactive } from 'vue'
import type { Feed, FeedPage } from '../../../api/community'
import { usePagedList } from '../../core/requests/usePagedList'
import { fetchFollowFeedPage, fetchPublicFeedPage, fetchPublicFeedPageCond, fetchUserUniqueId } from '../communityApi'
import { learnFeeds } from './feedStore'

/** What an answer holds, for a list that goes on from there. */
export function pageOfFeeds({ feed_list, has_next, next_token }: FeedPage, asked: number) {
  return { rows: learnFeeds(feed_list, asked), next: (has_next === 1 && next_token) || undefined }
}

export type FeedTab = 'public' | 'follow'

/** The feeds of everybody, or of those whom the user follows, or all in which a word was found. */
export function useFeedList() {
  const tab = ref<FeedTab>('public')
  /** What was searched for last: what is being typed doesn't count yet. */
  const searched = ref('')
  /** Each has something to show at once when the user comes back to it. */
  const known = shallowReactive(new Map<string, readonly Feed[]>())
  const which = () => (searched.value ? `search ${searched.value}` : tab.value)

  const list = usePagedList<Feed, string>({
    key: feed => feed.feed_id,
    of: which,
    stored: computed({
      get: () => known.get(which()),
      set: rows => void known.set(which(), rows ?? []),
    }),
    async load(nextToken) {
      const [searchText, follow] = [searched.value, tab.value === 'follow']
      const uniqueId = await fetchUserUniqueId()
      const asked = performance.now()
      const answer = searchText
        ? fetchPublicFeedPageCond({ searchText, nextToken })
        : (follow ? fetchFollowFeedPage : fetchPublicFeedPage)({ uniqueId, nextToken })
      return pageOfFeeds(await answer, asked)
    },
  })
  return { tab, searched, list }
}
