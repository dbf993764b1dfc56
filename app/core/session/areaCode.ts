import { ref } from 'vue'
import { appStorage } from '../storage/userStorage'

/** The country code before a phone number. */
export const areaCode = ref('+86')

export const initAppConfig = () => void (areaCode.value = appStorage.getAreaCode())

export function updateAreaCode(code: string) {
  areaCode.value = code || '+86'
  return appStorage.saveAreaCode(areaCode.value)
}
