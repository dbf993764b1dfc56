import { shallowReactive } from 'vue'
import type { ChatEntry, Content } from '../../api/assistant'

/**
 * One message of a conversation. It is changed in place, and its row alone is drawn anew. Modes that show more than words
 * add their fields from their own files: `declare module '../messages' { interface DoctorCatMessage { … } }`.
 */
export interface DoctorCatMessage {
  readonly id: number
  role: 'your' | 'assistant'
  /** All that was said so far. */
  content: string
  /** What of it can be read already, while an answer is being written. */
  displayContent?: string
  /** In milliseconds. Missing while an answer is being written. */
  timestamp?: number
  /** In its place three dots: the answer comes in one piece. */
  isTyping?: boolean
  isStreaming?: boolean
  /** What zor's picture does beside an answer that is being written, or was a moment ago. */
  avatar?: 'thinking' | 'complete'
  /** Read until the answer's first word. */
  thinkText?: string
  isAborted?: boolean
  /** The host took the answer back and says why. */
  isComplianceClear?: boolean
  sendFailed?: boolean
  /** Under which a question is sent, also when it is sent again: the host keeps and counts it once. */
  entryId?: string
  /** The greeting, which isn't kept on the host. */
  isPersistent?: boolean
  /** The host's number of a question and its answer. */
  recordId?: string
  /** A path on this phone, then an address on the host. */
  imageUrl?: string
  /** The picture as this phone has it, to go on showing it once it has an address. */
  localImage?: string
  isUploading?: boolean
}

let last = 0

/** Messages of conversations, as `MESSAGE_TYPES` of the host knows them: "your" are the user's own. */
export const createMessage = (message: Omit<DoctorCatMessage, 'id'>): DoctorCatMessage =>
  shallowReactive({ id: ++last, ...message })

export const createUserMessage = (content: string, image?: string) =>
  createMessage({
    role: 'your',
    content,
    timestamp: Date.now(),
    ...(image && { imageUrl: image, localImage: image, isUploading: true }),
  })

export const createAssistantMessage = (content: string) =>
  createMessage({ role: 'assistant', content, timestamp: Date.now() })

/** Stands where an answer will be that comes in one piece. */
export const createTypingPlaceholder = () => createMessage({ role: 'assistant', content: '', isTyping: true })

/** Words and picture of what the host keeps. */
export function readContent(content: Content): Pick<DoctorCatMessage, 'content' | 'imageUrl'> {
  if (typeof content === 'string') return { content }
  const image = content.find(part => part.type === 'image_url')
  const text = content.find(part => part.type === 'text')
  return { content: text?.text ?? '', ...(image && { imageUrl: image.image_url }) }
}

/** The host's history, which begins with the newest, as messages that end with it. */
export const readHistory = (entries: ChatEntry[]) =>
  [...entries].reverse().map(({ role, content, record_time, record_id, is_aborted }) =>
    createMessage({
      role: role === 'assistant' ? 'assistant' : 'your',
      ...readContent(content),
      ...(record_time && { timestamp: record_time * 1000 }),
      ...(record_id !== undefined && record_id !== '' && { recordId: String(record_id) }),
      ...(is_aborted && { isAborted: true }),
    }),
  )

export const writeContent = (text: string, image?: string): Content =>
  image
    ? [
        { type: 'image_url', image_url: image },
        { type: 'text', text },
      ]
    : text
