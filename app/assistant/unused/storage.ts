/*
 * Keeps the assistant's settings and one day's parsed messages in the platform storage, under two
 * typed keys.
 */
import { formatDateCompact } from '../../core/values/dates'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    doctorCatSettings: AssistantSettings
    doctorCatParseHistory: { messages: readonly ParsedMessage[]; date: string }
  }
}

interface AssistantSettings {
  enableSound: boolean
  enableAnimation: boolean
  autoSaveHistory: boolean
}
const DEFAULT_SETTINGS: AssistantSettings = { enableSound: true, enableAnimation: true, autoSaveHistory: true }

/**
 * The defaults stand in for a missing entry as a whole; a stored one is returned as it is.
 */
export const getUserSettings = () => storage.get('doctorCatSettings') ?? DEFAULT_SETTINGS
/**
 * Changes are laid over the current settings, so fields not named keep their values.
 */
export const saveUserSettings = (changes: Partial<AssistantSettings>) =>
  storage.set('doctorCatSettings', { ...getUserSettings(), ...changes })

interface ParsedMessage {
  role: string
  content: string
}

/** What was put down in words today. */
export function getParseHistory() {
  const stored = storage.get('doctorCatParseHistory')
  // An entry of another day reads as empty but stays stored until it is overwritten or cleared.
  return stored?.date === formatDateCompact() ? stored.messages : []
}
export const saveParseHistory = (messages: readonly ParsedMessage[]) =>
  storage.set('doctorCatParseHistory', { messages, date: formatDateCompact() })
export const clearParseHistory = () => storage.remove('doctorCatParseHistory')
