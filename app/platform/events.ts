/**
 * Events that cross features, by name. A feature that sends one adds its payload here from its own file:
 * `declare module '../platform/events' { interface AppEvents { petWeightUpdated: { petId: number; weight: number } } }`
 */
export interface AppEvents {}

type Name = keyof AppEvents
type Listener<N extends Name> = (payload: AppEvents[N]) => void

const listeners = new Map<string, Set<(payload: never) => void>>()

export const events = {
  /** Answers how to stop listening. */
  on<N extends Name>(name: N, listener: Listener<N>) {
    const set = listeners.get(name) ?? new Set()
    listeners.set(name, set.add(listener as (payload: never) => void))
    return () => events.off(name, listener)
  },
  off<N extends Name>(name: N, listener: Listener<N>) {
    listeners.get(name)?.delete(listener as (payload: never) => void)
  },
  /** One listener's failure is logged and doesn't keep the others from hearing. */
  emit<N extends Name>(name: N, ...[payload]: undefined extends AppEvents[N] ? [AppEvents[N]?] : [AppEvents[N]]) {
    for (const listener of Array.from(listeners.get(name) ?? [])) {
      try {
        ;(listener as (payload: unknown) => void)(payload)
      } catch (error) {
        console.error(`[events] ${name}`, error)
      }
    }
  },
}
