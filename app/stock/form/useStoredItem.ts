import { computed, ref, shallowRef } from 'vue'
import type { StockItem } from '../../../api/stock'
import { changedIn, editsOf, heldNow } from '../../core/writing/edits'
import { credential } from '../../core/session/session'
import type { ToastControls } from '../../ui/overlays/toast'
import { updateItem } from '../operations'
import { stockStore } from '../stockStore'
import { blankItem, changedFields, changesOf, formOfItem, refusalOf } from './itemForm'
import { useItemForm } from './useItemForm'

/** An item of the cupboard in its form. */
export function useStoredItem(itemId: string, toast: ToastControls) {
  const item = useItemForm(blankItem(), toast)
  const { form } = item
  /** As the form knows it, and what the fields then showed. */
  const stored = shallowRef<StockItem>()
  const originalForm = shallowRef(blankItem())
  const loading = ref(Boolean(itemId))
  /** With which the save that goes on began. */
  let as = ''
  let change: (changes: Partial<StockItem>) => Promise<{ item_data: StockItem }>

  /** Takes over how the item is now, but for the fields that the user has changed. */
  function applyItemToForm(now: StockItem) {
    const kept = changedFields(form, originalForm.value).map(name => [name, form[name]])
    Object.assign(form, formOfItem(now), Object.fromEntries(kept))
    originalForm.value = formOfItem(now)
    stored.value = now
    change = editsOf<StockItem, { item_data: StockItem }>(now, (fields, before) =>
      updateItem({ ...fields, item_id: now.item_id }, before, as),
    )
  }

  async function load() {
    loading.value = true
    try {
      if (!stockStore.find(itemId)) await stockStore.refresh()
      const found = stockStore.find(itemId)
      if (found) applyItemToForm(found)
    } finally {
      loading.value = false
    }
  }

  const changed = () => changedIn(form, originalForm.value)
  const hasChanges = computed(() => changedFields(form, originalForm.value).length > 0)

  /** It has a day to remind that doesn't follow from its expiry. */
  const ownReminder = computed(() => {
    const { remind_date, expiration_preday } = originalForm.value
    return remind_date !== -1 && expiration_preday === -1
  })

  /** Why it can't be saved as it is. */
  const refusal = () => refusalOf(form, originalForm.value)

  async function save() {
    const before = stored.value!
    as = credential()
    const changes = changesOf(form, originalForm.value, before, await item.sendPicture(as))
    try {
      const { item_data } = await change(changes)
      stored.value = item_data
      originalForm.value = { ...form, details_msg: { ...form.details_msg } }
    } catch (error) {
      // Somebody else was faster: the form shows theirs beside what was typed here, and the next attempt knows of it.
      const theirs = heldNow<StockItem>(error)
      if (theirs) applyItemToForm(theirs)
      throw error
    }
  }

  return { item, stored, loading, load, changed, hasChanges, ownReminder, refusal, save }
}
