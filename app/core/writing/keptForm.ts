import { onUnmounted, toValue, watch, type MaybeRefOrGetter } from 'vue'
import { asText, bringBackFile, filesNamedIn } from '../../platform/files'
import { storage } from '../../platform/storage'
import { generateRequestId } from '../requests/globalData'
import { ApiError } from '../requests/answers'
import { getFamilyContext, getMainAccountToken } from '../session/familyMode'
import { isFamilyMode, sameAccount } from '../session/session'

declare module '../../platform/storage' {
  interface StoredValues {
    /** What somebody typed, with the pictures they chose and the family that they visited then. */
    'unsaved_form_*': {
      form: string
      content: unknown
      files?: Record<string, string>
      family?: string
    }
  }
}

const START = 'unsaved_form_'

/** Who still works on what is kept here, by its id: nobody else takes it over meanwhile. */
const owners = new Map<string, () => boolean>()

const familyNow = () => (isFamilyMode() ? String(getFamilyContext()?.family_id) : undefined)

/** Finds what its owner left in a form, and keeps what is in it now. A visit ends with its credential; they stay. */
function openKept<Content>(
  name: MaybeRefOrGetter<string>,
  busy: () => boolean,
  fits: (content: Content) => boolean = () => true,
) {
  const same = sameAccount()
  const family = familyNow()
  const form = toValue(name)
  const mine = `${START}${getMainAccountToken()}_` as const
  const ids = storage.keys().flatMap(key => (key.startsWith(mine) ? [key.slice(mine.length)] : []))
  const left = ids.find(each => {
    const kept = storage.get(`${mine}${each}`)!
    return kept.form === form && kept.family === family && !owners.get(each)?.() && fits(kept.content as Content)
  })
  const id = left ?? generateRequestId()
  const found = left === undefined ? undefined : storage.get(`${mine}${left}`)!
  const files = { ...found?.files }
  for (const [path, text] of Object.entries(files)) bringBackFile(path, text)
  owners.set(id, busy)
  // Its owner may have another credential by now, or have signed out.
  const place = () =>
    storage.keys().find((key): key is `${typeof START}${string}` => key.startsWith(START) && key.endsWith(`_${id}`))

  /** As texts: not every browser stores files. They are read at once, since a form lets them go when it closes. */
  async function keepFiles(content: Content) {
    const chosen = filesNamedIn(content).filter(([path]) => !files[path])
    await Promise.all(chosen.map(async ([path, file]) => (files[path] = await asText(file))))
    const key = chosen.length > 0 && place()
    if (key) storage.set(key, { ...storage.get(key)!, files })
  }

  return {
    // What is read from the storage can't be changed in place.
    found: found && (structuredClone(found.content) as Content),
    keep(content: Content | undefined) {
      const key = place() ?? (same() ? (`${mine}${id}` as const) : undefined)
      if (key) storage.set(key, content && { form: toValue(name), content, files, family })
      if (content) keepFiles(content).catch(error => console.warn('[forms]', error))
    },
  }
}

interface Form<Content> {
  /** Which form it is, and what it was opened for. */
  name: string
  /** All that would be lost, if there is anything. */
  content: () => Content | undefined
  /** It was closed, but is still saving. */
  busy: () => boolean
  /** Whether it may go on with what was kept. */
  fits: (kept: Content) => boolean
}

/**
 * Keeps what a form holds for as long as it isn't saved, so that it stands there again when the session or the app ended
 * before, and the same person opens the form next.
 */
export function useKeptForm<Content>({ name, content, busy, fits }: Form<Content>) {
  let open = true
  onUnmounted(() => (open = false))
  const kept = openKept(name, () => open || busy(), fits)
  const keep = () => kept.keep(content())
  watch(content, keep, { deep: true })
  return { found: kept.found, keep, giveUp: () => kept.keep(undefined) }
}

/** What somebody changed in a form. The rest shows as it is by then when the form opens again. */
export const changedIn = <Form extends object>(form: Form, shown: Form) =>
  Object.fromEntries(
    Object.entries(form).filter(([name, value]) => JSON.stringify(value) !== JSON.stringify(shown[name as keyof Form])),
  ) as Partial<Form>

/**
 * The same for a form that is closed without a question, by "back" or a tap beside it: what it holds is kept while it is
 * being saved, and when that fails after it was closed, the next opening begins with it. The `name` may change with what
 * is known by then, such as the id of what was new.
 */
export function openForm<Content>(name: MaybeRefOrGetter<string>, noun: string, isOpen: () => boolean) {
  let saving = false
  const { found, keep } = openKept<Content>(name, () => saving || isOpen())
  // It is in front of its owner again, who may well give it up.
  if (found) keep(undefined)
  return {
    found,
    async save<Result>(content: Content, job: () => Promise<Result>) {
      saving = true
      keep(content)
      try {
        const result = await job()
        keep(undefined)
        return result
      } catch (error) {
        // Whose session ended finds it after signing in again.
        const ended = error instanceof ApiError && error.kind === 'expired'
        // By now the job may know more of it.
        keep(isOpen() && !ended ? undefined : content)
        throw isOpen() || ended ? error : new Error(`${noun}没能保存，重新打开即可继续`, { cause: error })
      } finally {
        saving = false
      }
    },
  }
}
