import { watch } from 'vue'
import { credential } from '../core/session/session'
import { events } from '../platform/events'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'doctorCatUnsent_*': unknown
  }
}

/**
 * Keeps what somebody has begun with zor, for as long as there is something, and brings it back to them when the app was
 * closed or their session ended meanwhile.
 */
export function keepUnsent<Unsent>(
  what: string,
  unsent: () => Unsent | undefined | Promise<Unsent | undefined>,
  bringBack: (kept: Unsent) => void,
) {
  const key = () => `doctorCatUnsent_${what}_${credential()}` as const
  function find() {
    const kept = storage.get(key())
    if (kept !== undefined) bringBack(structuredClone(kept) as Unsent)
  }
  find()
  events.on('accountChanged', find)
  watch(unsent, async (now, _, onCleanup) => {
    let isNewest = true
    onCleanup(() => (isNewest = false))
    const mine = key()
    const kept = await now
    if (isNewest) storage.set(mine, kept)
  })
}
