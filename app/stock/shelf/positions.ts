import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    inventory_browsing_position: StoredBrowsingState
  }
}

const KEY = 'inventory_browsing_position'
const DAY = 24 * 60 * 60_000

interface StoredBrowsingState {
  /** How far the list was scrolled under each chip, in pixels. */
  scrollPositions: Record<string, number>
  timestamp: number
}

/** Where somebody was in the cupboard, for when they come back on the same day. */
export const saveBrowsingPosition = (scrollPositions: Record<string, number>) =>
  storage.set(KEY, { scrollPositions, timestamp: Date.now() })

export function restoreBrowsingPosition() {
  const kept = storage.get(KEY)
  if (kept && Date.now() - kept.timestamp < DAY) return { ...kept.scrollPositions }
  storage.remove(KEY)
  return {}
}
