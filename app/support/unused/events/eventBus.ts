import { debugConfig, DebugModules } from './debugConfig'

interface ListenerOptions {
  /** The larger, the earlier. */
  priority?: number
  /** What the callback is called on. */
  context?: unknown
}

interface Listener extends Required<ListenerOptions> {
  id: string
  callback: (data: never) => unknown
  once: boolean
}

/** What went wrong in a listener. */
export interface ListenerFailure {
  event: string
  error: string
  stack?: string
  listenerId: string
  data: unknown
}
interface EmitOptions {
  errorHandler?: (error: unknown, failure: ListenerFailure) => unknown
}

interface Stats {
  count: number
  lastTriggered: number | null
}

const MOST_REMEMBERED = 100
const SLOW = 10
const log = debugConfig.createModuleLogger(DebugModules.EVENT_BUS)
const isDebugging = () => debugConfig.isModuleDebugEnabled(DebugModules.EVENT_BUS)

let lastId = 0

/** Events with their payloads by name. Listeners have an order, and the failure of one is no matter to the others. */
export class EventBus<Events extends object> {
  #listeners = new Map<string, Listener[]>()
  #stats = new Map<string, Stats>()
  #history: { event: string; data: unknown; timestamp: number }[] = []
  #maxListeners = 50

  /** Answers how to stop: all registrations of this callback end together. */
  on<E extends keyof Events & string>(event: E, callback: (data: Events[E]) => unknown, options: ListenerOptions = {}) {
    this.#add(event, callback, options, false)
    return () => this.off(event, callback)
  }

  once<E extends keyof Events & string>(
    event: E,
    callback: (data: Events[E]) => unknown,
    options: ListenerOptions = {},
  ) {
    const listener = this.#add(event, callback, options, true)
    return () => this.#remove(event, each => each === listener)
  }

  #add(
    event: string,
    callback: Listener['callback'],
    { priority = 0, context }: ListenerOptions,
    once: boolean,
  ): Listener {
    if (typeof event !== 'string' || !event.trim()) throw new Error('事件名称必须是非空字符串')
    if (typeof callback !== 'function') throw new Error('回调函数必须是函数类型')
    const list = this.#listeners.get(event) ?? []
    if (list.length >= this.#maxListeners) console.warn(`[EventBus] ${event}: 监听器超过 ${this.#maxListeners} 个`)
    const listener = { id: `listener_${++lastId}`, callback, priority, context, once }
    this.#listeners.set(
      event,
      [...list, listener].sort((one, other) => other.priority - one.priority),
    )
    if (!this.#stats.has(event)) this.#stats.set(event, { count: 0, lastTriggered: null })
    return listener
  }

  off<E extends keyof Events & string>(event: E, callback: (data: Events[E]) => unknown) {
    return this.#remove(event, each => each.callback === callback)
  }

  #remove(event: string, which: (listener: Listener) => boolean) {
    const list = this.#listeners.get(event) ?? []
    const rest = list.filter(listener => !which(listener))
    if (rest.length) this.#listeners.set(event, rest)
    else this.removeAllListeners(event)
    return rest.length < list.length
  }

  /** Answers how many there were. */
  removeAllListeners(event: string) {
    const count = this.listenerCount(event)
    if (this.#listeners.delete(event)) this.#stats.delete(event)
    return count
  }

  /** True when somebody heard it. */
  emit<E extends keyof Events & string>(event: E, data: Events[E], { errorHandler }: EmitOptions = {}) {
    let heard = false
    for (const listener of this.#begin(event, data)) {
      if (!this.#isThere(event, listener)) continue
      try {
        this.#call(event, listener, data)
        heard = true
      } catch (error) {
        const failure = told(event, listener, data, error)
        try {
          errorHandler?.(error, failure)
        } catch (another) {
          console.error('[EventBus]', another)
        }
      }
    }
    return heard
  }

  /** The same for listeners that take their time: they run side by side, and it ends with the last of them. */
  async emitAsync<E extends keyof Events & string>(event: E, data: Events[E], { errorHandler }: EmitOptions = {}) {
    const heard = await Promise.all(
      this.#begin(event, data).map(async listener => {
        if (!this.#isThere(event, listener)) return false
        try {
          await this.#call(event, listener, data)
          return true
        } catch (error) {
          const failure = told(event, listener, data, error)
          try {
            await errorHandler?.(error, failure)
          } catch (another) {
            console.error('[EventBus]', another)
          }
          return false
        }
      }),
    )
    return heard.includes(true)
  }

  /** Counts the event. Answers who hears it: those who come while it is told hear the next one. */
  #begin(event: string, data: unknown) {
    const timestamp = Date.now()
    if (isDebugging()) this.#history = [...this.#history, { event, data, timestamp }].slice(-MOST_REMEMBERED)
    this.#stats.set(event, { count: this.getEventStats(event).count + 1, lastTriggered: timestamp })
    return this.#listeners.get(event) ?? []
  }

  #isThere(event: string, listener: Listener) {
    return this.#listeners.get(event)?.includes(listener) ?? false
  }

  #call(event: string, listener: Listener, data: unknown) {
    // Gone before it is called: it may tell the same event itself.
    if (listener.once) this.#remove(event, each => each === listener)
    const started = performance.now()
    const result = listener.callback.call(listener.context, data as never)
    const taken = performance.now() - started
    if (taken > SLOW) log(`${event}: ${listener.id} 用时 ${Math.round(taken)}ms`)
    return result
  }

  listenerCount(event: string) {
    return this.#listeners.get(event)?.length ?? 0
  }
  hasListeners(event: string) {
    return this.listenerCount(event) > 0
  }
  eventNames() {
    return [...this.#listeners.keys()]
  }

  getEventStats(event: string): Stats
  getEventStats(): Map<string, Stats>
  getEventStats(event?: string) {
    return event === undefined ? new Map(this.#stats) : (this.#stats.get(event) ?? { count: 0, lastTriggered: null })
  }

  /** The newest first. It is only written while the log is switched on. */
  getEventHistory(limit = 50) {
    return isDebugging() ? this.#history.slice(-limit).reverse() : []
  }

  setMaxListeners(most: number) {
    if (typeof most !== 'number' || !(most >= 1)) throw new Error('最大监听器数量必须是正整数')
    this.#maxListeners = most
  }

  clear() {
    this.#listeners.clear()
    this.#stats.clear()
    this.#history = []
  }
}

/** What was told may be private: it goes to whoever handles the failure, and not into the log. */
function told(event: string, listener: Listener, data: unknown, error: unknown): ListenerFailure {
  const { message, stack } = error instanceof Error ? error : new Error(String(error))
  console.error('[EventBus]', event, listener.id, error)
  return { event, error: message, stack, listenerId: listener.id, data }
}
