import { effectScope, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { asText, bringBackFile, filesNamedIn } from '../../platform/files'
import { showNotice } from '../../platform/notices'
import { usePage } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { generateRequestId } from '../requests/globalData'
import { getMainAccountToken } from '../session/familyMode'
import { sameAccount } from '../session/session'
import { drafts, untilWritten, type Call } from './keeper'
import { draftsOf, familyNow, idIn, owners, placeFor, placeOf } from './keptDrafts'
import { leftUnsaved } from './unfinished'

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
}

/**
 * What somebody writes in a form, from its first letter until the host's answer was heard. It has an id, which goes with
 * every sending: under it the host holds one thing, as it was sent last. So whoever closes the app before the answer, or
 * corrects a word after a failure, doesn't have two.
 *
 * It is kept here, too, and stands there again (`found`) when the app or the session ended before, or saving it failed after
 * it was left. A form that is left without saving gives it up.
 */
export function useDraft<Content>({
  name,
  noun,
  isOpen = usePage().isOpen,
  content,
  fits = () => true,
}: Form<Content>) {
  const same = sameAccount()
  const family = familyNow()
  const form = toValue(name)
  const person = getMainAccountToken()
  const left = draftsOf(person).find(key => {
    const kept = storage.get(key)!
    const { content } = kept
    const isFree = content !== undefined && !owners.get(idIn(key))?.()
    return kept.form === form && kept.family === family && isFree && fits(content as Content)
  })
  const found = left && storage.get(left)
  // Nobody takes it for a new one and writes over it.
  if (found) showNotice({ title: `上次没保存的${noun}还在这里`, duration: 2000 })
  let files = { ...found?.files }
  for (const [path, text] of Object.entries(files)) bringBackFile(path, text)

  let saving = false
  /** What is being sent of it. */
  let call: Call | undefined
  /** It lies in the storage, unless another tab has sent it or given it up. */
  let stands = left !== undefined
  let id = ''
  function begin(as = generateRequestId()) {
    owners.delete(id)
    owners.set((id = as), () => saving || isOpen())
  }
  begin(left && idIn(left))

  function put(now: Content | undefined) {
    // What is written on then is another one.
    if (stands && !placeOf(id)) begin()
    const key = placeOf(id) ?? (same() ? placeFor(person, id) : undefined)
    const stays = now !== undefined || call !== undefined
    if (key) storage.set(key, stays ? { form: toValue(name), content: now, files, family, noun, call } : undefined)
    stands = key !== undefined && stays
    if (now) keepFiles(now).catch(error => console.warn('[forms]', error))
  }
  /** As texts: not every browser stores files. They are read at once, since a form lets them go when it closes. */
  async function keepFiles(now: Content) {
    const chosen = filesNamedIn(now).filter(([path]) => !files[path])
    await Promise.all(chosen.map(async ([path, file]) => (files[path] = await asText(file))))
    const key = chosen.length > 0 && placeOf(id)
    if (key) storage.set(key, { ...storage.get(key)!, files })
  }
  const keep = () => put(content())
  /** Once it is closed, the form may hold something else. */
  function keepOn() {
    const key = placeOf(id)
    put(isOpen() ? content() : key && (storage.get(key)!.content as Content))
  }

  const open = effectScope(true)
  function close() {
    open.stop()
    // Whoever was signed out hasn't left it by themselves.
    if (!saving && same()) put(undefined)
  }
  // The form is just being made of what was found.
  void Promise.resolve().then(() =>
    open.run(() => {
      watch(content, keep, { deep: true })
      watch(isOpen, now => now || close(), { flush: 'sync' })
    }),
  )

  return {
    // What is read from the storage can't be changed in place.
    found: found && (structuredClone(found.content) as Content),
    keep,
    /** Has `job` send it, under its id. What is typed after that is another one. */
    async save<Result>(job: (id: string) => Promise<Result>) {
      const sent = JSON.stringify(content())
      const mine = id
      saving = true
      keep()
      drafts.set(mine, now => {
        call = now
        keepOn()
      })
      try {
        const result = await untilWritten(job(mine))
        call = undefined
        put(undefined)
        files = {}
        begin()
        if (isOpen() && JSON.stringify(content()) !== sent) keep()
        return result
      } catch (error) {
        call = undefined
        // By now the job may know more of it.
        keepOn()
        const text = !isOpen() && leftUnsaved(error, noun)
        throw text ? new Error(text, { cause: error }) : error
      } finally {
        saving = false
        drafts.delete(mine)
      }
    },
  }
}
