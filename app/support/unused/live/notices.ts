/*
 * Hears the notices of a conversation's topic and acts on each by its source_type. onMQTTMessage
 * parses a notice, drops heartbeats and repetitions, and calls the handler from the table.
 * Handlers change the shared state and the stores, then tell the rest of the app through
 * serviceEvents. A new message isn't in the notice itself; it only sets off a sync. When heardAt
 * last took note of a notice decides whether the next one counts.
 */
import { getConversationList, removeConversation, updateConversation } from '../../store/conversations'
import { getMessages, saveMessages, updateReadStatus, type ImMessage } from '../../store/messages'
import { CustomerServiceErrors } from './connection'
import { createSystemMessage } from './messageHandler'
import { serviceEvents } from '../events/serviceEvents'
import { noteShop } from './shops'
import { state } from './state'
import { keepMessage, remember, syncNewMessages } from './sync'

/** What a conversation's topic tells beside the messages themselves. */
export interface Notice {
  type?: string
  source_type?: string
  conv_id?: string
  conversation_id?: string
  shop_id?: string | number
  sync_ckpt?: string
  message_id?: string | number
  message_ids?: readonly (string | number)[]
  /** "1": whoever asked is to say how it was. */
  need_review?: string
  assignment_id?: string
  agent_name?: string
}

/**
 * Gives '' when neither field is there, and the handlers take that for "not known".
 */
const conversationOf = ({ conv_id, conversation_id }: Notice) => textOf(conv_id || conversation_id)

const handlers: Record<string, (notice: Notice) => void> = {
  new_msg: handleChatMessage,
  msg_read: handleReadAck,
  complete: handleConversationClose,
  assign: handleAgentAssign,
}

/** How long the same is taken for a repetition, in milliseconds. */
const repeated: Record<string, number> = { new_msg: 30_000, assign: 5000, complete: 5000 }
/**
 * The longest window, 30 seconds here; after that no entry of heardAt can matter any more.
 */
const LONGEST = Math.max(...Object.values(repeated))
const heardAt = new Map<string, number>()

function isRepeated(notice: Notice) {
  const { source_type = '', sync_ckpt = '' } = notice
  // Messages are told apart by checkpoint too, so two new ones in the same conversation both
  // count. For the other kinds the conversation alone decides.
  const key = `${source_type}_${conversationOf(notice)}${source_type === 'new_msg' ? `_${sync_ckpt}` : ''}`
  const now = Date.now()
  // What was never heard is infinitely long ago. A kind without a window, such as msg_read, gets 0
  // and is never a repetition.
  if (now - (heardAt.get(key) ?? -Infinity) < (repeated[source_type] ?? 0)) return true
  for (const [each, at] of heardAt) if (now - at > LONGEST) heardAt.delete(each)
  // A repetition returns before this line, so it doesn't prolong the window: of three equal assign
  // notices at 0, 3 and 6 seconds, the second is dropped and the third counts.
  if (source_type in repeated) heardAt.set(key, now)
  return false
}

/** Takes a notice as the socket gives it: as JSON, or read already. */
export function onMQTTMessage(_topic: string, told: unknown) {
  try {
    const notice = (typeof told === 'string' ? JSON.parse(told) : told) as Notice | null
    // isRepeated stands last because it takes note of what it is asked about.
    if (typeof notice !== 'object' || !notice || notice.type === 'heartbeat' || isRepeated(notice)) return
    const { source_type = '' } = notice
    // hasOwn keeps inherited names such as "toString" from being taken for handlers.
    if (Object.hasOwn(handlers, source_type)) handlers[source_type]!(notice)
    else console.warn('[support] 未知的通知:', source_type)
  } catch (error) {
    // Both unreadable JSON and an error thrown by a handler end here, as an event instead of an
    // exception for the caller.
    const { message } = error as Error
    serviceEvents.emit('error_occurred', { error: message, code: CustomerServiceErrors.UNKNOWN_ERROR })
  }
}

/** There is something to read, which has to be asked for. */
function handleChatMessage(notice: Notice) {
  const conversation_id = conversationOf(notice)
  serviceEvents.emit('message_received', {
    type: 'notification',
    conv_id: conversation_id,
    conversation_id,
    shop_id: textOf(notice.shop_id),
    message: '收到新消息，正在同步...',
  })
  // Not awaited, so the catch around the handlers wouldn't see a failure; it has to be caught
  // here.
  syncNewMessages(conversation_id).catch(error => console.warn('[support]', error))
}

