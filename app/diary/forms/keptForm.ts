import { onUnmounted, watch } from 'vue'
import { generateRequestId } from '../../core/globalData'
import { credential, sameAccount } from '../../core/session/session'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    /** By the form's address. */
    'unsaved_form_*': { form: string; content: unknown }
  }
}

/** Who still works on what is kept here, by its id: nobody else takes it over meanwhile. */
const owners = new Map<string, () => boolean>()

/**
 * Keeps what a form holds for as long as it isn't saved, so that it stands there again when the session or the app ended
 * before, and the same person opens the form next. `busy` says that a form which was closed is still saving.
 */
export function useKeptForm<Content>(form: string, content: () => Content | undefined, busy: () => boolean) {
  const same = sameAccount()
  const keyOf = (id: string) => `unsaved_form_${credential()}_${id}` as const
  const ids = storage.keys().flatMap(key => (key.startsWith(keyOf('')) ? [key.slice(keyOf('').length)] : []))
  const left = ids.find(each => !owners.get(each)?.() && storage.get(keyOf(each))?.form === form)
  const id = left ?? generateRequestId()
  // What is read from the storage can't be changed in place.
  const found = left && (structuredClone(storage.get(keyOf(left))!.content) as Content)

  let open = true
  onUnmounted(() => (open = false))
  owners.set(id, () => open || busy())

  function keep() {
    const now = content()
    if (same()) storage.set(keyOf(id), now && { form, content: now })
  }
  watch(content, keep, { deep: true })
  return { found: found || undefined, keep, giveUp: () => storage.remove(keyOf(id)) }
}
