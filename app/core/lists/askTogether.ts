import { events } from '../../platform/events'
import { sameAccount } from '../session/session'

/**
 * Keeps something that is held here in step with the host, for all who show it. Whoever asks meanwhile waits for the
 * same answer, and a failure keeps what is there. An answer may not know of what was changed here while it was on its
 * way: then the host is asked again. Another account asks for itself.
 */
export function askTogether<Answer>(
  /** What is held now: another value after each change. */
  held: () => unknown,
  ask: () => Promise<Answer>,
  take: (answer: Answer) => void,
) {
  let asking: Promise<void> | undefined
  events.on('accountChanged', () => (asking = undefined))

  async function askUntilTrue() {
    const still = sameAccount()
    let before: unknown
    let answer: Answer
    do {
      before = held()
      answer = await ask()
      if (!still()) return
    } while (held() !== before)
    take(answer)
  }
  return () => {
    const mine = (asking ??= askUntilTrue().finally(() => {
      if (asking === mine) asking = undefined
    }))
    return mine
  }
}
