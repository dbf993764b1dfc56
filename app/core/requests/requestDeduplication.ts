/** No answer is worth waiting for after this long. */
const LIFETIME = 30_000

const pending = new Map<string, { promise: Promise<unknown>; timestamp: number }>()

/** Requests on their way: whoever asks the same meanwhile takes the answer that is coming. */
export const requestDeduplication = {
  generateKey: (url: string, data: object = {}) => `${url}_${JSON.stringify(data)}`,

  isPending: (url: string, data?: object) => requestDeduplication.get(url, data) !== undefined,

  get<Answer>(url: string, data?: object) {
    requestDeduplication.cleanup()
    return pending.get(requestDeduplication.generateKey(url, data))?.promise as Promise<Answer> | undefined
  },

  /** Answers the promise, which leaves with its end. */
  add<Answer>(url: string, data: object | undefined, promise: Promise<Answer>) {
    const key = requestDeduplication.generateKey(url, data)
    const entry = { promise, timestamp: Date.now() }
    const leave = () => pending.get(key) === entry && pending.delete(key)
    pending.set(key, entry)
    promise.then(leave, leave)
    return promise
  },

  remove: (url: string, data?: object) => pending.delete(requestDeduplication.generateKey(url, data)),
  size: () => pending.size,
  clear: () => pending.clear(),

  cleanup(age = LIFETIME) {
    for (const [key, { timestamp }] of pending) if (Date.now() - timestamp > age) pending.delete(key)
  },
}
