import { anyStorage, storage } from '../../platform/storage'
import { migrateUserScopedKeys } from './keyMigration'
import { credential } from '../session/session'
import { accountCaches, personalKeys } from './storageKeys'

type PetId = number | string

export interface CacheEntry<T = unknown> {
  data: T
  /** When it was written and how long it is good for, in milliseconds. */
  timestamp: number
  expireTime: number
}

const MINUTE = 60_000
const YEAR = 365 * 24 * 60 * MINUTE

export const CACHE_CONFIG = {
  PET_BASIC_INFO: { key: 'pet_basic_info', expireTime: YEAR, level: 'PERMANENT' },
  PET_LIST: { key: 'pet_list', expireTime: YEAR, level: 'PERMANENT' },
  DEVICE_STATUS: { key: 'device_status', expireTime: 12 * 60 * MINUTE, level: 'MEDIUM' },
  CALENDAR_MARKS: { key: 'calendar_marks', expireTime: 30 * MINUTE, level: 'MEDIUM' },
  HISTORY_RECORDS: { key: 'history_records', expireTime: 5 * MINUTE, level: 'SHORT' },
  DAILY_DATA: { key: 'daily_data', expireTime: 5 * MINUTE, level: 'SHORT' },
  FAMILY_LIST: { key: 'family_list', expireTime: 3 * MINUTE, level: 'SHORT' },
  FAMILY_MSGS: { key: 'family_msgs', expireTime: 3 * MINUTE, level: 'SHORT' },
  FAMILY_MEMBERS: { key: 'family_members', expireTime: 5 * MINUTE, level: 'SHORT' },
  PET_INFO: { key: 'pet_info', expireTime: 15 * MINUTE, level: 'SHORT' },
} as const

const { PET_LIST, PET_BASIC_INFO } = CACHE_CONFIG

export function entryAt(key: string) {
  const value = anyStorage.get<Partial<CacheEntry>>(key)
  return value?.timestamp && value.expireTime ? (value as CacheEntry) : undefined
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''
const isExpired = ({ timestamp, expireTime }: CacheEntry) => Date.now() - timestamp > expireTime
const removeAll = (keys: string[]) => keys.forEach(storage.remove)

/** What the host said, kept with the time it was said. Each account has its own copies, under its credential. */
export const cacheManager = {
  generateUserKey(base: string, suffix?: PetId | null) {
    const parts = [base, credential(), suffix].filter(part => !isEmpty(part))
    return parts.join('_')
  },

  /** False: there was no room, or the data can't be stored. */
  set(key: string, data: unknown, expireTime: number = 5 * MINUTE) {
    try {
      anyStorage.set(key, { data, timestamp: Date.now(), expireTime } satisfies CacheEntry)
      return true
    } catch (error) {
      console.error('[cache] 写入失败', error)
      return false
    }
  },

  /** The data, or a value that was stored without a time as it is. What is too old is gone, unless that doesn't matter. */
  get<T>(key: string, checkExpiry = true): T | null {
    const entry = entryAt(key)
    if (!entry) return anyStorage.get<T>(key) ?? null
    if (!checkExpiry || !isExpired(entry)) return entry.data as T
    storage.remove(key)
    return null
  },

  isValid(key: string) {
    const entry = entryAt(key)
    return entry ? !isExpired(entry) : !isEmpty(anyStorage.get(key))
  },

  remove(key: string) {
    storage.remove(key)
    return true
  },

  /** The pets as the tab container stored them, however long ago. */
  getPetListCache<Pet>(): readonly Pet[] | null {
    const list = cacheManager.get<Pet[]>(cacheManager.generateUserKey(PET_LIST.key), false)
    if (list) return list
    const unscoped = cacheManager.get<Pet[]>(PET_LIST.key, false)
    if (!Array.isArray(unscoped) || !unscoped.length) return null
    storage.remove(PET_LIST.key)
    cacheManager.setPetListCache(unscoped)
    return unscoped
  },
  setPetListCache: (list: readonly unknown[], expireTime: number = PET_LIST.expireTime) =>
    cacheManager.set(cacheManager.generateUserKey(PET_LIST.key), list, expireTime),

  getPetBasicInfo<Pet>(petId: PetId): Pet | null {
    const info = cacheManager.get<Pet>(cacheManager.generateUserKey(PET_BASIC_INFO.key, petId), false)
    if (info) return info
    const [unscoped] = unscopedPetKeys(petId)
      .map(key => cacheManager.get<Pet>(key, false))
      .filter(Boolean)
    if (unscoped) cacheManager.updatePetBasicInfo(petId, unscoped)
    return unscoped ?? null
  },
  setPetBasicInfo: (petId: PetId, info: unknown) =>
    cacheManager.set(cacheManager.generateUserKey(PET_BASIC_INFO.key, petId), info, PET_BASIC_INFO.expireTime),
  updatePetBasicInfo(petId: PetId, info: unknown) {
    removeAll(unscopedPetKeys(petId))
    return cacheManager.setPetBasicInfo(petId, info)
  },

  /** Drops what is kept for one pet. The list and the basic info of the account stay: whoever changes them writes them. */
  clearPetCache(petId: PetId, includeLongTerm = false) {
    removeAll(['pet_daily_data', 'pet_records', 'pet_stats', 'pet_info'].map(base => `${base}_${petId}`))
    if (includeLongTerm) removeAll([PET_LIST.key, ...unscopedPetKeys(petId)])
    return true
  },

  migrateUserScopedKeys,

  /** Someone else signs in: nothing of the last person stays. */
  clearAllUserData() {
    removeAll(personalKeys())
    return true
  },

  /** "清除缓存": whatever comes again from the host. */
  clearForSettings() {
    const clearedKeys = accountCaches()
    const clearedSizeBytes = clearedKeys.reduce(
      (sum, key) => sum + cacheManager.estimateStorageSize(anyStorage.get(key)),
      0,
    )
    removeAll(clearedKeys)
    return {
      success: true,
      clearedCount: clearedKeys.length,
      clearedSizeBytes,
      clearedSizeText: cacheManager.formatBytes(clearedSizeBytes),
      clearedKeys,
    }
  },

  estimateStorageSize: (value: unknown) => (typeof value === 'string' ? value : (JSON.stringify(value) ?? '')).length,

  formatBytes(bytes: number) {
    if (!(bytes > 0)) return '0B'
    if (bytes < 1024) return `${Math.floor(bytes)}B`
    return bytes < 1024 ** 2 ? `${(bytes / 1024).toFixed(1)}KB` : `${(bytes / 1024 ** 2).toFixed(2)}MB`
  },
}

const unscopedPetKeys = (petId: PetId) => [`pet_basic_info_${petId}`, `pet_basic_msg_${petId}`]
