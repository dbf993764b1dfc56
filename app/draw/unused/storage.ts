import { storage } from '../../platform/storage'
import { GACHA_STORAGE_KEYS, type GachaMode } from '../drawStorage'

// The draw begins each time without a wish, and with the mode that follows wishes.

const LONGEST = 200

export const loadUserInputText = () => String(storage.get(GACHA_STORAGE_KEYS.userInputText) ?? '').slice(0, LONGEST)
export const saveUserInputText = (text = '') =>
  storage.set(GACHA_STORAGE_KEYS.userInputText, text.trim().slice(0, LONGEST))

export const loadGachaMode = (): GachaMode => (storage.get(GACHA_STORAGE_KEYS.mode) === 'vip' ? 'vip' : 'basic')

/** Another account does the same by itself. */
export const clearGachaStorage = () => Object.values(GACHA_STORAGE_KEYS).forEach(key => storage.remove(key))
