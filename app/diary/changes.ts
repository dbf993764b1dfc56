import { cacheManager } from '../core/storage/cacheManager'
import { clearByDate } from './diaryCache'
import type { RecordKind } from './kinds'

/**
 * Whoever has written into the diary says so here, once for each day: what is kept of that day goes, and `recordInserted`
 * tells everyone who shows it.
 */
export function dayWritten(day: string, kind: RecordKind, petIds: readonly number[]) {
  const date = day.replaceAll('-', '')
  for (const petId of new Set(petIds)) {
    clearByDate(petId, date)
    cacheManager.clearRecordCache(date, kind, petId)
  }
}
