import { anyStorage, storage } from '../../platform/storage'
import { credential } from '../session/session'
import { CACHE_CONFIG, cacheManager as used, entryAt } from '../storage/cacheManager'
import { accountCaches } from '../storage/storageKeys'

const { HISTORY_RECORDS, CALENDAR_MARKS } = CACHE_CONFIG
const isEmpty = (value: unknown) => value === undefined || value === null || value === ''
const removeAll = (keys: string[]) => keys.forEach(storage.remove)

/** The cache manager with what the app doesn't ask of it. */
export const cacheManager = {
  ...used,

  getCurrentUserId: () => credential() || null,
  clearCache: used.remove,

  clear() {
    storage.clear()
    return true
  },

  getInfo(key: string) {
    const data = anyStorage.get(key)
    if (isEmpty(data)) return { exists: false as const, key }
    const entry = entryAt(key)
    if (!entry) return { exists: true as const, isStandardFormat: false as const, data }
    const elapsed = Date.now() - entry.timestamp
    const remaining = entry.expireTime - elapsed
    return {
      exists: true as const,
      isStandardFormat: true as const,
      ...entry,
      elapsed,
      remaining,
      isExpired: remaining < 0,
    }
  },

  /** Counts as written now. */
  refresh(key: string, expireTime?: number) {
    const entry = entryAt(key)
    return !isEmpty(entry?.data) && used.set(key, entry!.data, expireTime ?? entry!.expireTime)
  },

  setMultiple: (items: { key: string; data: unknown; expireTime?: number }[]) =>
    items.map(({ key, data, expireTime }) => ({ key, success: used.set(key, data, expireTime) })),
  removeMultiple: (keys: string[]) => keys.map(key => ({ key, success: used.remove(key) })),

  /** A day of the diary changed. The diary's own `dayWritten` clears all that it keeps of it, and tells everyone. */
  clearRecordCache(date: string | number, type: string, petId: number | string | undefined = storage.get('petId')) {
    const day = String(date)
    if (isEmpty(petId) || !/^\d{8}$/.test(day)) {
      console.warn('[cache] 未找到宠物或日期，跳过日记缓存清除')
      return false
    }
    storage.remove(`${HISTORY_RECORDS.key}_${petId}_${day}_${type}`)
    storage.remove(`${CALENDAR_MARKS.key}_${petId}_${day.slice(0, 6)}`)
    const marks = `record_calendar_mark:${credential()}:${petId}:`
    removeAll(storage.keys().filter(key => key.startsWith(marks)))
    return true
  },

  /** What the host says of the pets; what was only written down here stays. */
  clearAllPetCache() {
    removeAll(accountCaches().filter(key => key.startsWith('pet_')))
    return true
  },

  clearCurrentUserCache() {
    if (!credential()) return false
    removeAll(accountCaches())
    return true
  },

  /** Puts pets that were stored without an owner under the account that is open now. */
  migrateToUserIsolation() {
    if (!credential()) return false
    used.getPetListCache()
    for (const key of storage.keys()) {
      const petId = /^pet_basic_info_(\d+)$/.exec(key)?.[1]
      if (petId) used.getPetBasicInfo(petId)
    }
    return true
  },
}
