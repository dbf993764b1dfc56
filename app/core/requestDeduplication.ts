import { credential } from './session'

const pending = new Map<string, Promise<unknown>>()

/** Whoever asks the same while an answer is on its way gets that answer too. */
export function requestDeduplication<Answer>(url: string, data: object, ask: () => Promise<Answer>): Promise<Answer> {
  const key = JSON.stringify([credential(), url, data])
  const running = pending.get(key) as Promise<Answer> | undefined
  if (running) return running
  const answer = ask().finally(() => pending.delete(key))
  pending.set(key, answer)
  return answer
}
