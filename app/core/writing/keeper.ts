import type { BodyOf, ReplyOf, WritePath } from '../../../api'
import type { FilePart } from '../../platform/requests'
import { generateRequestId } from '../requests/globalData'
import type { ApiError } from '../requests/answers'
import { attempts, type AnyRequest, type ApiRequestConfig } from '../requests/sending'
import { credential } from '../session/session'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    last_revision: number
  }
}

/** What a call says, without who says it and when. What makes something is sent with the id of its draft. */
export type Said<P extends WritePath> = Omit<BodyOf<P>, 'userid' | 'entry_id' | 'revision'> &
  ('entry_id' extends keyof BodyOf<P> ? { entry_id: string } : unknown)

/** Rises from one start of the app to the next, too, even where the clock was set back. */
function nextRevision() {
  const revision = Math.max((storage.get('last_revision') ?? 0) + 1, Date.now())
  storage.set('last_revision', revision)
  return revision
}

/**
 * The keeper of everything that writes. Whatever changes something on the host goes through `write`, and then:
 *
 * - It is finished. "Back", another tab, another account, signing out: none of them calls it off. What was on its way when
 *   the app was closed is finished at the next start (`finishDrafts`).
 * - It happens once. Each call has a key, under which the host does it once and answers the same again. Where an answer
 *   gets lost it asks again by itself; and when the user saves the very same once more after all that failed, it is
 *   still the first one.
 * - What makes something new bears the id of its draft (`useDraft`), under which the host holds one thing, as it was sent
 *   last: also when a word was corrected after a lost answer. A call without such an id doesn't compile.
 * - What changes something says for what it took that (`editsIn`), so that two phones undo nothing of each other.
 * - Whoever called it hears how it ended, also when another account is open by then. So `useAction` around it tells the
 *   user wherever they are. What is kept for an account beyond the page is only changed while `sameAccount()` says so.
 *
 * Several that belong together carry the credential with which the first began (`as`), as do the questions between them.
 */
export async function write<P extends WritePath>(url: P, data: Said<P>, { as, files, ...options }: Writing = {}) {
  const userid = as ?? credential()
  const said = JSON.stringify([new Date().toDateString(), userid, data, files])
  const before = unsure.get(url)
  const key = before?.said === said ? before.key : generateRequestId()
  unsure.delete(url)
  const call: Call = { url, data: { userid, ...data }, key, at: Date.now(), follows: options.follows }
  if ('entry_id' in data) {
    // The host keeps what has the highest number, whatever arrives last.
    Object.assign(call.data, { revision: nextRevision() })
    drafts.get(String(data.entry_id))?.(call)
  }
  try {
    return (await send(call, { timeout: files && 120_000, ...options, files, xUserIdOverride: as })) as ReplyOf<P>
  } catch (error) {
    if (isLost(error as ApiError)) unsure.set(url, { said, key })
    throw error
  }
}

/** All that it takes to ask the same again, also after the app was closed. */
export interface Call {
  url: string
  data: object
  key: string
  at: number
  /** More of the same draft is sent after it. */
  follows?: boolean
}

/** Who wants to know what is sent, by the id of the draft. */
export const drafts = new Map<string, (call: Call) => void>()

function send({ url, data, key }: Call, options: Partial<AnyRequest>) {
  const begun = Date.now()
  return untilWritten(
    attempts({
      ...options,
      url,
      method: 'POST',
      data,
      key,
      lasts: true,
      repeatable: true,
      retry: patience.times,
      retryDelay: patience.pause,
      retryCondition: error => isLost(error) && Date.now() - begun < patience.most,
    }),
  )
}

/** Under the same key: what had arrived isn't done again. */
export const sendAgain = (call: Call) => send({ ...call, data: { ...call.data, userid: credential() } }, {})

export interface Writing
  extends
    Pick<ApiRequestConfig, 'showLoading' | 'loadingTitle' | 'showNativeToast' | 'timeout'>,
    Pick<Call, 'follows'> {
  /** The credential with which it was begun, where it is one of several steps. */
  as?: string
  files?: readonly FilePart[]
}

/** How often and how long it asks again, in milliseconds, before anybody hears of a failure. */
export const patience = { times: 3, pause: 1000, most: 60_000 }

/** The last of each address that nobody knows the end of, by what it said. */
const unsure = new Map<string, { said: string; key: string }>()

/** It may have arrived all the same. */
const isLost = ({ kind, status = 0 }: ApiError) =>
  kind === 'network' || kind === 'timeout' || (status >= 502 && status <= 504)

const onTheWay = new Set<Promise<unknown>>()

/** Counts something among what is being written, with the steps that lead there. */
export function untilWritten<Result>(work: Promise<Result>) {
  onTheWay.add(work)
  return work.finally(() => onTheWay.delete(work))
}

/** Whether something is being written. */
export const isWriting = () => onTheWay.size > 0

/** Ends when everything is written, or after so many milliseconds. Answers whether it is. */
export async function allWritten(most: number) {
  const end = Date.now() + most
  const late = new Promise(resolve => setTimeout(resolve, most))
  // What was written may lead to the next.
  while (onTheWay.size && Date.now() < end) await Promise.race([late, Promise.allSettled(onTheWay)])
  return !onTheWay.size
}
