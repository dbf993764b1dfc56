import { ApiError } from '../core/requests/client'

/** What the user reads afterwards; without a text, they have read it already. */
export interface Notice {
  text: string
  icon: 'success' | 'warn' | 'error'
}

/** The host's own words where it gave any, else one of these: for no answer at all, and for one without words. */
export function failure(error: unknown, unanswered: string, wordless = unanswered): Notice {
  let text = unanswered
  if (error instanceof ApiError) {
    if (error.shown || error.kind === 'dropped') text = ''
    else if (error.answer) text = error.message
    else if (error.status) text = wordless
  } else if (error instanceof Error && error.constructor === Error) text = error.message
  return { text, icon: 'error' }
}
