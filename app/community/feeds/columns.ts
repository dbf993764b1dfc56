import type { Feed } from '../../../api/community'
import { mediaOf, wordsOf } from './feedStore'

/** About how tall a card will be, before its picture is there. */
export function estimateCardHeight(feed: Feed) {
  const length = wordsOf(feed).join('\n').trim().length
  const words = length > 36 ? 72 : length ? 47 : 0
  return 56 + (mediaOf(feed).cover ? 220 : 120) + words
}

/**
 * Puts each feed into the shorter of two columns, where it then stays: nobody's card jumps to the other side while they
 * read. `heights` tells how tall the columns have really become.
 */
export function createColumns() {
  let sides = new Map<string, 0 | 1>()

  return function split(feeds: readonly Feed[], heights: () => readonly [number, number]) {
    const stay = feeds.some(({ feed_id }) => sides.has(feed_id))
    const tall = stay ? [...heights()] : [0, 0]
    const before = sides
    sides = new Map()
    for (const feed of feeds) {
      let side = before.get(feed.feed_id)
      if (side === undefined) {
        side = tall[0]! <= tall[1]! ? 0 : 1
        tall[side]! += estimateCardHeight(feed)
      }
      sides.set(feed.feed_id, side)
    }
    return ([0, 1] as const).map(side => feeds.filter(({ feed_id }) => sides.get(feed_id) === side))
  }
}
