/*
 * Keeps a stored queue of waiting messages for each conversation, in the order they were saved.
 * Each change reads the whole array, builds a new one and writes it back under a key made from the
 * current owner and the conversation, so another owner sees other queues. Entries are found by
 * offlineId, compared as strings.
 */
import { storage } from '../../platform/storage'
import { getConversationList } from '../store/conversations'
import type { ImMessage } from '../store/messages'
import { owner } from '../store/phoneNumber'

declare module '../../platform/storage' {
  interface StoredValues {
    'im_offline_messages_*': readonly OfflineMessage[]
  }
}

/** What couldn't be sent and waits for its turn. */
export interface OfflineMessage extends Omit<ImMessage, 'status'> {
  status: 'offline'
  /** Milliseconds since 1970. */
  offline_time: number
  retry_count: number
  last_retry_time?: number
}

const MOST = 100

const key = (conversationId: string) => `im_offline_messages_${owner()}_${conversationId}` as const
/**
 * The client's id wins over id; 0 or an empty one counts as missing, and with neither the result
 * is ''.
 */
export const offlineId = ({ client_message_id, id }: Pick<ImMessage, 'client_message_id' | 'id'>) =>
  String(client_message_id || id || '')

export const getOfflineMessages = (conversationId: string) => storage.get(key(conversationId)) ?? []

/** One that waits already stays as it is. */
export function saveOfflineMessage(conversationId: string, message: ImMessage) {
  const queue = getOfflineMessages(conversationId)
  const id = offlineId(message)
  // Without an id there is nothing to compare, so such a message is added each time.
  if (id && queue.some(each => offlineId(each) === id)) return
  const waiting: OfflineMessage = { ...message, status: 'offline', offline_time: Date.now(), retry_count: 0 }
  // The newest are kept: with 100 waiting, one more pushes out the first.
  storage.set(key(conversationId), [...queue, waiting].slice(-MOST))
}

/** False: there was none. */
export function removeOfflineMessage(conversationId: string, clientMessageId: string | number) {
  const queue = getOfflineMessages(conversationId)
  const rest = queue.filter(each => offlineId(each) !== String(clientMessageId))
  // Nothing is written when nothing matched.
  if (rest.length < queue.length) storage.set(key(conversationId), rest)
  return rest.length < queue.length
}

export function updateOfflineMessageRetryCount(conversationId: string, clientMessageId: string | number) {
  const last_retry_time = Date.now()
  const isIt = (message: OfflineMessage) => offlineId(message) === String(clientMessageId)
  const queue = getOfflineMessages(conversationId)
  if (!queue.some(isIt)) return false
  const counted = queue.map(message =>
    isIt(message) ? { ...message, retry_count: message.retry_count + 1, last_retry_time } : message,
  )
  storage.set(key(conversationId), counted)
  return true
}

export const clearOfflineMessages = (conversationId: string) => storage.remove(key(conversationId))

/**
 * Only conversations in the list are counted; a queue kept for another is left out.
 */
export const getTotalOfflineMessagesCount = () =>
  getConversationList().reduce((sum, { conversation_id }) => sum + getOfflineMessages(conversation_id).length, 0)
