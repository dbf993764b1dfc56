import { ApiError } from './requests/answers'

/** Words for a failure that has none of its own. */
export interface FailureTexts {
  failed?: string
  /** For a host that never answered; the same if not said otherwise. */
  unanswered?: string
}

/** What whoever failed said of it, if anything. */
export function ownWords(error: unknown) {
  if (error instanceof ApiError) return error.wordless ? '' : error.message
  // A plain error says something to the user. Any other is a fault of the app's own.
  return error instanceof Error && error.constructor === Error ? error.message : ''
}

/**
 * Makes words of an error: the only place that does. Whoever refused says why, else the given texts hold. Empty when
 * the user has read it already, or nobody waits for it any more.
 */
export function failureText(error: unknown, { failed, unanswered = failed }: FailureTexts = {}) {
  if (error instanceof ApiError) {
    if (error.shown || error.kind === 'dropped') return ''
    return ownWords(error) || (error.status === undefined ? unanswered : failed) || error.message
  }
  const text = ownWords(error)
  if (text) return text
  console.error(error)
  return failed || '操作失败，请稍后重试'
}

/** Gives what fails next its words, for a step that has others than the action around it. */
export const inWords = (texts: FailureTexts) => (error: unknown) => {
  const text = failureText(error, texts)
  throw text ? new Error(text, { cause: error }) : error
}
