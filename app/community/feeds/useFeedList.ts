import { computed, ref } from 'vue'
import type { Feed, FeedPage } from '../../../api/community'
import { usePagedList } from '../../core/lists/usePagedList'
import { storage } from '../../platform/storage'
import { fetchFollowFeedPage, fetchPublicFeedPage, fetchPublicFeedPageCond, fetchUserUniqueId } from '../communityApi'
import { learnFeeds } from './feedStore'

/** What an answer holds, for a list that goes on from there. */
export function pageOfFeeds({ feed_list, has_next, next_token }: FeedPage, asked: number) {
  return { rows: learnFeeds(feed_list, asked), next: (has_next === 1 && next_token) || undefined }
}

export type FeedTab = 'public' | 'follow'

declare module '../../platform/storage' {
  interface StoredValues {
    /** What each tab showed last. */
    'discover_feeds_*': readonly Feed[]
  }
}

/** The feeds of everybody, or of those whom the user follows, or all in which a word was found. */
export function useFeedList() {
  const tab = ref<FeedTab>('public')
  /** What was searched for last: what is being typed doesn't count yet. */
  const searched = ref('')
  const key = () => `discover_feeds_${tab.value}` as const

  const list = usePagedList<Feed, string>({
    key: feed => feed.feed_id,
    of: () => searched.value || key(),
    stored: computed({
      get: () => (searched.value ? undefined : storage.get(key())),
      set: rows => void (searched.value || storage.set(key(), rows)),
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
