/*
 * Builds the message objects that the store and the screen use, and checks, sorts and merges them.
 * What a person writes goes two ways: createUserMessage makes the copy for the screen,
 * createMQTTPayload the escaped one that travels. What comes in goes through createReceivedMessage
 * or createHistoryMessage, which unescape the text again and fill in what is absent. The module
 * keeps no state between calls; only the clock and the made-up ids make two equal calls differ.
 */
import { formatMessageTime as formatTime } from '../../../core/unused/dates'
import { timeOf, type ImMessage } from '../../store/messages'
import { escapeHtml, unescapeHtml } from '../checks/escaping'

export { escapeHtml as sanitizeMessageText, unescapeHtml as unescapeMessageText } from '../checks/escaping'
export { generateClientMessageId } from '../checks/ids'

/** What one writes to a shop. */
export interface Outgoing {
  text: string
  messageType?: string
  extra?: object
  clientMessageId: number
  senderId: string
  /** Nobody who stays anonymous has one. */
  senderName?: string
}

/** A message as a host or the socket tells it, in any of the forms that they have. */
export interface RawMessage extends Omit<ImMessage, 'status'> {
  full_pic_url_list?: readonly string[]
}

const names: Record<string, string> = { user: '用户', shop: '客服', system: '系统' }
/**
 * A given name counts only for a role in the table other than system: ('shop', ' Li ') gives "Li",
 * ('shop', ' ') falls back to 客服, and ('guest', 'Li') gives 未知.
 */
export const getSenderDisplayName = (role: string, name?: string) =>
  (role !== 'system' && role in names && name?.trim()) || (names[role] ?? '未知')

/** What stands on the screen while it is on its way: as it was typed. */
export function createUserMessage({ text, messageType = 'text', extra = {}, ...from }: Outgoing) {
  const { clientMessageId, senderId, senderName = '' } = from
  if (!text) throw new Error('消息内容不能为空')
  // An id of 0 is refused as well, since it is falsy.
  if (!clientMessageId) throw new Error('客户端消息ID不能为空')
  if (!senderId) throw new Error('发送者ID不能为空')
  return {
    message_id: clientMessageId,
    client_message_id: clientMessageId,
    sender: getSenderDisplayName('user', senderName),
    text: text.trim(),
    timestamp: Date.now(),
    msg_type: messageType,
    sender_role: 'user',
    sender_name: senderName,
    status: 'sending',
    isHistory: false,
    isUserMessage: true,
    extra,
  } satisfies ImMessage
}

/** The same as it travels, where others read it escaped. */
export function createMQTTPayload({ text, messageType = 'text', extra = {}, ...from }: Outgoing) {
  const { clientMessageId, senderId, senderName = '' } = from
  if (!text || !clientMessageId || !senderId) throw new Error('创建MQTT载荷缺少必要参数')
  return {
    data_type: 1,
    client_message_id: clientMessageId,
    sender_id: senderId,
    sender_role: 'user',
    msg_type: messageType,
    content: escapeHtml(text),
    msg_time_ms: Date.now(),
    extra,
    ...(senderName.trim() && { sender_name: senderName.trim() }),
  }
}
/**
 * Derived from the function, so a field added there changes the type for whoever sends the
 * payload.
 */
export type MqttPayload = ReturnType<typeof createMQTTPayload>

/**
 * typeof null is 'object' too, hence the second test. Arrays pass.
 */
const isRecord = (value: unknown) => typeof value === 'object' && value !== null
/**
 * The random fraction keeps ids made within the same millisecond apart, so such an id is seldom a
 * whole number.
 */
const madeUpId = () => Date.now() + Math.random()
const roles: Record<string, string> = { buyer: 'user', seller: 'shop' }

export function createReceivedMessage(raw: RawMessage) {
  if (!isRecord(raw)) throw new Error('无效的MQTT消息格式')
  const { sender_name = '', conversation_id, shop_id, extra = {} } = raw
  // An empty content gives way to text.
  const text = unescapeHtml(raw.content || raw.text)
  const serverId = raw.message_id || raw.id
  // 'buyer' becomes 'user' and 'seller' becomes 'shop'; another role stays as it is, and an absent
  // or empty one counts as 'shop'.
  const role = roles[raw.sender_role ?? ''] ?? (raw.sender_role || 'shop')
  // The first list that is there wins, even when it is empty; only null or undefined leads on to
  // the next.
  const pictures = raw.pic_url_list ?? raw.full_pic_url_list ?? raw.images ?? []
  // Pictures outweigh the msg_type that came along: one picture with "hi" makes 'image_text', one
  // with blanks makes 'image'.
  const withPictures = text.trim() ? 'image_text' : 'image'
  return {
    id: serverId || madeUpId(),
    server_message_id: serverId,
    sender: getSenderDisplayName(role, sender_name),
    content: text,
    text,
    timestamp: timeOf(raw) || Date.now(),
    msg_type: pictures.length ? withPictures : raw.msg_type || 'text',
    sender_role: role,
    sender_name,
    status: 'received',
    isHistory: false,
    isUserMessage: role === 'user',
    conversation_id,
    shop_id,
    extra,
    pic_url_list: pictures,
    images: pictures,
  } satisfies ImMessage
}

/**
 * Nothing is made up for the id here: where message_id is absent, id stays undefined. Only the
 * time falls back to now.
 */
