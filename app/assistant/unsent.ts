import { watch } from 'vue'
import { credential } from '../core/session/session'
import { contentAt, keepDraft, placeFor } from '../core/writing/keptDrafts'
import { events } from '../platform/events'

/**
 * Keeps what somebody has begun with zor, for as long as there is something, and brings it back to them when the app was
 * closed or their session ended meanwhile. Unlike a form, it isn't given up with its page.
 */
export function keepUnsent<Unsent>(what: string, unsent: () => Unsent | undefined, bringBack: (kept: Unsent) => void) {
  const place = () => placeFor(credential(), `zor-${what}`)
  function find() {
    const kept = contentAt(place())
    if (kept) bringBack(kept as Unsent)
  }
  find()
  events.on('accountChanged', find)
  watch(unsent, content => keepDraft(place(), content && { form: 'zor', content }))
}
