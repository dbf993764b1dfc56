export type ReconnectStrategy = 'immediate' | 'linear' | 'exponential' | 'fixed'

const rawDelays: Record<ReconnectStrategy, (attempt: number, base: number, multiplier: number) => number> = {
  immediate: () => 0,
  linear: (attempt, base) => base * (attempt + 1),
  exponential: (attempt, base, multiplier) => base * multiplier ** attempt,
  fixed: (_, base) => base,
}

/** How long to wait before each attempt, and how many there are. Times are milliseconds. */
export function createReconnectStrategy({
  strategy = 'exponential' as ReconnectStrategy,
  maxAttempts = 5,
  baseDelay = 1000,
  maxDelay = 30_000,
  multiplier = 2,
  /** So that not everybody comes back at once. */
  jitter = true,
} = {}) {
  let currentAttempt = 0
  let isReconnecting = false
  let lastReconnectTime: number | null = null

  const canReconnect = () => currentAttempt < maxAttempts
  /** -1: there is no attempt left. */
  function getNextDelay() {
    if (!canReconnect()) return -1
    const delay = Math.min(maxDelay, rawDelays[strategy](currentAttempt, baseDelay, multiplier))
    return Math.trunc(jitter ? delay * (1 + (Math.random() - 0.5) * 0.1) : delay)
  }

  return {
    canReconnect,
    getNextDelay,
    /** Answers which one it is, from 1. */
    startAttempt() {
      isReconnecting = true
      lastReconnectTime = Date.now()
      return ++currentAttempt
    },
    onSuccess() {
      currentAttempt = 0
      isReconnecting = false
    },
    onFailure: () => void (isReconnecting = false),
    reset() {
      currentAttempt = 0
      isReconnecting = false
      lastReconnectTime = null
    },
    getStatus: () => ({
      strategy,
      currentAttempt,
      maxAttempts,
      isReconnecting,
      canReconnect: canReconnect(),
      lastReconnectTime,
      nextDelay: getNextDelay(),
    }),
  }
}
