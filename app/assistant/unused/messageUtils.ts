/*
 * Builds, tags, measures, filters and merges chat messages held in plain arrays. Both creators go
 * through createMessage, the filters through filterMessages, and the two lookups of a last message
 * through lastOf. Nothing is kept between calls, and the lists passed in stay as they are, since
 * results are new arrays or single messages.
 */
import { formatDateCompact } from '../../core/values/dates'

/** Work on messages that the app doesn't do itself: its own are in `../messages`. */
export interface PlainMessage {
  id: string
  role: 'your' | 'assistant'
  content: string
  /** In milliseconds. */
  timestamp: number
  isImage?: boolean
  imageUrl?: string
}
type More = Partial<PlainMessage> & Record<string, unknown>
type Messages = readonly PlainMessage[]

/**
 * The padding keeps the random part at nine characters: a random 0 is written "0", leaves nothing
 * after the slice and becomes "000000000".
 */
export const generateMessageId = (role: string, time = Date.now()) =>
  `${role}_${time}_${Math.random().toString(36).slice(2, 11).padEnd(9, '0')}`
/**
 * The extra fields are spread last, so an id, role or timestamp among them replaces the one made
 * here.
 */
export const createMessage = (role: PlainMessage['role'], content: string, more: More = {}): PlainMessage => ({
  id: generateMessageId(role),
  role,
  content,
  timestamp: Date.now(),
  ...more,
})
export const createUserMessage = (content: string, more?: More) => createMessage('your', content, more)
export const createAssistantMessage = (content: string, more?: More) => createMessage('assistant', content, more)

const greetings = ['嘿喵嘿，我是zor', '喵呜，我是zor', '欢迎', '你好']
export const isWelcomeMessage = (message?: Partial<PlainMessage>) =>
  greetings.some(greeting => message?.content?.includes(greeting))

/** "Y" for the user's messages, "W" for a greeting, "S" for whatever else the assistant says. */
export function generateMessageTag(message?: Partial<PlainMessage>, tag = '') {
  // A tag that is already known wins over what role and content say; an empty one counts as
  // unknown.
  if (tag) return tag
  if (message?.role === 'your') return 'Y'
  return message?.role === 'assistant' && isWelcomeMessage(message) ? 'W' : 'S'
}
/**
 * Tags belong to messages by place. Where the tag list is shorter, the tag is worked out from the
 * message.
 */
export const generateMessageTags = (list: Messages, tags: readonly string[] = []) =>
  list.map((message, place) => generateMessageTag(message, tags[place]))

const widthOf = (unit: string) => (/[\u4e00-\u9fa5]/.test(unit) ? 2 : 1)
/** A Chinese character is as wide as two others. */
export const calculateMessageLength = (text: string) =>
  (text || '').split('').reduce((width, unit) => width + widthOf(unit), 0)

/**
 * The suffix is paid for first, then whole characters are added while they fit. With "你好世界" and 6,
 * the width 8 is too much, 3 remain after "...", "你" leaves 1 and "好" no longer fits, which gives
 * "你...".
 */
export function truncateMessage(text: string, most: number, suffix = '...') {
  if (!text || calculateMessageLength(text) <= most) return text || ''
  let room = most - calculateMessageLength(suffix)
  let kept = ''
  for (const character of text) {
    room -= calculateMessageLength(character)
    if (room < 0) break
    kept += character
  }
  return kept + suffix
}

/**
 * The replacement goes over the text in a single pass, so the "&" of an inserted entity is not
 * escaped again.
 */
const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
  '\n': '<br/>',
}
/** As HTML that says the same. */
export const formatMessageContent = (text: string) => (text || '').replace(/[&<>"'\n]/g, sign => entities[sign]!)
export const cleanMessageContent = (text: string) => (text || '').replace(/\s+/g, ' ').trim()
export const isEmptyMessage = (text?: string) => typeof text !== 'string' || !text.trim()
export const isImageMessage = ({ isImage, imageUrl }: Partial<PlainMessage>) => Boolean(isImage && imageUrl)
export const extractKeywords = (text: string, keywords: readonly string[] = []) =>
  keywords.filter(keyword => text && text.toLowerCase().includes(keyword.toLowerCase()))

/** Without what only a screen needs; of a picture its file name stays. */
export function cloneMessage({ id, role, content, timestamp, isImage, imageUrl }: PlainMessage): PlainMessage {
  // Without isImage this is a falsy value, and spreading that adds no picture fields.
  const picture = isImage && { isImage, imageUrl: imageUrl?.split('/').at(-1) }
  return { id, role, content, timestamp, ...picture }
}
export const cloneMessageList = (list: Messages) => list.map(cloneMessage)

export const filterMessages = (list: Messages, wanted: (message: PlainMessage) => boolean) =>
  list.filter(message => wanted(message))
export const countMessages = (list: Messages, role?: string) =>
  filterMessages(list, message => !role || message.role === role).length
/** Both ends count. */
export const filterMessagesByTime = (list: Messages, start: number, end: number) =>
  filterMessages(list, ({ timestamp = 0 }) => timestamp >= start && timestamp <= end)
export const getTodayMessages = (list: Messages) =>
  filterMessages(list, ({ timestamp }) => formatDateCompact(timestamp) === formatDateCompact())

/**
 * Goes by place in the list, not by timestamp.
 */
const lastOf = (list: Messages, role: string) => list.findLast(message => message.role === role) ?? null
export const getLastUserMessage = (list: Messages) => lastOf(list, 'your')
export const getLastAssistantMessage = (list: Messages) => lastOf(list, 'assistant')

export function mergeMessageLists(lists: readonly Messages[], sort = true) {
  // flat makes a new array, so sorting in place leaves the given lists alone. Messages of equal
  // time keep the order of their lists, and duplicates stay.
  const all = lists.flat()
  return sort ? all.sort((one, other) => (one.timestamp || 0) - (other.timestamp || 0)) : all
}
