import { shallowReactive } from 'vue'
import type { Feed, Film } from '../../../api/community'
import { tellFailure } from '../../core/useAction'
import { events } from '../../platform/events'
import { collectFeed, fetchUserUniqueId, likeFeed, uncollectFeed, unlikeFeed } from '../communityApi'
import { createFlips } from '../flips'
import { follows } from '../people/follows'

/**
 * One record for each feed, which every page shows that has it: what is done on one is so on all, and a page that opens
 * has something to show at once.
 */
const feeds = shallowReactive(new Map<string, Feed>())
const likes = createFlips()
const collects = createFlips()
events.on('accountChanged', () => feeds.clear())

/** Takes what the host said, when asked at that time (`performance.now()`). */
export function learnFeeds(told: readonly Feed[], asked: number) {
  const ids = told.map(feed => feed.feed_id)
  likes.learn(ids, asked)
  collects.learn(ids, asked)
  follows.learn(
    told.map(feed => feed.author_unique_id),
    asked,
  )
  for (const feed of told) feeds.set(feed.feed_id, feed)
  return told
}

const turned = (count: number, told: 0 | 1, on: boolean) => ({
  on: on ? (1 as const) : (0 as const),
  count: Math.max(0, count + Number(on) - told),
})

/** The feed as it stands now, if it is known. */
export function feedNow(feedId: string): Feed | undefined {
  const feed = feeds.get(feedId)
  if (!feed) return
  const like = turned(feed.like_count, feed.is_like, likes.isOn(feedId, feed.is_like === 1))
  const collect = turned(feed.collect_count, feed.is_collect, collects.isOn(feedId, feed.is_collect === 1))
  const followed = follows.isOn(feed.author_unique_id, feed.is_follow === 1) ? 1 : 0
  return {
    ...feed,
    is_like: like.on,
    like_count: like.count,
    is_collect: collect.on,
    collect_count: collect.count,
    is_follow: feed.is_follow === 2 ? 2 : followed,
  }
}

/** After the host has taken a change. */
export function changeFeed(feedId: string, fields: Partial<Feed>) {
  const feed = feeds.get(feedId)
  if (feed) feeds.set(feedId, { ...feed, ...fields })
}
export const forgetFeed = (feedId: string) => feeds.delete(feedId)

const turning =
  (flips: typeof likes, put: typeof likeFeed, take: typeof unlikeFeed) => async (feedId: string, on: boolean) => {
    try {
      await flips.turn(feedId, on, async () => {
        const userUniqueId = await fetchUserUniqueId()
        await (on ? put({ feedId, userUniqueId }) : take({ feedId }))
      })
    } catch (error) {
      tellFailure(error, '操作失败')
    }
  }
export const turnLike = turning(likes, likeFeed, unlikeFeed)
export const turnCollect = turning(collects, collectFeed, uncollectFeed)

/** Its title and its text, once where they are the same. */
export const wordsOf = ({ title, text }: Feed) => (title && text !== title ? [title, text] : ['', text])

/** The pictures, or the film, and what stands for it in a list. */
export function mediaOf({ attachment }: Feed) {
  const items = attachment.pic_url_list
  const film = items.find((item): item is Film => typeof item === 'object')
  const pictures = items.filter(item => typeof item === 'string')
  return { pictures, film, cover: film ? film.main_page : pictures[0] }
}
