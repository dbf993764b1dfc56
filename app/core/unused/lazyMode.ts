import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    lazyMode: boolean
  }
}

/** Calls back with a true second argument when the person chose the lazy mode. */
export function checkLazyMode(callback: (nothing?: undefined, lazy?: true) => void) {
  if (storage.get('lazyMode') === true) return callback(undefined, true)
  storage.set('lazyMode', false)
  callback()
}
