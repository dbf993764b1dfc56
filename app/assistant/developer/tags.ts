import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    /** What the host filed answers under, the oldest first. */
    doctor_cat_tags: string[]
    doctor_cat_askcount: { date: string; count: number; timestamp: number }
  }
}

const MOST = 100
const MOST_A_DAY = 300
const today = () => new Date().toDateString()

/** The tags that answers in one piece come with, and their own count of a day. */
export const tagCache = {
  getCachedTags: () => storage.get('doctor_cat_tags') ?? [],
  getRecentTags: (count = 5) => tagCache.getCachedTags().slice(-count),
  addTag(tag: string) {
    const tags = tagCache.getCachedTags()
    if (tag && !tags.includes(tag)) storage.set('doctor_cat_tags', [...tags, tag].slice(-MOST))
  },
  clearTags: () => storage.remove('doctor_cat_tags'),
  handleApiResponse({ tag, askcount: count }: { tag?: string; askcount?: number }) {
    if (!tag) return
    tagCache.addTag(tag)
    if (count !== undefined) storage.set('doctor_cat_askcount', { date: today(), count, timestamp: Date.now() })
  },
  getTodayAskCount() {
    const stored = storage.get('doctor_cat_askcount')
    const count = stored?.date === today() ? stored.count : 0
    return { count, remaining: Math.max(0, MOST_A_DAY - count), isLimitReached: count >= MOST_A_DAY }
  },
  getTagStats() {
    const { count: askCount, remaining: remainingQuestions, isLimitReached } = tagCache.getTodayAskCount()
    const totalTags = tagCache.getCachedTags().length
    return { totalTags, recentTags: tagCache.getRecentTags(10), askCount, remainingQuestions, isLimitReached }
  },
}
