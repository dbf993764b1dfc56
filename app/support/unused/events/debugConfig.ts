/*
 * Keeps one global switch and one switch per messaging module, and logs for a module while both
 * are on. Stored choices are laid over the defaults at construction. A later change goes into
 * memory, then into storage as JSON, then to the listeners. Logging, assertions and timers ask for
 * the current switches on each call, so a change also reaches loggers that were handed out
 * earlier.
 */
import { getCurrentTime } from '../../../core/values/dates'
import { storage } from '../../../platform/storage'

declare module '../../../platform/storage' {
  interface StoredValues {
    /** JSON */
    im_debug_config: string
  }
}

export const DebugModules = {
  CUSTOMER_SERVICE: 'customer_service',
  EVENT_BUS: 'event_bus',
  MESSAGE_HANDLER: 'message_handler',
  MESSAGE_STORAGE: 'message_storage',
  NETWORK: 'network',
  SECURITY: 'security',
  MQTT: 'mqtt',
} as const
export type DebugModule = (typeof DebugModules)[keyof typeof DebugModules]

type Switches = Record<DebugModule, boolean>
const names = Object.values(DebugModules)
/**
 * Built from the known names, so the record is always complete and a stray key in storage is
 * dropped.
 */
const switches = (isOn: (name: DebugModule) => boolean) =>
  Object.fromEntries(names.map(name => [name, isOn(name)])) as Switches

/** Nothing that somebody wrote to a shop comes into the log of a built app, unless it is switched on there. */
const defaults = () => ({
  globalDebugEnabled: true,
  moduleDebugConfig: switches(name => name === DebugModules.CUSTOMER_SERVICE && import.meta.env.DEV),
})

export type DebugChange =
  | { type: 'global'; data: { enabled: boolean; previousValue: boolean } }
  | { type: 'module'; data: { moduleName: DebugModule; enabled: boolean; previousValue: boolean } }
  | { type: 'reset'; data: { globalDebugEnabled: boolean; moduleConfig: Switches } }
type Listener = (change: DebugChange) => void
type Level = 'info' | 'warn' | 'error'

/** Which parts of the messaging tell in the log what they do. The choice outlasts the app. */
export class DebugConfigManager {
  #config = defaults()
  #listeners = new Set<Listener>()
  /**
   * Start times by module and label, so the same label in two modules makes two timers.
   */
  #started = new Map<string, number>()

  constructor() {
    try {
      const { globalDebugEnabled, moduleDebugConfig } = JSON.parse(storage.get('im_debug_config') ?? '{}') as Partial<
        ReturnType<typeof defaults>
      >
      if (typeof globalDebugEnabled === 'boolean') this.#config.globalDebugEnabled = globalDebugEnabled
      const known = this.#config.moduleDebugConfig
      // A module missing from storage keeps its default: a saved {"network":true} inside
      // moduleDebugConfig turns network on and leaves the other six as they were.
      this.#config.moduleDebugConfig = switches(name => Boolean(moduleDebugConfig?.[name] ?? known[name]))
    } catch (error) {
      console.warn('[debug]', error)
    }
  }

  #save() {
    storage.set('im_debug_config', JSON.stringify(this.#config))
  }

  #tell(change: DebugChange) {
    for (const listener of this.#listeners)
      try {
        // Caught one by one, so a listener that throws doesn't keep the news from the rest.
        listener(change)
      } catch (error) {
        console.error('[debug]', error)
      }
  }

  isGlobalDebugEnabled() {
    return this.#config.globalDebugEnabled
  }
  isModuleDebugEnabled(name: DebugModule) {
    // Turning the global switch off silences every module but keeps their own choices for when it
    // comes back on.
    return this.#config.globalDebugEnabled && this.#config.moduleDebugConfig[name] === true
  }
  getAllModuleDebugStatus() {
    return switches(name => this.isModuleDebugEnabled(name))
  }

  setGlobalDebug(enabled: boolean) {
    const previousValue = this.#config.globalDebugEnabled
    if (enabled === previousValue) return
    this.#config.globalDebugEnabled = enabled
    this.#save()
    this.#tell({ type: 'global', data: { enabled, previousValue } })
  }

  setModuleDebug(name: DebugModule, enabled: boolean) {
    // Checked here because setMultipleModuleDebug passes over unknown names without a word.
    if (!names.includes(name)) throw new Error(`未知的调试模块: ${name}`)
    this.setMultipleModuleDebug({ [name]: enabled })
  }

  setMultipleModuleDebug(wanted: Partial<Switches>) {
    // A copy, since the loop below writes into the same object and previousValue would otherwise
    // show the new value.
    const before = { ...this.#config.moduleDebugConfig }
    // An undefined entry means leave it alone, and a value that is already set is no change. If
    // nothing is left, nothing is saved or told.
    const changed = names.filter(name => wanted[name] !== undefined && wanted[name] !== before[name])
    if (!changed.length) return
    for (const name of changed) this.#config.moduleDebugConfig[name] = wanted[name]!
    // Saved once for the whole batch and before anyone is told, so a listener that reads the
    // switches finds all changes in place.
    this.#save()
    for (const name of changed)
      this.#tell({ type: 'module', data: { moduleName: name, enabled: wanted[name]!, previousValue: before[name] } })
  }
  enableAllModules() {
    this.setMultipleModuleDebug(switches(() => true))
  }
  disableAllModules() {
    this.setMultipleModuleDebug(switches(() => false))
  }

  resetToDefault() {
    this.#config = defaults()
    this.#save()
    const { globalDebugEnabled, moduleDebugConfig } = this.#config
    // Told even when the defaults were already in force. The listeners get a copy, so they can't
    // alter the live switches through it.
    this.#tell({ type: 'reset', data: { globalDebugEnabled, moduleConfig: { ...moduleDebugConfig } } })
  }

  /** Answers how to stop listening. */
  onConfigChange(listener: Listener) {
    this.#listeners.add(listener)
    return () => this.offConfigChange(listener)
  }
  offConfigChange(listener: Listener) {
    this.#listeners.delete(listener)
  }

  getDebugInfo() {
    const { globalDebugEnabled, moduleDebugConfig } = this.#config
    return {
      globalDebugEnabled,
      moduleDebugConfig: { ...moduleDebugConfig },
      effectiveModuleStatus: this.getAllModuleDebugStatus(),
      listenerCount: this.#listeners.size,
    }
  }

  conditionalLog(name: DebugModule, level: Level, text: string, ...more: unknown[]) {
    if (this.isModuleDebugEnabled(name)) console[level](`[${name} ${getCurrentTime()}] ${text}`, ...more)
  }
  createModuleLogger(name: DebugModule) {
    return (text: string, ...more: unknown[]) => this.conditionalLog(name, 'info', text, ...more)
  }
  assert(condition: unknown, text: string, name: DebugModule) {
    if (!condition && this.isModuleDebugEnabled(name)) console.error(`[${name}] 断言失败: ${text}`)
  }

  performanceStart(label: string, name: DebugModule) {
    // Starting the same label again overwrites the earlier time.
    if (this.isModuleDebugEnabled(name)) this.#started.set(`[${name}] ${label}`, performance.now())
  }
  performanceEnd(label: string, name: DebugModule) {
    const timer = `[${name}] ${label}`
    const started = this.#started.get(timer)
    if (started !== undefined && this.isModuleDebugEnabled(name))
      console.info(`${timer}: ${Math.round(performance.now() - started)}ms`)
    // Deleted even when the module was switched off in between, so an old start can't be measured
    // by a later end.
    this.#started.delete(timer)
  }
}

export const debugConfig = new DebugConfigManager()
