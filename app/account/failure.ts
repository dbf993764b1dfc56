import { ApiError } from '../core/requests/client'

/** The host's own words where it gave any, else ours: for a refusal, or for a host that never answered. */
export function failureText(error: unknown, refused: string, noAnswer = refused) {
  const answer = error instanceof ApiError ? error.answer : undefined
  return answer ? String(answer.msg || answer.error_msg || refused) : noAnswer
}
