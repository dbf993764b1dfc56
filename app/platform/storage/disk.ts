/** The browser's database under the storage. */
export interface Disk {
  load(): Promise<[string, unknown][]>
  /**
   * Writes the keys' present values in one go; an undefined value deletes. Answers the keys that couldn't be written.
   * Everything is handed over before this returns, so that a page that closes next still gets its writes done.
   */
  write(keys: string[], valueOf: (key: string) => unknown): Promise<string[]>
  read(keys: string[]): Promise<unknown[]>
}

const result = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.addEventListener('success', () => resolve(request.result))
    request.addEventListener('error', () => reject(request.error))
  })

declare global {
  /** The disk takes its time, so index.html asks for it before any script is there. */
  var askedDisk: Promise<IDBDatabase> | undefined
}

function ask(name: string) {
  const opening = indexedDB.open(name, 1)
  opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore('values'))
  return result(opening)
}

/** Stands in for a database that the browser doesn't give, as in some private windows. */
export const noDisk: Disk = { load: async () => [], write: async keys => keys, read: async () => [] }

export async function openDisk(name: string): Promise<Disk> {
  let database = await connect()

  async function connect() {
    const opened = await (globalThis.askedDisk ?? ask(name))
    globalThis.askedDisk = undefined
    // Lets another tab delete or renew the database.
    opened.addEventListener('versionchange', () => opened.close())
    return opened
  }

  function put(keys: string[], valueOf: (key: string) => unknown) {
    // Waiting for the disk itself would slow every write down and only guards against a power cut.
    const transaction = database.transaction('values', 'readwrite', { durability: 'relaxed' })
    const store = transaction.objectStore('values')
    for (const key of keys) {
      const value = valueOf(key)
      value === undefined ? store.delete(key) : store.put(value, key)
    }
    transaction.commit?.()
    return new Promise<void>((resolve, reject) => {
      transaction.addEventListener('complete', () => resolve())
      transaction.addEventListener('abort', () => reject(transaction.error))
    })
  }

  async function write(keys: string[], valueOf: (key: string) => unknown, again = true): Promise<string[]> {
    try {
      await put(keys, valueOf)
      return []
    } catch (error) {
      // Phones cut the connection of an app that was away for long; a new one works.
      if (again) {
        const old = database
        database = await connect().catch(() => old)
        if (database !== old) old.close()
        return write(keys, valueOf, false)
      }
      // One value too large for the disk doesn't take the others with it.
      if (keys.length > 1) return (await Promise.all(keys.map(key => write([key], valueOf, false)))).flat()
      console.error('[storage] not saved:', error)
      return keys
    }
  }

  return {
    async load() {
      const store = database.transaction('values').objectStore('values')
      const [keys, values] = await Promise.all([result(store.getAllKeys()), result(store.getAll())])
      return keys.map((key, index) => [String(key), values[index]])
    },
    write,
    read(keys) {
      const store = database.transaction('values').objectStore('values')
      return Promise.all(keys.map(key => result<unknown>(store.get(key))))
    },
  }
}
