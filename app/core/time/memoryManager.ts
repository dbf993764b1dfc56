import { events, type AppEvents } from '../../platform/events'

const kinds = {
  timers: { title: '定时器', most: 10 },
  listeners: { title: '事件监听器', most: 20 },
  cleanupCallbacks: { title: '清理回调', most: Infinity },
}
type Kind = keyof typeof kinds

interface Kept {
  kind: Kind
  name: string
  /** What the owner knows it by, and the event that it listens to. */
  of: unknown
  event?: string
  end: () => unknown
}

/**
 * What goes on beside the pages, in one list: it shows what somebody forgot, and ends all of it together. That is no
 * matter of the app going behind another one, which is often only a camera: timers rest meanwhile, listeners go on.
 */
export class MemoryManager {
  #kept = new Set<Kept>()
  #destroyed = false

  #keep(kind: Kind, name: string, kept: Pick<Kept, 'of' | 'event' | 'end'>) {
    if (this.#destroyed) return console.warn(`[MemoryManager] 实例已销毁，无法注册${kinds[kind].title}`)
    this.#kept.add({ kind, name, ...kept })
  }

  #end(kind: Kind, which: (kept: Kept) => boolean = () => true) {
    for (const kept of this.#kept) {
      if (kept.kind !== kind || !which(kept)) continue
      this.#kept.delete(kept)
      try {
        kept.end()
      } catch (error) {
        console.error(`[MemoryManager] 清理回调执行失败: ${kept.name}`, error)
      }
    }
  }

  /** A timer is known by what ends it, as `repeatWhileShown` answers it. */
  registerTimer(end: () => void, name = 'unknown') {
    this.#keep('timers', name, { of: end, end })
  }
  registerListener<N extends keyof AppEvents>(event: N, handler: (payload: AppEvents[N]) => void, name = 'unknown') {
    this.#keep('listeners', name, { of: handler, event, end: () => events.off(event, handler) })
  }
  registerCleanupCallback(callback: () => unknown, name = 'unknown') {
    this.#keep('cleanupCallbacks', name, { of: callback, end: callback })
  }

  clearTimer(end: () => void) {
    this.#end('timers', kept => kept.of === end)
  }
  clearListener<N extends keyof AppEvents>(event: N, handler: (payload: AppEvents[N]) => void) {
    this.#end('listeners', kept => kept.event === event && kept.of === handler)
  }
  clearAllTimers() {
    this.#end('timers')
  }
  clearAllListeners() {
    this.#end('listeners')
  }
  executeCleanupCallbacks() {
    this.#end('cleanupCallbacks')
  }

  /** For good: nothing can be registered afterwards. */
  cleanup() {
    this.clearAllTimers()
    this.clearAllListeners()
    this.executeCleanupCallbacks()
    this.#destroyed = true
  }
  destroy() {
    this.cleanup()
    console.info('[MemoryManager] 内存管理器已销毁')
  }

  getMemoryStats() {
    const count = (kind: Kind) => [...this.#kept].filter(kept => kept.kind === kind).length
    return {
      timers: count('timers'),
      listeners: count('listeners'),
      cleanupCallbacks: count('cleanupCallbacks'),
      isDestroyed: this.#destroyed,
    }
  }
  checkMemoryLeaks() {
    const stats = this.getMemoryStats()
    const warnings = (Object.keys(kinds) as Kind[])
      .filter(kind => stats[kind] > kinds[kind].most)
      .map(kind => `${kinds[kind].title}数量过多: ${stats[kind]}`)
    if (warnings.length) console.warn('[MemoryManager] 检测到潜在内存泄漏风险:', warnings)
    return { hasWarnings: warnings.length > 0, warnings, stats }
  }
}

const manager = new MemoryManager()
export const getMemoryManager = () => manager
export const initializeMemoryManager = getMemoryManager
