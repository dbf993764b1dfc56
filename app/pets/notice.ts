import { ApiError } from '../core/client'

/** What the user reads afterwards; without a text, they have read it already. */
export interface Notice {
  text: string
  icon: 'success' | 'warn' | 'error'
}

/** The host's own words where it gave any, else one of these: for no answer at all, and for one without words. */
export function failure(error: unknown, unanswered: string, wordless = unanswered): Notice {
  const { kind, shown, answer, status, message } = error instanceof ApiError ? error : ({} as Partial<ApiError>)
  const text = answer ? message! : status ? wordless : unanswered
  return { text: shown || kind === 'dropped' ? '' : text, icon: 'error' }
}
