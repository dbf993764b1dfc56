import { formatDateCompact } from '../core/values/dates'
import { storage } from '../platform/storage'
import { LIMITS } from './constants'

declare module '../platform/storage' {
  interface StoredValues {
    /** How many questions were asked, and on which day. */
    askCount: number
    askCountDate: string
  }
}

/** The host counts; this phone remembers what it heard last, for the rest of that day. */
export const getAskCount = () =>
  storage.get('askCountDate') === formatDateCompact() ? (storage.get('askCount') ?? 0) : 0

export const remainingQuestions = () => Math.max(0, LIMITS.MAX_DAILY_QUESTIONS - getAskCount())

export function updateAskCount(count?: number) {
  if (count === undefined) return
  storage.set('askCount', count)
  storage.set('askCountDate', formatDateCompact())
}
