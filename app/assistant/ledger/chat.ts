import { events } from '../../platform/events'
import { storage } from '../../platform/storage'
import { credential, sameAccount } from '../../core/session/session'
import { keyOf } from '../../ledger/entries/entries'
import { messageLists } from '../conversation'
import { createMessage, type DoctorCatMessage } from '../messages'
import { findAll, type ChatEntry } from './results'

/** The conversation about money is kept on this phone, from one start to the next. */
type Stored = Omit<DoctorCatMessage, 'id'>
declare module '../../platform/storage' {
  interface StoredValues {
    'doctorCatLedgerChat_*': Stored[]
  }
}

const LEDGER_CHAT_MAX_MESSAGES = 200
const list = messageLists.ledger
const storageKey = () => `doctorCatLedgerChat_${credential()}` as const

/** Results are fetched anew, as the book may have changed. */
const temporary = ['id', 'localImage', 'ledgerFound', 'ledgerStat', '_ledgerDeferredLoading', 'isUploading'] as const

function stripped(message: DoctorCatMessage): Stored {
  const kept: Partial<DoctorCatMessage> & Stored = { ...message }
  for (const name of temporary) delete kept[name as 'localImage']
  // A picture on its way won't arrive any more.
  if (message.isUploading) kept.sendFailed = true
  return kept
}

export function persistLedgerChatCache() {
  if (!credential()) return
  const kept = list.filter(({ isTyping }) => !isTyping).slice(-LEDGER_CHAT_MAX_MESSAGES)
  storage.set(storageKey(), kept.map(stripped))
}

let loaded = false
events.on('accountChanged', () => (loaded = false))

/** Brings back what was said before, above whatever was said meanwhile. */
export function loadLedgerChatCache() {
  if (loaded || !credential()) return
  loaded = true
  list.unshift(...(storage.get(storageKey()) ?? []).map(message => createMessage(message)))
}

/** In the book, somebody may have changed or deleted meanwhile what stands here. */
export async function refreshLedgerChat() {
  loadLedgerChatCache()
  const shown = list.flatMap(({ ledgerInsert = [], ledgerFound = [] }) => [...ledgerInsert, ...ledgerFound])
  const ids = [...new Set(shown.map(({ id }) => id))].slice(-200)
  if (!ids.length) return
  const still = sameAccount()
  const held = await findAll({ ids })
  if (!still()) return
  const now = (entries?: readonly ChatEntry[]) =>
    entries?.map(entry => {
      if (!ids.includes(entry.id)) return entry
      return held.find(({ id }) => id === entry.id) ?? { ...entry, _ledgerDeleted: true }
    })
  for (const message of list) {
    message.ledgerInsert = now(message.ledgerInsert)
    message.ledgerFound = now(message.ledgerFound)
  }
  persistLedgerChatCache()
}

/** Changes an entry in every message that shows it. */
function change(key: string, how: (entry: ChatEntry) => ChatEntry) {
  loadLedgerChatCache()
  const turn = (entries?: readonly ChatEntry[]) =>
    entries?.some(({ _key }) => _key === key)
      ? entries.map(entry => (entry._key === key ? how(entry) : entry))
      : entries
  for (const message of list) {
    message.ledgerInsert = turn(message.ledgerInsert)
    message.ledgerFound = turn(message.ledgerFound)
  }
  persistLedgerChatCache()
}
events.on('ledgerChatRecordUpdated', ({ normalized, record_time }) =>
  change(keyOf({ id: normalized.id, record_time }), () => normalized),
)
events.on('ledgerChatRecordDeleted', named => change(keyOf(named), entry => ({ ...entry, _ledgerDeleted: true })))
