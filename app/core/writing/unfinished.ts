import { storage } from '../../platform/storage'
import { ApiError } from '../requests/answers'
import { getMainAccountToken } from '../session/familyMode'
import { tellFailure } from '../useAction'
import { sendAgain, type Call } from './keeper'
import { draftsOf, familyNow, idIn, owners, placeOf } from './keptDrafts'

/** What the network or the host said, however it was put into words since. */
function causeOf(error: unknown): ApiError | undefined {
  if (error instanceof ApiError) return error
  return error instanceof Error ? causeOf(error.cause) : undefined
}
const passing: unknown[] = ['offline', 'network', 'timeout', 'server'] satisfies ApiError['kind'][]

/** For whoever has left a form by now, where trying again can help. Otherwise they read why it failed. */
export const leftUnsaved = (error: unknown, noun: string) =>
  passing.includes(causeOf(error)?.kind) && `${noun}没能保存，重新打开即可继续`

const DAY = 24 * 60 * 60_000

/**
 * At the start of the app: what was being sent when it was closed is finished, as for whoever has only left its form. What
 * is older waits there for its owner to send it.
 */
export function finishDrafts() {
  for (const key of draftsOf(getMainAccountToken())) {
    const { call, family, noun = '' } = storage.get(key)!
    if (call && family === familyNow() && Date.now() - call.at < DAY) void finish(idIn(key), call, noun)
  }
}

async function finish(id: string, call: Call, noun: string) {
  owners.set(id, () => true)
  const failure: unknown = await sendAgain(call).then(
    () => undefined,
    error => error,
  )
  owners.delete(id)
  const key = placeOf(id)
  if (key) {
    const { call: _, ...kept } = storage.get(key)!
    // Pictures may still have to follow what has arrived.
    const stays = failure ? kept.content !== undefined : Object.keys(kept.files ?? {}).length > 0
    storage.set(key, stays ? kept : undefined)
  }
  const text = leftUnsaved(failure, noun)
  if (failure) tellFailure(text ? new Error(text, { cause: failure }) : failure)
}
