import { events } from '../../platform/events'
import { showNotice } from '../../platform/notices'
import { storage } from '../../platform/storage'
import { onNetworkBack } from '../../platform/system'
import { ApiError } from '../requests/answers'
import { getMainAccountToken } from '../session/familyMode'
import { tellFailure } from '../useAction'
import { sendAgain } from './keeper'
import { draftsOf, endCall, familyNow, idIn, owners, type Place } from './keptDrafts'

/** What the network or the host said, however it was put into words since. */
function causeOf(error: unknown): ApiError | undefined {
  if (error instanceof ApiError) return error
  return error instanceof Error ? causeOf(error.cause) : undefined
}
const passing: unknown[] = ['offline', 'network', 'timeout', 'server'] satisfies ApiError['kind'][]

/** For whoever has left a form by now, where trying again can help. Otherwise they read why it failed. */
export const leftUnsaved = (error: unknown, noun: string) =>
  passing.includes(causeOf(error)?.kind) ? new Error(`${noun}没能保存，重新打开即可继续`, { cause: error }) : undefined

const DAY = 24 * 60 * 60_000

/**
 * At the start of the app, and when the network is back: what was being sent when it was closed is finished, as for whoever
 * has only left its form. What is older waits there for its owner to send it.
 */
export function finishDrafts() {
  for (const key of draftsOf(getMainAccountToken())) {
    const { call, family } = storage.get(key)!
    const isFree = !owners.get(idIn(key))?.()
    if (call && isFree && family === familyNow() && Date.now() - call.at < DAY) void finish(key)
  }
}
onNetworkBack(finishDrafts)

/** What became of them, by their forms: whoever opens one may want to write it once more. */
const finished = new Map<string, string>()
export function tellFinished(form: string) {
  const title = finished.get(form)
  if (title) showNotice({ title, duration: 3000 })
  finished.delete(form)
}

async function finish(key: Place) {
  const id = idIn(key)
  const { call, sent, content, form, noun = '' } = storage.get(key)!
  const isTypedOn = sent !== undefined && JSON.stringify(sent) !== JSON.stringify(content)
  owners.set(id, () => true)
  finished.set(form, `上次写的${noun}正在保存…`)
  try {
    await sendAgain(call!)
    endCall(id, call!.follows || isTypedOn)
    events.emit('finishedLater')
    finished.set(form, `上次写的${noun}已保存`)
    showNotice({ title: `上次写的${noun}已保存`, duration: 3000 })
  } catch (error) {
    finished.delete(form)
    const passes = leftUnsaved(error, noun)
    // It is tried again when the network is back.
    if (!passes) endCall(id, true)
    tellFailure(passes ?? error)
  } finally {
    owners.delete(id)
  }
}
