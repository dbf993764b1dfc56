/** The browser's database under the storage: writes are gathered and go out together. */
export interface Disk {
  load(): Promise<[string, unknown][]>
  put(key: string, value: unknown): void
  delete(key: string): void
  saved(): Promise<void>
}

const asPromise = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

export async function openDatabase(name: string): Promise<Disk> {
  const opening = indexedDB.open(name, 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('values')
  const database = await asPromise(opening)
  // By key, so the last change before a batch wins: put 1, then put 2, and only 2 is written. An
  // entry without `value` is a deletion, which keeps a stored undefined apart from it.
  const waiting = new Map<string, { value?: unknown }>()
  let writing: Promise<void> | undefined

  async function write() {
    // Lets the calls of the same synchronous run gather first, so that they share one transaction.
    await Promise.resolve()
    while (waiting.size) {
      const batch = [...waiting]
      // Emptied before the transaction is awaited: what comes in meanwhile waits for the next
      // round.
      waiting.clear()
      const transaction = database.transaction('values', 'readwrite')
      const store = transaction.objectStore('values')
      for (const [key, entry] of batch) 'value' in entry ? store.put(entry.value, key) : store.delete(key)
      await new Promise<void>((resolve, reject) => {
        transaction.oncomplete = () => resolve()
        transaction.onabort = transaction.onerror = () => reject(transaction.error)
      })
    }
    // Nothing is awaited since the last look at `waiting`, so no change can slip in between.
    writing = undefined
  }
  const start = () => void (writing ??= write().catch(error => console.error('[storage]', error)))

  return {
    async load() {
      const store = database.transaction('values').objectStore('values')
      // Both requests belong to one transaction and answer in key order, so the same index means
      // the same entry.
      const [keys, values] = await Promise.all([asPromise(store.getAllKeys()), asPromise(store.getAll())])
      return keys.map((key, index) => [String(key), values[index]])
    },
    put(key: string, value: unknown) {
      waiting.set(key, { value })
      start()
    },
    delete(key: string) {
      waiting.set(key, {})
      start()
    },
    saved: () => writing ?? Promise.resolve(),
  }
}
