/*
 * Follows the platform's connected value and tells listeners about each change, with the state
 * before and after. The fields hold the last state seen; #look refreshes them, and #change
 * compares and passes the news on. Whoever creates an instance has to call destroy to end the
 * watching.
 */
import { effectScope, watch } from 'vue'
import { connected, networkType } from '../../../platform/system'
import { debugConfig, DebugModules } from '../events/debugConfig'

export interface NetworkChange {
  isConnected: boolean
  networkType: string
  wasConnected: boolean
  previousType: string
  /** Milliseconds since 1970. */
  timestamp: number
}
type Listener = (change: NetworkChange) => void

const log = debugConfig.createModuleLogger(DebugModules.NETWORK)

/** Tells when the network comes and goes, and since when it is there. */
export class NetworkUtils {
  isConnected = connected.value
  networkType: string = networkType()
  lastConnectedTime = Date.now()
  lastDisconnectedTime: number | null = null
  #listeners = new Set<Listener>()
  /**
   * Detached, so the watcher doesn't end with the component in which the instance was made.
   */
  #scope = effectScope(true)

  constructor() {
    // With sync, listeners hear of a change at once and not after the next render.
    this.#scope.run(() => watch(connected, () => this.#change(), { flush: 'sync' }))
  }

  #look() {
    const [now, was] = [connected.value, this.isConnected]
    // The times move only when the state flips; looking twice while connected keeps the first
    // time.
    if (now && !was) this.lastConnectedTime = Date.now()
    if (!now && was) this.lastDisconnectedTime = Date.now()
    this.isConnected = now
    this.networkType = networkType()
  }

  #change() {
    // Must be read before #look, which overwrites both.
    const { isConnected: wasConnected, networkType: previousType } = this
    this.#look()
    log(`${previousType} → ${this.networkType}`)
    // Each call has its own try, so one listener that throws doesn't keep the news from the
    // others.
    for (const listener of this.#listeners)
      try {
        listener(this.#told(wasConnected, previousType))
      } catch (error) {
        console.error('[NetworkUtils]', error)
      }
  }

  #told(wasConnected = this.isConnected, previousType = this.networkType): NetworkChange {
    const { isConnected, networkType } = this
    return { isConnected, networkType, wasConnected, previousType, timestamp: Date.now() }
  }

  /** Calls at once with what is so now, then with each change. Answers how to stop that. */
  onNetworkChange(listener: Listener) {
    if (typeof listener !== 'function') throw new Error('网络状态监听器必须是函数')
    this.#listeners.add(listener)
    listener(this.#told())
    return () => void this.#listeners.delete(listener)
  }
  clearNetworkListeners() {
    this.#listeners.clear()
  }

  async checkNetworkStatus() {
    // Refreshes the fields without telling the listeners.
    this.#look()
    const { isConnected, networkType } = this
    return { isConnected, networkType, timestamp: Date.now() }
  }

  getCurrentNetworkInfo() {
    const { isConnected, networkType, lastConnectedTime, lastDisconnectedTime } = this
    const connectionDuration = isConnected ? Date.now() - lastConnectedTime : 0
    return { isConnected, networkType, lastConnectedTime, lastDisconnectedTime, connectionDuration }
  }

  destroy() {
    this.clearNetworkListeners()
    this.#scope.stop()
  }
}
