/*
 * Keeps the choice as ids and derives the chosen items from the given list, so an id whose item
 * has left that list stays held but no longer counts.
 */
import { computed, ref, type Ref } from 'vue'
import type { StockItem } from '../../../api/stock'

/** Choosing several of the items that are seen. Without the last chosen one it is over. */
export function useSelection(items: Ref<readonly StockItem[]>) {
  const selectionMode = ref(false)
  const ids = ref<readonly string[]>([])
  const selectedItems = computed(() => items.value.filter(item => ids.value.includes(item.item_id)))
  // An empty list isn't all selected, though 0 equals 0.
  const isAllSelected = computed(() => items.value.length > 0 && selectedItems.value.length === items.value.length)

  function toggle() {
    selectionMode.value = !selectionMode.value
    ids.value = []
  }
  // Calls toggle only while the mode is on; otherwise toggle would switch it on.
  const exit = () => void (selectionMode.value && toggle())
  function toggleItem({ item_id }: StockItem) {
    ids.value = ids.value.includes(item_id) ? ids.value.filter(id => id !== item_id) : [...ids.value, item_id]
    if (!ids.value.length) exit()
  }
  const toggleSelectAll = () => void (ids.value = isAllSelected.value ? [] : items.value.map(item => item.item_id))

  return { selectionMode, selectedItems, isAllSelected, toggle, exit, toggleItem, toggleSelectAll }
}
