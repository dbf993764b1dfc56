import { effectScope, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { asText, bringBackFile, filesNamedIn } from '../../platform/files'
import { storage } from '../../platform/storage'
import { generateRequestId } from '../requests/globalData'
import { ApiError } from '../requests/answers'
import { getFamilyContext, getMainAccountToken } from '../session/familyMode'
import { isFamilyMode, sameAccount } from '../session/session'
import { tellFailure } from '../useAction'
import { drafts, sendAgain, untilWritten, type Call } from './keeper'

declare module '../../platform/storage' {
  interface StoredValues {
    /** What somebody typed, with the pictures they chose and the family that they visited then. Its draft's id ends the key. */
    'unsaved_form_*': {
      form: string
      content: unknown
      files?: Record<string, string>
      family?: string
      noun?: string
      /** What was sent last, for as long as nobody knows how it ends. */
      call?: Call
    }
  }
}

const START = 'unsaved_form_'

/** Who still works on a draft, by its id: nobody else takes it over meanwhile. */
const owners = new Map<string, () => boolean>()

const keysOf = (person: string) => {
  const start = `${START}${person}_` as const
  return storage.keys().filter((key): key is `${typeof start}${string}` => key.startsWith(start))
}
const familyNow = () => (isFamilyMode() ? String(getFamilyContext()?.family_id) : undefined)

const idIn = (key: string) => key.slice(key.lastIndexOf('_') + 1)
/** Whoever wrote it may have another credential by now, or have signed out. */
const placeOf = (id: string) =>
  storage.keys().find((key): key is `${typeof START}${string}` => key.startsWith(START) && idIn(key) === id)

interface Form<Content> {
  /** Which form it is, and what it was opened for. It may change with what is known by then, such as the id of what was new. */
  name: MaybeRefOrGetter<string>
  /** What is written there, for whoever has left it. */
  noun: string
  /** Whether its user still has it before them, or below another page. */
  isOpen: () => boolean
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
export function useDraft<Content>({ name, noun, isOpen, content, fits = () => true }: Form<Content>) {
  const same = sameAccount()
  const family = familyNow()
  const form = toValue(name)
  const person = getMainAccountToken()
  const left = keysOf(person).find(key => {
    const kept = storage.get(key)!
    const { content } = kept
    const isFree = content !== undefined && !owners.get(idIn(key))?.()
    return kept.form === form && kept.family === family && isFree && fits(content as Content)
  })
  const found = left && storage.get(left)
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
    const key = placeOf(id) ?? (same() ? (`${START}${person}_${id}` as const) : undefined)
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
  for (const key of keysOf(getMainAccountToken())) {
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