export function createHistoryMessage(raw: RawMessage) {
  if (!isRecord(raw)) throw new Error('无效的历史消息数据')
  const { message_id, sender_role = 'shop', sender_name = '', conversation_id, extra = {} } = raw
  return {
    id: message_id,
    server_message_id: message_id,
    sender: getSenderDisplayName(sender_role, sender_name),
    text: unescapeHtml(raw.content),
    timestamp: timeOf(raw) || Date.now(),
    msg_type: raw.msg_type || 'text',
    sender_role,
    sender_name,
    status: 'received',
    isHistory: true,
    isUserMessage: sender_role === 'user',
    conversation_id,
    extra,
  } satisfies ImMessage
}

/** In the order of their ids; what has none comes first. */
export function processHistoryMessages(list: readonly RawMessage[]) {
  if (!Array.isArray(list)) {
    console.warn('[support] 历史消息不是列表')
    return []
  }
  // "12" and 12 both give 12; an absent id parses to NaN and so becomes 0.
  const place = ({ message_id }: RawMessage) => parseInt(String(message_id), 10) || 0
  // The filter has to come first: place and createHistoryMessage would throw on a null entry. It
  // also makes a new array, so sorting leaves the caller's list as it was.
  return (list as RawMessage[])
    .filter(isRecord)
    .sort((one, other) => place(one) - place(other))
    .map(createHistoryMessage)
}

export const createSystemMessage = (text = '', extra: object = {}) =>
  ({
    id: madeUpId(),
    sender: names.system,
    content: text,
    text,
    timestamp: Date.now(),
    msg_type: 'system',
    sender_role: 'system',
    status: 'received',
    isHistory: false,
    isSystemMessage: true,
    extra,
  }) satisfies ImMessage

/**
 * Only pictures without words: 'image_text' is neither an image nor a text message by these two
 * tests.
 */
export const isImageMessage = (message?: ImMessage) => message?.msg_type === 'image'
export const isTextMessage = (message?: ImMessage) => message?.msg_type === 'text'
/**
 * One of the three marks is enough. Unlike the two tests above, this one needs a message, because
 * it takes the argument apart at once.
 */
export const isSystemMessage = ({ msg_type, sender_role, isSystemMessage }: ImMessage) =>
  msg_type === 'system' || sender_role === 'system' || isSystemMessage === true
export const isUserMessage = ({ sender_role, isUserMessage }: ImMessage) =>
  sender_role === 'user' || isUserMessage === true
export const needsRetry = (message: ImMessage) => message.status === 'failed' && isUserMessage(message)
/**
 * Only null and undefined lead on to the next id. A message from createUserMessage has neither of
 * the first two, so its client_message_id answers.
 */
export const getMessageId = ({ server_message_id, id, client_message_id, message_id }: ImMessage) =>
  server_message_id ?? id ?? client_message_id ?? message_id ?? ''

/** What is wrong with a text that somebody wants to send, if anything. */
export function validateMessageContent(
  value: unknown,
  { maxLength = 500, minLength = 1, allowEmpty = false, forbiddenWords = [] as readonly string[] } = {},
) {
  const problem = () => {
    if (typeof value !== 'string') return '消息内容必须是字符串'
    // Lengths are counted without the blanks around the text: "  ab  " counts as 2.
    const text = value.trim()
    if (!text && !allowEmpty) return '消息内容不能为空'
    // This holds with allowEmpty too, so an empty text passes only when minLength is 0 as well.
    if (text.length < minLength) return `消息内容至少需要${minLength}个字符`
    if (text.length > maxLength) return `消息内容不能超过${maxLength}个字符`
    // Finds the word inside longer ones too, whatever the case: "bad" is found in "Badge".
    const isForbidden = (word: string) => text.toLowerCase().includes(word.toLowerCase())
    return forbiddenWords.some(isForbidden) ? '消息包含禁用词汇' : undefined
  }
  const error = problem()
  return error ? { valid: false, error } : { valid: true }
}

/** "relative" tells how long ago it was. */
export const formatMessageTime = (ms: number, format: 'time' | 'date' | 'datetime' | 'relative' = 'time') =>
  formatTime(ms, format, '昨天')

/** Two lists as one, the newest last. Where both have a message, the first one's stands. */
export function mergeMessages(
  first: readonly ImMessage[],
  second: readonly ImMessage[],
  { maxMessages = 200, sortByTime = true, removeDuplicates = true } = {},
) {
  const ids = new Set<string>()
  const isNew = (message: ImMessage) => {
    const id = String(getMessageId(message))
    // A message without any id can't be compared and is kept. For a new id, add returns the set,
    // which is truthy; a known id gives false and the message is dropped.
    return !id || (!ids.has(id) && ids.add(id))
  }
  // Filtering in this order is what lets the copy from the first list stand.
  const all = [...first, ...second].filter(message => !removeDuplicates || isNew(message))
  // A message without a time counts as 0 and goes to the front. Equal times keep their order,
  // because sort is stable.
  if (sortByTime) all.sort((one, other) => (one.timestamp ?? 0) - (other.timestamp ?? 0))
  // The end of the list survives: of 250 messages with a limit of 200, the first 50 go. A limit of
  // 0 or less means none.
  return maxMessages > 0 ? all.slice(-maxMessages) : all
}
