import { ref } from 'vue'
import type { LedgerRecord } from '../../../api/ledger'
import { ApiError } from '../../core/requests/client'
import { heldNow } from '../../core/writing/edits'
import { askToDelete } from '../../core/writing/questions'
import { events } from '../../platform/events'
import { normalizeRecord, type LedgerEntry } from './entries'
import { ledgerApi, type Cursor, type NewRecord } from '../ledgerApi'

declare module '../../platform/events' {
  interface AppEvents {
    /** Whoever shows the entry, in the book or in the conversation, changes it there too. */
    ledgerChatRecordUpdated: {
      normalized: LedgerEntry
      /** Under which it was known until now. */
      record_time: string
    }
    ledgerChatRecordDeleted: {
      id: string
      record_time: string
      /** Where the host says that the list goes on from now. */
      next?: Cursor
    }
  }
}

/** Rises with every change made here, for whoever shows sums. */
export const ledgerChanges = ref(0)

/** `draft` is the id of the draft in which it was written. */
export async function addEntry(draft: string, fields: NewRecord) {
  const { insert_record_list } = await ledgerApi.insertNewRecord([fields], draft, { loadingTitle: '保存中...' })
  ledgerChanges.value++
  return insert_record_list.map(normalizeRecord)
}

/** Everyone who shows the entry sees how it is now, also when somebody else was faster. */
export async function changeEntry(record_before: LedgerRecord, fields: NewRecord) {
  const { id, record_time } = record_before
  const named = { id: String(id), record_time }
  function tell(record: LedgerRecord) {
    ledgerChanges.value++
    const normalized = normalizeRecord(record)
    events.emit('ledgerChatRecordUpdated', { normalized, record_time })
    return normalized
  }
  try {
    return tell((await ledgerApi.editRecord({ ...named, ...fields, record_before })).insert_record_list[0]!)
  } catch (error) {
    const held = heldNow<LedgerRecord>(error)
    if (held) tell(held)
    else if (error instanceof ApiError && error.code === 404) events.emit('ledgerChatRecordDeleted', named)
    throw error
  }
}

/** Asks first. Answers whether the entry is gone. */
export async function confirmDelete({ id, record_time }: LedgerRecord) {
  const sure = await askToDelete({
    title: '删除记录',
    content: '确定删除这条记账记录吗？',
  })
  if (!sure) return false
  const named = { id: String(id), record_time }
  const { last_id, last_record_time } = await ledgerApi.deleteRecord([named])
  ledgerChanges.value++
  const next = last_record_time === undefined ? undefined : { last_id, last_record_time }
  events.emit('ledgerChatRecordDeleted', { ...named, next })
  return true
}
