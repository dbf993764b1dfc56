import { effectScope, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { showNotice } from '../../platform/notices'
import { usePage } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { generateRequestId } from '../requests/globalData'
import { getMainAccountToken } from '../session/familyMode'
import { sameAccount } from '../session/session'
import { drafts, untilWritten } from './keeper'
import { contentAt, draftsOf, endCall, familyNow, idIn, keepDraft, owners, placeFor, placeOf } from './keptDrafts'
import { leftUnsaved, tellFinished } from './unfinished'

interface Form<Content> {
  /** Which form it is, and what it was opened for. It may change with what is known by then, such as the id of what was new. */
  name: MaybeRefOrGetter<string>
  /** What is written there, for whoever has left it. */
  noun: string
  /** Whether its user may still come back to it: as long as its page is open, if not said otherwise. */
  isOpen?: () => boolean
  /** All that would be lost, if there is anything. */
  content: () => Content | undefined
  /** Whether it may go on with what was kept. */
  fits?: (kept: Content) => boolean
  /** In a talk one is written after the other: what stands there while one is sent, or after it was emptied, is the next. */
  inTalk?: boolean
}

/**
 * What somebody writes in a form, from its first letter until the host's answer was heard. It has an id, which goes with
 * every sending: under it the host holds one thing, as it was sent last. So whoever closes the app before the answer, or
 * corrects a word after a failure, doesn't have two.
 *
 * It is kept here, too, and stands there again (`found`) when the app or the session ended before, or saving it failed. A
 * form that is left without saving gives it up.
 */
export function useDraft<Content>({
  name,
  noun,
  isOpen = usePage().isOpen,
  content,
  fits = () => true,
  inTalk = false,
}: Form<Content>) {
  const same = sameAccount()
  const family = familyNow()
  const form = toValue(name)
  const person = getMainAccountToken()
  const left = draftsOf(person).find(key => {
    const kept = storage.get(key)!
    const isFree = kept.content !== undefined && !owners.get(idIn(key))?.()
    return kept.form === form && kept.family === family && isFree && fits(kept.content as Content)
  })
  const found = left && (contentAt(left) as Content)
  // Nobody takes it for a new one and writes over it.
  if (found) showNotice({ title: `上次没保存的${noun}还在这里`, duration: 2000 })
  else tellFinished(form)

  let id = ''
  /** The one that is being sent. */
  let sending = ''
  /** It lies in the storage, unless another tab has sent it or given it up. */
  let stands = false
  /** Nobody knows whether it was saved. Whoever leaves it then has to find it again, or they would write it once more. */
  let unsure = false
  function begin(as = generateRequestId()) {
    id = as
    stands = placeOf(as) !== undefined
    unsure = false
    owners.set(as, () => sending === as || (id === as && isOpen()))
  }
  begin(left && idIn(left))

  function put(now?: Content) {
    // What is on its way stays as it was sent.
    if (!now && id === sending) return
    // What is written on then is another one.
    if (stands && !placeOf(id)) begin()
    keepDraft(placeOf(id) ?? placeFor(person, id), now && { form: toValue(name), content: now, family, noun })
    stands = now !== undefined
    if (!now && inTalk) begin()
  }
  // Without its account, a form holds something else.
  const keep = () => same() && put(content())

  const open = effectScope(true)
  function close() {
    open.stop()
    // Whoever was signed out hasn't left it by themselves.
    if (!sending && !unsure && same()) put()
  }
  // The form is just being made of what was found.
  void Promise.resolve().then(() =>
    open.run(() => {
      watch(content, keep, { deep: true })
      watch(isOpen, now => now || close(), { flush: 'sync' })
    }),
  )

  return {
    found,
    keep,
    /** What is written from now on is another one. */
    giveUp: () => put(),
    isUnsure: () => unsure,
    /** Has `job` send it, under its id. What is typed after that is another one. */
    async save<Result>(job: (id: string) => Promise<Result>) {
      keep()
      const before = JSON.stringify(content())
      const mine = (sending = id)
      if (inTalk) begin()
      drafts.set(mine, call => {
        // By now the job may know more of it.
        if (isOpen() && id === mine) keep()
        const key = placeOf(mine) ?? placeFor(person, mine)
        const kept = storage.get(key) ?? { form, content: undefined, family, noun }
        storage.set(key, { ...kept, call, sent: kept.content })
      })
      try {
        const result = await untilWritten(job(mine))
        sending = ''
        endCall(mine)
        if (id === mine) begin()
        if (!inTalk && isOpen() && JSON.stringify(content()) !== before) keep()
        return result
      } catch (error) {
        sending = ''
        endCall(mine, true)
        const passes = leftUnsaved(error, noun)
        if (!isOpen()) throw passes ?? error
        // It is one with what was typed since.
        if (id !== mine && same()) endCall(id)
        begin(mine)
        unsure = passes !== undefined
        keep()
        throw error
      } finally {
        drafts.delete(mine)
      }
    },
  }
}
