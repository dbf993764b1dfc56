import { openDatabase, type Disk } from './disk'

/**
 * Key-value storage that answers at once: everything lies in memory, filled by `openStorage` before the app starts,
 * and is written to the browser's database behind. What is read can't be changed in place: store a changed copy.
 */
const memory = new Map<string, unknown>()
let disk: Disk | undefined

export async function openStorage(name = 'tabiro') {
  const opened = await openDatabase(name)
  disk = opened
  for (const [key, value] of await opened.load()) memory.set(key, freeze(value))
}

/** Everything written so far is on the disk. */
export const storageSaved = () => disk?.saved() ?? Promise.resolve()

export const storage = {
  get: <T>(key: string) => memory.get(key) as T | undefined,
  has: (key: string) => memory.has(key),
  keys: () => [...memory.keys()],
  /** An undefined value removes the key. */
  set(key: string, value: unknown) {
    if (value === undefined) return storage.remove(key)
    const copy = freeze(structuredClone(plain(value)))
    memory.set(key, copy)
    disk?.put(key, copy)
  },
  remove(key: string) {
    if (memory.delete(key)) disk?.delete(key)
  },
  clear() {
    for (const key of storage.keys()) storage.remove(key)
  },
}

/** Vue's reactive objects can't be cloned; what they stand for can. */
function plain(value: unknown): unknown {
  if (typeof value !== 'object' || value === null || value instanceof Date || value instanceof Blob) return value
  if (Array.isArray(value)) return value.map(plain)
  return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, plain(each)]))
}

function freeze<T>(value: T): T {
  if (typeof value !== 'object' || value === null || Object.isFrozen(value) || value instanceof Blob) return value
  Object.values(value).forEach(freeze)
  return Object.freeze(value)
}
