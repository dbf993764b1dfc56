/*
 * Keeps the switch for automatic sorting as a shared ref backed by storage: switching writes both,
 * and a change of account reads the stored value again, with off as the default.
 */
import { ref } from 'vue'
import { events } from '../../platform/events'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    auto_class_enabled: boolean
  }
}

const KEY = 'auto_class_enabled'
const stored = () => storage.get(KEY) ?? false

/** The owner has the host sort new things. */
export const autoClassEnabled = ref(stored())
export function switchAutoClass(on: boolean) {
  autoClassEnabled.value = on
  storage.set(KEY, on)
}
events.on('accountChanged', () => (autoClassEnabled.value = stored()))
