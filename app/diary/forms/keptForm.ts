import { onUnmounted, watch } from 'vue'
import { generateRequestId } from '../../core/globalData'
import { credential, sameAccount } from '../../core/session/session'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    'unsaved_form_*': { form: string; content: unknown }
  }
}

/** Who still works on what is kept here, by its id: nobody else takes it over meanwhile. */
const owners = new Map<string, () => boolean>()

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
  const same = sameAccount()
  const keyOf = (id: string) => `unsaved_form_${credential()}_${id}` as const
  const ids = storage.keys().flatMap(key => (key.startsWith(keyOf('')) ? [key.slice(keyOf('').length)] : []))
  const left = ids.find(each => {
    const kept = storage.get(keyOf(each))!
    return kept.form === name && !owners.get(each)?.() && fits(kept.content as Content)
  })
  const id = left ?? generateRequestId()
  // What is read from the storage can't be changed in place.
  const found = left === undefined ? undefined : (structuredClone(storage.get(keyOf(left))!.content) as Content)

  let open = true
  onUnmounted(() => (open = false))
  owners.set(id, () => open || busy())

  function keep() {
    const now = content()
    if (same()) storage.set(keyOf(id), now && { form: name, content: now })
  }
  watch(content, keep, { deep: true })
  return { found, keep, giveUp: () => storage.remove(keyOf(id)) }
}
