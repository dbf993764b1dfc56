import { credential } from '../core/session/session'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'newbie_guide_v1_*': { done: boolean; step: number }
  }
}

/** How far the person who is signed in has come in the first tour of the app; nothing where it never began. */
export const getNewbieGuideState = () => storage.get(`newbie_guide_v1_${credential()}`)
