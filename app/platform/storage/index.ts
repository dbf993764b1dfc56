import { computed, shallowReactive, toRaw } from 'vue'
import { noDisk, openDisk, type Disk } from './disk'
import { events } from '../events'
import { leaveBehind, onLeftBehind, takeLeftBehind } from './lastWords'

declare module '../events' {
  interface AppEvents {
    /** Another tab has written these keys, and they can be read here now. */
    storedElsewhere: readonly string[]
    /** There was no room for these keys: what they hold ends with the page. */
    notStored: readonly string[]
  }
}

/**
 * What lies under each key. Whoever writes one adds it here from their own file, with a star for an end that changes:
 * `declare module '../platform/storage' { interface StoredValues { petName: string; 'pet_avatar_msg_*': string } }`
 */
export interface StoredValues {}

type KeyOf<Name> = Name extends `${infer Start}*` ? `${Start}${string}` : Name
type Key = { [Name in keyof StoredValues]: KeyOf<Name> }[keyof StoredValues] & string
type NameOf<K> = K extends keyof StoredValues
  ? K
  : { [Name in keyof StoredValues]: K extends KeyOf<Name> ? Name : never }[keyof StoredValues]
type Stored<K> = StoredValues[NameOf<K>]

/**
 * Key-value storage that answers at once: everything lies in memory, filled by `openStorage` before the app starts,
 * and is written to the browser's database behind. What is read can't be changed in place: store a changed copy. Whoever
 * shows something of it follows each change, also from another tab.
 */
const memory = shallowReactive(new Map<string, unknown>())
const changed = new Set<string>()
/** The keys that aren't on the disk yet, with the write that takes them there. */
const onTheWay = new Map<string, Promise<boolean>>()
let disk: Disk | undefined
let tabs: BroadcastChannel | undefined
let saved = Promise.resolve(true)

/** Where the browser has no database to give, as in some private windows, everything lasts as long as the page. */
export async function openStorage(name = 'tabiro') {
  try {
    const opened = await openDisk(name)
    for (const [key, value] of await opened.load()) memory.set(key, value)
    disk = opened
  } catch (error) {
    console.warn('[storage] only in memory:', error)
    disk = noDisk
    return
  }
  bringHome()
  onLeftBehind(bringHome)
  addEventListener('pagehide', () => {
    writeBehind()
    if (onTheWay.size) leaveBehind([...onTheWay.keys()].map(key => (memory.has(key) ? [key, memory.get(key)] : [key])))
  })
  // The browser may bring the page back as it was, and then nothing was lost.
  addEventListener('pageshow', event => event.persisted && takeLeftBehind())
  tabs = 'BroadcastChannel' in globalThis ? new BroadcastChannel(name) : undefined
  tabs?.addEventListener('message', event => void takeOver(event.data as string[]))
}

/** Takes over what a page that closed couldn't write any more. */
function bringHome() {
  const left = takeLeftBehind()
  for (const [key, ...value] of left) {
    if (value.length) memory.set(key, value[0])
    else memory.delete(key)
    changes(key)
  }
  if (left.length)
    events.emit(
      'storedElsewhere',
      left.map(([key]) => key),
    )
}

/** True once everything written so far is on the disk; false if some of it can't be. */
export async function storageSaved() {
  writeBehind()
  return disk ? saved : false
}

/** For caches and clean-ups, which take keys as they come. Everyone else uses `storage`, which knows what each holds. */
export const anyStorage = {
  get<T>(key: string) {
    const value = memory.get(key)
    // Only now: most of what is stored isn't read in every session.
    return (Object.isFrozen(value) ? value : freeze(value)) as T | undefined
  },
  /** An undefined value removes the key. */
  set(key: string, value: unknown) {
    if (value === undefined) return storage.remove(key)
    memory.set(key, copy(value))
    changes(key)
  },
}

export const storage = {
  get: <K extends Key>(key: K) => anyStorage.get<Stored<K>>(key),
  set: <K extends Key>(key: K, value: Stored<K> | undefined) => anyStorage.set(key, value),
  has: (key: string) => memory.has(key),
  keys: () => [...memory.keys()],
  remove(key: string) {
    if (memory.delete(key)) changes(key)
  },
  clear() {
    for (const key of storage.keys()) storage.remove(key)
  },
}

/** What lies under a key, as a ref. The key may change, as with the account. */
export const storedRef = <K extends Key>(key: () => K) =>
  computed<Stored<K> | undefined>({ get: () => storage.get(key()), set: value => storage.set(key(), value) })

/** What changes in one go is written together, still before the page can close. */
function changes(key: string) {
  if (!changed.size) queueMicrotask(writeBehind)
  changed.add(key)
}

function writeBehind() {
  const keys = [...changed]
  changed.clear()
  if (!disk || !keys.length) return
  const written = disk
    .write(keys, key => memory.get(key))
    .then(lost => {
      if (lost.length) events.emit('notStored', lost)
      return !lost.length
    })
  for (const key of keys) onTheWay.set(key, written)
  void written.then(() => keys.forEach(key => onTheWay.get(key) === written && onTheWay.delete(key)))
  saved = Promise.all([saved, written]).then(all => all.every(Boolean))
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
  void written.then(() => tabs?.postMessage(keys))
}

/** Another tab has written: reads that, unless this one writes the same meanwhile. */
async function takeOver(keys: string[]) {
  const before = keys.map(key => memory.get(key))
  const values = await disk!.read(keys)
  keys.forEach((key, index) => {
    if (memory.get(key) !== before[index] || changed.has(key)) return
    if (values[index] === undefined) memory.delete(key)
    else memory.set(key, values[index])
  })
  events.emit('storedElsewhere', keys)
}

const isPlain = (value: object) => [Object.prototype, null].includes(Object.getPrototypeOf(value) as object | null)

/** A copy of our own, free of Vue's reactive wrappers, which no database takes. */
function copy(value: unknown): unknown {
  if (typeof value === 'function') throw new TypeError('A function can’t be stored')
  if (typeof value !== 'object' || value === null) return value
  const raw = toRaw(value)
  if (Array.isArray(raw)) return raw.map(copy)
  if (isPlain(raw)) return Object.fromEntries(Object.entries(raw).map(([key, each]) => [key, copy(each)]))
  return structuredClone(raw)
}

function freeze(value: unknown) {
  if (typeof value !== 'object' || value === null || !(Array.isArray(value) || isPlain(value))) return value
  Object.values(value).forEach(freeze)
  return Object.freeze(value)
}
