/*
 * Keeps the chosen country code as one shared reactive value and mirrors it in storage; an empty
 * or missing code becomes +86.
 */
import { ref } from 'vue'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    areaCode: string
  }
}

/** The country code before a phone number. */
export const areaCode = ref('+86')

export const initAppConfig = () => void (areaCode.value = storage.get('areaCode') || '+86')

export function updateAreaCode(code: string) {
  areaCode.value = code || '+86'
  storage.set('areaCode', areaCode.value)
  return true
}
