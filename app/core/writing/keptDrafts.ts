import { asText, bringBackFile, filesNamedIn } from '../../platform/files'
import { storage } from '../../platform/storage'
import { getFamilyContext } from '../session/familyMode'
import { isFamilyMode } from '../session/session'
import type { Call } from './keeper'

/** What somebody has begun to write. */
interface Draft {
  form: string
  content: unknown
  /** The files that it names, as texts: not every browser stores files. */
  files?: Record<string, string>
  /** The family that they visited then. */
  family?: string
  noun?: string
  /** What was sent last, for as long as nobody knows how it ends, and what had been typed by then. */
  call?: Call
  sent?: unknown
}
declare module '../../platform/storage' {
  interface StoredValues {
    /** By whose it is and its id. */
    'unsaved_form_*': Draft
  }
}

const START = 'unsaved_form_'

/** Who still works on a draft, by its id: nobody else takes it over meanwhile. */
export const owners = new Map<string, () => boolean>()

export type Place = `${typeof START}${string}`
const isPlace = (key: string): key is Place => key.startsWith(START)
export const allDrafts = () => storage.keys().filter(isPlace)
export const placeFor = (person: string, id: string): Place => `${START}${person}_${id}`
export const draftsOf = (person: string) => allDrafts().filter(key => key.startsWith(placeFor(person, '')))
export const familyNow = () => (isFamilyMode() ? String(getFamilyContext()?.family_id) : undefined)

export const idIn = (key: string) => key.slice(key.lastIndexOf('_') + 1)
/** Whoever wrote it may have another credential by now, or have signed out. */
export const placeOf = (id: string) => allDrafts().find(key => idIn(key) === id)

export function keepDraft(key: Place, now?: Draft) {
  storage.set(key, now && { ...storage.get(key), ...now })
  if (now) keepFiles(key).catch(error => console.warn('[forms]', error))
}
/** They are read at once, since a form lets them go when it closes. */
async function keepFiles(key: Place) {
  const { content, files = {} } = storage.get(key)!
  const chosen = filesNamedIn(content).filter(([path]) => !files[path])
  const texts = await Promise.all(chosen.map(async ([path, file]) => [path, await asText(file)]))
  const kept = chosen.length > 0 && storage.get(key)
  if (kept) storage.set(key, { ...kept, files: { ...kept.files, ...Object.fromEntries(texts) } })
}

/** What was written there, to go on with. */
export function contentAt(key: Place) {
  const { content, files = {} } = storage.get(key) ?? {}
  for (const [path, text] of Object.entries(files)) bringBackFile(path, text)
  // What is read from the storage can't be changed in place.
  return structuredClone(content)
}

/** All that somebody has begun, by its id, and the same put somewhere else. */
export const draftsBy = (person: string) =>
  Object.fromEntries(draftsOf(person).map(key => [idIn(key), storage.get(key)]))
export function putDrafts(person: string, drafts: ReturnType<typeof draftsBy>) {
  for (const [id, draft] of Object.entries(drafts)) storage.set(placeFor(person, id), draft)
}

/** Nothing of it is on its way any more. It ends there, unless something of it `stays` to be sent. */
export function endCall(id: string, stays = false) {
  const key = placeOf(id)
  if (!key) return
  const { call: _, sent: __, ...kept } = storage.get(key)!
  storage.set(key, stays && kept.content !== undefined ? kept : undefined)
}
