import { effectScope, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { asText, bringBackFile, filesNamedIn } from '../../platform/files'
import { storage } from '../../platform/storage'
import { generateRequestId } from '../requests/globalData'
import { ApiError } from '../requests/answers'
import { getFamilyContext, getMainAccountToken } from '../session/familyMode'
import { isFamilyMode, sameAccount } from '../session/session'
import { untilWritten } from './keeper'

declare module '../../platform/storage' {
  interface StoredValues {
    /** What somebody typed, with the pictures they chose and the family that they visited then. Its draft's id ends the key. */
    'unsaved_form_*': {
      form: string
      content: unknown
      files?: Record<string, string>
      family?: string
    }
  }
}

const START = 'unsaved_form_'

/** Who still works on a draft, by its id: nobody else takes it over meanwhile. */
const owners = new Map<string, () => boolean>()

const familyNow = () => (isFamilyMode() ? String(getFamilyContext()?.family_id) : undefined)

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
  const mine = `${START}${getMainAccountToken()}_` as const
  const ids = storage.keys().flatMap(key => (key.startsWith(mine) ? [key.slice(mine.length)] : []))
  const left = ids.find(each => {
    const kept = storage.get(`${mine}${each}`)!
    return kept.form === form && kept.family === family && !owners.get(each)?.() && fits(kept.content as Content)
  })
  const found = left === undefined ? undefined : storage.get(`${mine}${left}`)!
  let files = { ...found?.files }
  for (const [path, text] of Object.entries(files)) bringBackFile(path, text)

  let saving = false
  let id = ''
  function begin(as = generateRequestId()) {
    owners.delete(id)
    owners.set((id = as), () => saving || isOpen())
  }
  begin(left)

  // Its owner may have another credential by now, or have signed out.
  const place = () =>
    storage.keys().find((key): key is `${typeof START}${string}` => key.startsWith(START) && key.endsWith(`_${id}`))

  function put(now: Content | undefined) {
    const key = place() ?? (same() ? (`${mine}${id}` as const) : undefined)
    if (key) storage.set(key, now && { form: toValue(name), content: now, files, family })
    if (now) keepFiles(now).catch(error => console.warn('[forms]', error))
  }
  /** As texts: not every browser stores files. They are read at once, since a form lets them go when it closes. */
  async function keepFiles(now: Content) {
    const chosen = filesNamedIn(now).filter(([path]) => !files[path])
    await Promise.all(chosen.map(async ([path, file]) => (files[path] = await asText(file))))
    const key = chosen.length > 0 && place()
    if (key) storage.set(key, { ...storage.get(key)!, files })
  }
  const keep = () => put(content())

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
      saving = true
      keep()
      try {
        const result = await untilWritten(job(id))
        put(undefined)
        files = {}
        begin()
        if (isOpen() && JSON.stringify(content()) !== sent) keep()
        return result
      } catch (error) {
        // By now the job may know more of it.
        if (isOpen()) keep()
        const text = !isOpen() && leftUnsaved(error, noun)
        throw text ? new Error(text, { cause: error }) : error
      } finally {
        saving = false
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
