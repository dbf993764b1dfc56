import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'yachong_expo_*': Partial<ExpoCache> | string
  }
}

/** What a phone knows of somebody's visit to the fair, so that the card shows without a network, too. */
export interface ExpoCache {
  /** Empty until the host has said it. */
  role: 'official' | 'user' | ''
  color: string
  count: number
  qrGenerated: boolean
  qrcodeUrl: string
  /** The code's picture itself, and the address it came from. */
  qrcodeLocalPath: string
  qrcodeLocalUrl: string
  collect: Record<string, number>
  collectUsedTs: number
  baseUsedTs: number
  position: string
  /** When the host last said how far the card is. */
  lastProgressAt: number
}

const nothing: ExpoCache = {
  role: '',
  color: '',
  count: 0,
  qrGenerated: false,
  qrcodeUrl: '',
  qrcodeLocalPath: '',
  qrcodeLocalUrl: '',
  collect: {},
  collectUsedTs: -1,
  baseUsedTs: -1,
  position: '',
  lastProgressAt: 0,
}

export const getStorageKey = (userid: string) => `yachong_expo_${userid || 'unknown'}` as const

export function loadCache(userid: string): ExpoCache {
  try {
    const stored = storage.get(getStorageKey(userid))
    const card = typeof stored === 'string' ? (JSON.parse(stored) as Partial<ExpoCache>) : stored
    return { ...nothing, ...card }
  } catch (error) {
    console.warn('[yachong-expo] loadCache failed', error)
    return { ...nothing }
  }
}

export function saveCache(userid: string, patch: Partial<ExpoCache>) {
  const card = { ...loadCache(userid), ...patch }
  storage.set(getStorageKey(userid), card)
  return card
}
