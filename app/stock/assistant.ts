import { events } from '../platform/events'
import { navigateTo, pageUrl } from '../platform/pages'
import { storage } from '../platform/storage'
import { ITEM_ADD_PAGE, ITEM_EDIT_PAGE } from './constants'
import type { ScanData } from './form/itemForm'

declare module '../platform/events' {
  interface AppEvents {
    /** One of the assistant's entries stands in the cupboard. */
    'doctorCat:inventoryItemSaved': { batchId: string }
  }
}

declare module '../platform/storage' {
  interface StoredValues {
    doctorCatStorageSaved: '1'
    doctorCatInventorySavedBatchId: string
  }
}

// For the assistant, who reads supplies out of what people say: they confirm each in the form, and it hears when that is done.

type Sender = 'doctor-cat' | 'doctor-cat-batch'

/** Opens the form with what is known. */
export const openItemForm = (scanData: ScanData, from?: Sender) =>
  navigateTo(pageUrl(ITEM_ADD_PAGE, { from, scanData: JSON.stringify(scanData) }))

export const openItem = (itemId: string, from?: Sender) => navigateTo(pageUrl(ITEM_EDIT_PAGE, { id: itemId, from }))

/** What the assistant sent has been saved. It may find out later, when it is looked at again. */
export function tellAssistant(from = '', batchId = '') {
  if (from === 'doctor-cat') storage.set('doctorCatStorageSaved', '1')
  if (from !== 'doctor-cat-batch' || !batchId) return
  storage.set('doctorCatInventorySavedBatchId', batchId)
  events.emit('doctorCat:inventoryItemSaved', { batchId })
}
