import { shallowReactive } from 'vue'
import { events } from '../../platform/events'
import { sameAccount } from '../session/session'

/** Asks the host for what is held here, and tells how that goes: reactive, also in templates. */
export interface Asking {
  (): Promise<void>
  readonly loading: boolean
  /** The host has said what there is. */
  readonly loaded: boolean
  /** Why it couldn't be asked, until an answer comes. */
  readonly failure: unknown
}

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
): Asking {
  const nothing = { loading: false, loaded: false, failure: undefined as unknown }
  const state = shallowReactive({ ...nothing })
  let asking: Promise<void> | undefined
  events.on('accountChanged', () => {
    asking = undefined
    Object.assign(state, nothing)
  })

  async function askUntilTrue() {
    const still = sameAccount()
    let before: unknown
    let answer: Answer
    state.loading = true
    try {
      do {
        before = held()
        answer = await ask()
        if (!still()) return
      } while (held() !== before)
      take(answer)
      Object.assign(state, { loading: false, loaded: true, failure: undefined })
    } catch (error) {
      if (still()) Object.assign(state, { loading: false, failure: error })
      throw error
    }
  }
  function refresh() {
    const mine = (asking ??= askUntilTrue().finally(() => {
      if (asking === mine) asking = undefined
    }))
    return mine
  }
  return Object.defineProperties(refresh, {
    loading: { get: () => state.loading },
    loaded: { get: () => state.loaded },
    failure: { get: () => state.failure },
  }) as unknown as Asking
}
