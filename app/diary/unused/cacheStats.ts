/*
 * Counts the entries of the diary cache by family and by expiry, and adds up the length of their
 * JSON.
 */
import { cacheManager } from '../../core/storage/cacheManager'
import { entryAt, familyNames, ofFamily } from '../diaryCache'

export function getCacheStats() {
  const keys = familyNames.flatMap(ofFamily)
  // Length is in UTF-16 units, not bytes: 2048 of them show as "2.00" in `totalSizeKB`.
  const totalSize = keys.reduce((sum, key) => sum + JSON.stringify(entryAt(key)).length, 0)
  return {
    totalCount: keys.length,
    calendarMarkCount: ofFamily('record_calendar_mark').length,
    monthSummaryCount: ofFamily('record_month_summary').length,
    dailySingleCount: ofFamily('record_daily_single').length,
    dailyRangeCount: ofFamily('record_daily_range').length,
    singleTypeCount: ofFamily('record_single').length,
    expiredCount: keys.filter(key => !cacheManager.isValid(key)).length,
    totalSize,
    totalSizeKB: (totalSize / 1024).toFixed(2),
  }
}
