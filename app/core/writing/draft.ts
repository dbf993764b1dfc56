import { effectScope, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { asText, bringBackFile, filesNamedIn } from '../../platform/files'
import { showNotice } from '../../platform/notices'
import { usePage } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { generateRequestId } from '../requests/globalData'
import { getMainAccountToken } from '../session/familyMode'
import { sameAccount } from '../session/session'
import { drafts, untilWritten } from './keeper'
import { draftsOf, endCall, familyNow, idIn, owners, placeFor, placeOf } from './keptDrafts'
import { leftUnsaved, tellFinished } from './unfinished'

/** What was typed behind a text that has been sent meanwhile. */
export const beyond = (text: string, sent: string) => (text.startsWith(sent) ? text.slice(sent.length) : text)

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
  /** For a field in which one is written after the other: what stands there beyond the one that is being sent. */
  next?: (now: Content, sent: Content) => Content | undefined
}

/**
 * What somebody writes in a form, from its first letter until the host's answer was heard. It has an id, which goes with
 * every sending: under it the host holds one thing, as it was sent last. So whoever closes the app before the answer, or
 * corrects a word after a failure, doesn't have two. Where one is written after the other, what is typed while one is
 * sent, or after the field was emptied, is another one.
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
  next,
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
  const found = left && storage.get(left)
  // Nobody takes it for a new one and writes over it.
  if (found) showNotice({ title: `上次没保存的${noun}还在这里`, duration: 2000 })
  else tellFinished(form)
  let files = { ...found?.files }
  for (const [path, text] of Object.entries(files)) bringBackFile(path, text)

  /** What is being sent, as it was then. */
  let sent: { id: string; content?: Content } | undefined
  let id = ''
  /** It lies in the storage, unless another tab has sent it or given it up. */
  let stands = false
  function begin(as = generateRequestId()) {
    if (id !== sent?.id) owners.delete(id)
    owners.set((id = as), () => sent !== undefined || isOpen())
    stands = placeOf(id) !== undefined
  }
  begin(left && idIn(left))

  function put(now: Content | undefined) {
    // What is on its way stays as it was sent.
    if (!now && id === sent?.id) return
    // What is written on then is another one.
    if (stands && !placeOf(id)) begin()
    const key = placeOf(id) ?? (same() ? placeFor(person, id) : undefined)
    if (key) storage.set(key, now && { ...storage.get(key), form: toValue(name), content: now, files, family, noun })
    stands = key !== undefined && now !== undefined
    if (now) keepFiles(now).catch(error => console.warn('[forms]', error))
    else if (next) begin()
  }
  /** As texts: not every browser stores files. They are read at once, since a form lets them go when it closes. */
  async function keepFiles(now: Content) {
    const mine = id
    const chosen = filesNamedIn(now).filter(([path]) => !files[path])
    await Promise.all(chosen.map(async ([path, file]) => (files[path] = await asText(file))))
    const key = chosen.length > 0 && placeOf(mine)
    if (key) storage.set(key, { ...storage.get(key)!, files })
  }
  function keep() {
    const now = content()
    put(now && next && sent?.content ? next(now, sent.content) : now)
  }

  const open = effectScope(true)
  function close() {
    open.stop()
    // Whoever was signed out hasn't left it by themselves.
    if (!sent && same()) put(undefined)
  }
  // The form is just being made of what was found. Without its account it holds something else.
  void Promise.resolve().then(() =>
    open.run(() => {
      watch(content, () => same() && keep(), { deep: true })
      watch(isOpen, now => now || close(), { flush: 'sync' })
    }),
  )

  return {
    // What is read from the storage can't be changed in place.
    found: found && (structuredClone(found.content) as Content),
    keep,
    /** Has `job` send it, under its id. What is typed after that is another one. */
    async save<Result>(job: (id: string) => Promise<Result>) {
      keep()
      const mine = id
      const before = JSON.stringify(content()) as string | undefined
      sent = { id, content: before === undefined ? undefined : (JSON.parse(before) as Content) }
      if (next) begin()
      drafts.set(mine, call => {
        // By now the job may know more of it.
        if (isOpen() && id === mine) keep()
        const key = placeOf(mine) ?? placeFor(person, mine)
        const kept = storage.get(key) ?? { form, content: undefined, family, noun }
        storage.set(key, { ...kept, call, sent: kept.content })
      })
      try {
        const result = await untilWritten(job(mine))
        sent = undefined
        endCall(mine)
        files = {}
        if (id === mine) begin()
        if (!next && isOpen() && JSON.stringify(content()) !== before) keep()
        return result
      } catch (error) {
        sent = undefined
        endCall(mine, true)
        if (isOpen() && same()) {
          // It is one with what was typed since.
          if (id !== mine) endCall(id)
          begin(mine)
          keep()
        }
        const text = !isOpen() && leftUnsaved(error, noun)
        throw text ? new Error(text, { cause: error }) : error
      } finally {
        drafts.delete(mine)
      }
    },
  }
}
