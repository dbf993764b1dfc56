/*
 * Keeps the messages and read marks of each conversation in storage, under keys that carry the
 * current owner. Those keys are built anew at each call, so when the owner changes, other lists
 * are read and written. A change reads the whole list, alters a copy and sets it back. Only
 * `saveMessages` joins, sorts and trims on the way; the other writers leave order and length as
 * they find them.
 */
import { storage } from '../../platform/storage'
import { owner } from './phoneNumber'

declare module '../../platform/storage' {
  interface StoredValues {
    'im_messages_*': readonly ImMessage[]
    'im_read_status_*': Readonly<Record<string, ReadStatus>>
  }
}

export type MessageStatus = 'sending' | 'sent' | 'failed' | 'received' | 'read'

/** A message as it is kept. Who made it decides which of its ids and times it has. */
export interface ImMessage {
  message_id?: string | number
  client_message_id?: string | number
  server_message_id?: string | number
  id?: string | number
  conversation_id?: string
  shop_id?: string
  msg_type?: string
  content?: string
  text?: string
  pic_url_list?: readonly string[]
  images?: readonly string[]
  extra?: object
  /** "user", "shop" or "system". */
  sender_role?: string
  sender_name?: string
  /** What stands above it. */
  sender?: string
  status?: MessageStatus
  /** Milliseconds since 1970. */
  msg_time_ms?: number | string
  send_time_ms?: number | string
  timestamp?: number
  isHistory?: boolean
  isUserMessage?: boolean
  isSystemMessage?: boolean
}

export interface ReadStatus {
  status: MessageStatus
  timestamp: number
}

const MOST = 1000

const messagesKey = (conversationId: string) => `im_messages_${owner()}_${conversationId}` as const
const readKey = (conversationId: string) => `im_read_status_${owner()}_${conversationId}` as const

/**
 * The first time that is neither empty nor 0 counts, so "2000" gives 2000. Without a usable one
 * the answer is 0, which sorts before everything else.
 */
export const timeOf = ({ msg_time_ms, send_time_ms, timestamp }: ImMessage) =>
  Math.trunc(Number(msg_time_ms || send_time_ms || timestamp)) || 0

/** One message for each id, the oldest first; what arrived knows better. Those without an id all stay. */
export function joinMessages<Message extends ImMessage>(known: readonly Message[], arrived: readonly Message[]) {
  const byId = new Map<string | symbol, Message>()
  for (const message of [...known, ...arrived]) {
    const { message_id, client_message_id, id } = message
    // As text, 5 and "5" are the same id. A fresh symbol equals no other, so two messages without
    // ids are never merged.
    const name = String(message_id || client_message_id || id || '') || Symbol('no id')
    // Fields that the later message lacks stay as they were.
    byId.set(name, { ...byId.get(name), ...message })
  }
  return [...byId.values()].sort((one, other) => timeOf(one) - timeOf(other))
}

/**
 * A limit of 0 means all from the offset on. The slice is a new array, which `updateMessage`
 * relies on when it writes into it.
 */
export function getMessages(conversationId: string, { limit = 0, offset = 0 } = {}) {
  const messages = storage.get(messagesKey(conversationId)) ?? []
  return messages.slice(offset, limit ? offset + limit : undefined)
}

/**
 * The list is sorted by now, so cutting from the end drops the oldest.
 */
export const saveMessages = (conversationId: string, messages: readonly ImMessage[]) =>
  storage.set(messagesKey(conversationId), joinMessages(getMessages(conversationId), messages).slice(-MOST))

/** False: there is no such message. */
export function updateMessage(conversationId: string, messageId: string | number, fields: ImMessage) {
  const messages = getMessages(conversationId)
  // The comparison is strict: 5 doesn't find "5".
  const place = messages.findIndex(({ message_id, client_message_id, id }) =>
    [message_id, client_message_id, id].includes(messageId),
  )
  if (place < 0) return false
  messages[place] = { ...messages[place], ...fields }
  storage.set(messagesKey(conversationId), messages)
  return true
}

export const clearMessages = (conversationId: string) => storage.remove(messagesKey(conversationId))

const readId = ({ message_id, id }: ImMessage) => String(message_id || id || '')

export function updateReadStatus(
  conversationId: string,
  messageIds: readonly (string | number)[],
  status: MessageStatus = 'read',
) {
  const ids = messageIds.map(String)
  const timestamp = Date.now()
  // Marks set earlier stay, unless their id is named again.
  storage.set(readKey(conversationId), {
    ...storage.get(readKey(conversationId)),
    ...Object.fromEntries(ids.map(id => [id, { status, timestamp }])),
  })
  storage.set(
    messagesKey(conversationId),
    getMessages(conversationId).map(message => (ids.includes(readId(message)) ? { ...message, status } : message)),
  )
}

/** Whatever others wrote has been read. */
export function markAllAsRead(conversationId: string) {
  // Messages without an id drop out here. Their `readId` is '', which would match every other
  // message without one.
  const unread = getMessages(conversationId)
    .filter(({ status, sender_role }) => status !== 'read' && sender_role !== 'user')
    .map(readId)
    .filter(Boolean)
  if (unread.length) updateReadStatus(conversationId, unread)
}

export const getReadStatus = (conversationId: string, messageId: string | number) =>
  storage.get(readKey(conversationId))?.[messageId]
