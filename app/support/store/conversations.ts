import { storage } from '../../platform/storage'
import { clearMessages, timeOf, type ImMessage } from './messages'
import { owner } from './phoneNumber'

declare module '../../platform/storage' {
  interface StoredValues {
    'im_conversations_*': readonly ImConversation[]
    'im_last_sync_checkpoint_*': string
  }
}

/** A conversation with a shop, as its row shows it. */
export interface ImConversation {
  conversation_id: string
  /** What older rows call it. */
  conv_id?: string
  shop_id?: string
  shop_name?: string
  /** Its picture: an address, or a path on the CDN. */
  shop_url?: string
  /** May begin with a mark such as "[PRODUCT_INFO]". */
  last_msg?: string
  /** Milliseconds since 1970. */
  last_msg_at_ms?: number
  last_sender_role?: string
  last_message_id?: string | number
  unread_for_buyer?: number
}

const MOST = 100

const key = () => `im_conversations_${owner()}` as const
const newestFirst = (rows: ImConversation[]) =>
  rows.sort((one, other) => (other.last_msg_at_ms ?? 0) - (one.last_msg_at_ms ?? 0))

/** The newest first. Whoever shows them follows each change. */
export const getConversationList = (): readonly ImConversation[] =>
  newestFirst(
    (storage.get(key()) ?? []).map(({ conv_id = '', ...row }) => ({
      ...row,
      conversation_id: row.conversation_id || conv_id,
    })),
  )

/** Adds rows and what they know anew; none leaves the list but by `removeConversation`, or by its age. */
export function saveConversationList(rows: readonly ImConversation[]) {
  storage.set(key(), newestFirst(joinConversations(getConversationList(), rows)).slice(0, MOST))
}

export function joinConversations(known: readonly ImConversation[], arrived: readonly ImConversation[]) {
  const byId = new Map(known.map(row => [row.conversation_id, row]))
  for (const row of arrived)
    if (row.conversation_id) byId.set(row.conversation_id, joined(byId.get(row.conversation_id), row))
  return [...byId.values()]
}

const ofLastMessage = ['last_msg', 'last_msg_at_ms', 'last_sender_role', 'last_message_id']

/** Nothing empty takes the place of what is known, and what was read stays so until something newer comes. */
function joined(known: ImConversation | undefined, arrived: ImConversation) {
  if (!known) return arrived
  const isNewer = (arrived.last_msg_at_ms ?? 0) > (known.last_msg_at_ms ?? 0)
  const counts = isNewer || known.unread_for_buyer !== 0
  const taken = Object.entries(arrived).filter(([name, value]) => {
    if (value === undefined || value === null || value === '') return false
    if (name === 'unread_for_buyer') return counts
    return isNewer || !ofLastMessage.includes(name)
  })
  return { ...known, ...Object.fromEntries(taken) }
}

export const updateConversation = (conversation_id: string, fields: Partial<ImConversation>) =>
  saveConversationList([{ ...fields, conversation_id }])

/** Somebody wrote: the row says what, and counts it unless it was the user. */
export function updateConversationWithMessage(conversation_id: string, message: ImMessage) {
  const known = getConversationList().find(row => row.conversation_id === conversation_id)
  updateConversation(conversation_id, {
    last_msg: message.content || message.text,
    last_msg_at_ms: timeOf(message) || Date.now(),
    last_sender_role: message.sender_role,
    last_message_id: message.message_id || message.id,
    ...(message.sender_role !== 'user' && { unread_for_buyer: (known?.unread_for_buyer ?? 0) + 1 }),
  })
}

export const clearUnreadCount = (conversation_id: string) =>
  updateConversation(conversation_id, { unread_for_buyer: 0 })

export const getTotalUnreadCount = () =>
  getConversationList().reduce((sum, { unread_for_buyer = 0 }) => sum + unread_for_buyer, 0)

/** With all that was said in it. */
export function removeConversation(conversation_id: string) {
  clearMessages(conversation_id)
  storage.set(
    key(),
    getConversationList().filter(row => row.conversation_id !== conversation_id),
  )
}

/** How far the messages of all conversations have come, in the host's own words. */
export const getSyncCheckpoint = () => storage.get(`im_last_sync_checkpoint_${owner()}`) || null
export const saveSyncCheckpoint = (checkpoint: string) => storage.set(`im_last_sync_checkpoint_${owner()}`, checkpoint)
