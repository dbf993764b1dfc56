import { shallowReactive } from 'vue'
import { events } from '../platform/events'

interface Flip {
  on: boolean
  /** When the host had taken it. */
  taken?: number
}

/**
 * What turns with a tap: likes, collects, follows. It shows at once, on every page, and turns back when the host refuses.
 * An answer of the host counts from then on, unless it was asked for before.
 */
export function createFlips() {
  const flips = shallowReactive(new Map<string, Flip>())
  events.on('accountChanged', () => flips.clear())

  /** How it stands, where the host said `told`. */
  const isOn = (id: string, told: boolean) => flips.get(id)?.on ?? told

  /** Takes what the host says of these, by an answer that was asked for at that time (`performance.now()`). */
  function learn(ids: Iterable<string>, asked: number) {
    for (const id of ids) if ((flips.get(id)?.taken ?? Infinity) < asked) flips.delete(id)
  }

  /** A tap while the last one is on its way does nothing. */
  async function turn(id: string, on: boolean, tell: () => Promise<unknown>) {
    const before = flips.get(id)
    if (before && before.taken === undefined) return
    const flip: Flip = { on }
    flips.set(id, flip)
    try {
      await tell()
      if (flips.get(id) === flip) flips.set(id, { on, taken: performance.now() })
    } catch (error) {
      if (flips.get(id) === flip) {
        if (before) flips.set(id, before)
        else flips.delete(id)
      }
      throw error
    }
  }

  return { isOn, learn, turn }
}
