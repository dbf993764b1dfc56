import { anyStorage, storage } from '../../../platform/storage'

interface Envelope {
  value: unknown
  timestamp: number
  sensitive: boolean
  /** Milliseconds since 1970. */
  expireTime?: number
  encrypted?: true
}

/** Not to be read in passing, but there is no key: whoever wants to can undo it. */
const encode = (value: unknown) => btoa(encodeURIComponent(JSON.stringify(value)))
const decode = (text: string): unknown => JSON.parse(decodeURIComponent(atob(text)))

/** Keeps a value for so many milliseconds, if any are given. */
export function secureStore(key: string, value: unknown, { encrypt = false, expireTime = 0, sensitive = false } = {}) {
  const timestamp = Date.now()
  if (sensitive) console.warn('[support] 存储敏感数据:', key)
  const envelope: Envelope = {
    value: encrypt ? encode(value) : value,
    timestamp,
    sensitive,
    ...(expireTime && { expireTime: timestamp + expireTime }),
    ...(encrypt && { encrypted: true }),
  }
  anyStorage.set(key, JSON.stringify(envelope))
}

export function secureRetrieve(key: string, otherwise?: unknown) {
  const stored = anyStorage.get<string>(key)
  if (!stored) return otherwise
  try {
    const { value, expireTime, encrypted } = JSON.parse(stored) as Envelope
    if (!expireTime || Date.now() <= expireTime) return encrypted ? decode(value as string) : value
    storage.remove(key)
  } catch (error) {
    console.error('[support]', key, error)
  }
  return otherwise
}

/** Whose things lie on this device is the session's to know. */
const ofTheSession = 'im_user_phone_number'

/** Drops all that anybody on this device has said to shops. Answers how many keys went. */
export function clearIMStorage() {
  const keys = storage.keys().filter(key => key.startsWith('im_') && key !== ofTheSession)
  keys.forEach(storage.remove)
  return keys.length
}
