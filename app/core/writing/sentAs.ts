import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    last_revision: number
  }
}

/**
 * Goes with an entry each time it is sent. The host keeps what has the highest number, so it rises from one start of the
 * app to the next, too, even where the clock was set back.
 */
export function sentAs(entry_id: string) {
  const revision = Math.max((storage.get('last_revision') ?? 0) + 1, Date.now())
  storage.set('last_revision', revision)
  return { entry_id, revision }
}
