import { formatDateTime } from '../core/values/dates'
import { storage } from '../platform/storage'

/** How the host writes it: only it knows what it means. */
export type Version = string | number

declare module '../platform/storage' {
  interface StoredValues {
    inventory_item_version: Version
    inventory_version_timestamp: number
  }
}

const VERSION = 'inventory_item_version'
const STORED_AT = 'inventory_version_timestamp'
const NONE = '-1'
const DAY = 24 * 60 * 60_000
const EXPIRE_DAYS = 30

/** How far the host's changes to the stock are known here. Without a version, the host sends everything. */
export const versionManager = {
  /** "-1" when there is none, or none that was renewed in the last thirty days. */
  getVersion(): Version {
    const { version, expired } = versionManager.getVersionInfo()
    if (!expired) return version
    versionManager.clearVersion()
    return NONE
  },

  /** False: it is no version. */
  setVersion(version: Version | undefined) {
    if (!versionManager.isValidVersion(version)) {
      console.warn('[VersionManager] 尝试设置无效版本号:', version)
      return false
    }
    storage.set(VERSION, version)
    storage.set(STORED_AT, Date.now())
    return true
  },

  clearVersion() {
    storage.remove(VERSION)
    storage.remove(STORED_AT)
    return true
  },
  /** The next pull brings everything. */
  forceFullSync: () => versionManager.clearVersion(),

  isValidVersion: (version: Version | undefined): version is Version => !['', NONE].includes(String(version ?? '')),

  /** 1 when the first is newer, -1 when it is older. */
  compareVersion(one: Version, other: Version) {
    if (one === other) return 0
    if (one === NONE) return -1
    if (other === NONE) return 1
    const [first, second] = [one, other].map(version => parseFloat(String(version))) as [number, number]
    if (!Number.isNaN(first + second)) return Math.sign(first - second)
    return String(one) < String(other) ? -1 : 1
  },
  needsUpdate: (version: Version) => versionManager.compareVersion(version, versionManager.getVersion()) === 1,

  getVersionInfo() {
    const version = storage.get(VERSION)
    const timestamp = storage.get(STORED_AT)
    if (!version || !timestamp) return { version: NONE, exists: false, expired: false, age: 0, ageInDays: 0 }
    const age = Date.now() - timestamp
    return {
      version,
      exists: true,
      expired: age > EXPIRE_DAYS * DAY,
      age,
      ageInDays: Math.floor(age / DAY),
      timestamp,
      timestampFormatted: formatDateTime(timestamp),
      expireTime: EXPIRE_DAYS * DAY,
      expireTimeInDays: EXPIRE_DAYS,
    }
  },
}