function handleReadAck(notice: Notice) {
  const conversation = conversationOf(notice) || state.conversationId
  // The ids may come singly or as a list. Empty ones must go, or each message without a server id
  // would match ''.
  const ids = [notice.message_id, ...(notice.message_ids ?? [])].map(textOf).filter(Boolean)
  state.messageHistory = state.messageHistory.map(message => {
    if (!ids.includes(textOf(message.server_message_id))) return message
    const read: ImMessage = { ...message, status: 'read' }
    serviceEvents.emit('message_status_updated', read)
    return read
  })
  if (conversation && ids.length) updateReadStatus(conversation, ids)
}

function handleConversationClose(notice: Notice) {
  const conversation_id = conversationOf(notice)
  const { assignment_id = '' } = notice
  const agent_name = notice.agent_name || '客服'
  const need_review = notice.need_review === '1'
  const text = need_review ? `${agent_name}已结束本次咨询，请为本次服务进行评价` : '客服已结束本次咨询，感谢您的使用'
  announce(text, { conversation_id, id: `system_complete_${conversation_id}_${assignment_id}` })
  const ended = { conversation_id, assignment_id, agent_name }
  serviceEvents.emit('conversation_ended', { ...ended, need_review })
  if (need_review) serviceEvents.emit('review_requested', ended)
}

/** Somebody answers for the shop from now on, perhaps in another conversation: what was said so far moves there. */
function handleAgentAssign(notice: Notice) {
  const conversation_id = conversationOf(notice)
  const shop_id = textOf(notice.shop_id)
  const agent_name = notice.agent_name || '客服'
  // Has to be read before state.conversationId changes below: the search and the event both need
  // the old one.
  const before = state.conversationId
  if (conversation_id && shop_id) {
    // The list is complete before the first move, so rows removed on the way don't disturb the
    // loop.
    for (const id of conversationsWith(shop_id, before)) if (id !== conversation_id) move(id, conversation_id)
    noteShop(shop_id, conversation_id)
  }
  if (conversation_id) state.conversationId = conversation_id
  const id = `system_assign_${conversation_id}_${agent_name}`
  announce(`客服 ${agent_name} 已接入，将为您提供服务`, { conversation_id, shop_id, id })
  serviceEvents.emit('conversation_agent_assigned', {
    conversation_id,
    conv_id: conversation_id,
    old_conversation_id: before,
    old_conv_id: before,
    agent_name,
  })
}

const textOf = (id?: string | number) => String(id ?? '').trim()

/** A line of the app's own between the messages. */
function announce(text: string, about: { id: string; conversation_id: string; shop_id?: string }) {
  // The id in about replaces the random one, so the same event gives its line the same id again.
  const message = { ...createSystemMessage(text), ...about, message_id: about.id, msg_time_ms: Date.now() }
  remember(message)
  if (about.conversation_id) keepMessage(about.conversation_id, message)
  serviceEvents.emit('message_received', message)
}

/** Conversations with this very shop. A row that doesn't say whose it is may be known by its messages. */
function conversationsWith(shop: string, open: string | null) {
  const rows = new Map(getConversationList().map(row => [row.conversation_id, row]))
  // Until somebody answers, a conversation has only a number.
  const mayBeKnownByMessages = (id: string) => id === open || /^\d+$/.test(id)
  // The open conversation is looked at even when it has no row yet; the Set keeps it from
  // appearing twice.
  return [...new Set([...(open ? [open] : []), ...rows.keys()])].filter(id => {
    const known = textOf(rows.get(id)?.shop_id)
    // A row that names its shop settles the matter; messages are read only when it doesn't.
    if (known) return known === shop
    return mayBeKnownByMessages(id) && getMessages(id).some(({ shop_id }) => textOf(shop_id) === shop)
  })
}

function move(from: string, to: string) {
  const messages = getMessages(from)
  if (!messages.length) return
  // Saved under the new id before the old conversation is removed, so the messages are in the
  // store throughout.
  saveMessages(
    to,
    messages.map(message => ({ ...message, conversation_id: to })),
  )
  const row = getConversationList().find(({ conversation_id }) => conversation_id === from)
  if (row) updateConversation(to, row)
  removeConversation(from)
}
