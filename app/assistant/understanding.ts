import type { BodyOf, ReplyOf } from '../../api'
import type { sentences, Understood } from '../../api/sentences'
import { apiPost, type ApiError } from '../core/requests/client'
import { updateAskCount } from './askCount'

/** A language model takes its time. It writes nothing, and may be asked again by itself where the question got lost. */
const patient = {
  timeout: 120_000,
  repeatable: true,
  retry: 2,
  retryCondition: ({ kind }: ApiError) => kind === 'network' || kind === 'offline',
}

/** Lets the host make something of what somebody said; `words` are its answer to it. */
export async function understand<P extends keyof typeof sentences>(url: P, said: Omit<BodyOf<P>, 'userid'>) {
  const answer = (await apiPost(url, said, patient)) as Understood & Exclude<ReplyOf<P>, string>
  updateAskCount(answer.askcount)
  return { ...answer, words: answer.resp_text?.trim() || answer.msg || '' }
}
