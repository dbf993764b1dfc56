/*
 * Answers attempts to send while live messages are switched off, and looks after what is waiting.
 * sendMessage, sendMessageDirect and getChatHistory always end in an error, which says why.
 * retryMessage goes through sendMessage and therefore fails as well, with events before and after.
 * retryOfflineMessages sends nothing itself but emits an event for each waiting message, and
 * submitUserReview is the one that writes to the server.
 */
import { write } from '../../../core/writing/keeper'
import { getUserId } from '../../../core/session/currentUser'
import { getConversationList } from '../../store/conversations'
import { getOfflineMessages, offlineId, removeOfflineMessage, updateOfflineMessageRetryCount } from '../offlineMessages'
import { getMessages, type ImMessage } from '../../store/messages'
import { serviceEvents } from '../events/serviceEvents'
import type { MqttPayload } from './messageHandler'
import { validateInput } from '../checks/validation'

const NOT_LIVE = '当前版本暂不支持客服/IM实时消息'
const MOST_WRITTEN = 500
const MOST_RETRIES = 5

/** Says what is wrong with a text, or that nothing can be sent here. */
export async function sendMessage(text: string): Promise<never> {
  const { valid, errors } = validateInput(text, ['required', 'string', { type: 'length', min: 1, max: MOST_WRITTEN }])
  throw new Error(valid ? NOT_LIVE : `消息内容验证失败: ${errors.join(', ')}`)
}

/** The same for what is written already as it travels. */
export async function sendMessageDirect(messageData: MqttPayload): Promise<never> {
  const error = '连接未建立，无法发送消息'
  // Emitted before the throw, so listeners get the payload along with the reason.
  serviceEvents.emit('message_send_failed', { messageData, error })
  throw new Error(error)
}

/** Sends once more what couldn't be sent. */
export async function retryMessage(message?: ImMessage) {
  if (message?.status !== 'failed') throw new Error('无效的重试消息')
  // Listeners see 'sending' first; the failure below hands them the untouched message, whose
  // status is still 'failed'.
  serviceEvents.emit('message_status_updated', { ...message, status: 'sending' })
  try {
    await sendMessage(message.text ?? '')
  } catch (error) {
    serviceEvents.emit('message_send_failed', message)
    throw error
  }
}

/** What was said lies on this device, as far as it was ever heard here. */
export async function getChatHistory(conversationId: string, shopId?: string): Promise<never> {
  getUserId()
  const shop = shopId || getConversationList().find(row => row.conversation_id === conversationId)?.shop_id
  throw new Error(shop ? '此接口已过时，请使用 get_im_history_sync 接口' : '无法确定店铺ID，无法获取聊天历史')
}

interface Review {
  conversation_id: string
  assignment_id: string
  /** How many of five stars. */
  review?: number | string
  review_content?: string
}

/**
 * Both ids are checked before anything is written. An absent or empty review becomes '5' and blank
 * words become 好评, while a review of 0 stays '0'.
 */
export async function submitUserReview({ conversation_id, assignment_id, review, review_content }: Review) {
  getUserId()
  if (!conversation_id) throw new Error('对话ID不能为空')
  if (!assignment_id) throw new Error('分配ID不能为空')
  await write('/market_process/im_sys/user_review_assign', {
    conversation_id,
    assignment_id,
    review: String(review ?? '') || '5',
    review_content: review_content?.trim() || '好评',
  })
  return { success: true, message: '评价提交成功' }
}

/** Looks through what waits to be sent, and asks whoever listens to send it again. */
export function retryOfflineMessages(conversationId?: string) {
  // success counts what was announced again or found to have arrived, not what was delivered.
  const counts = { success: 0, failed: 0, total: 0 }
  const conversations = conversationId ? [conversationId] : getConversationList().map(row => row.conversation_id)
  for (const conversation_id of conversations) {
    // Client ids of the stored messages that carry a message or server id; a waiting message among
    // them needn't go out again.
    const arrived = new Set(
      getMessages(conversation_id)
        .filter(({ message_id, server_message_id }) => message_id || server_message_id)
        .map(({ client_message_id }) => String(client_message_id)),
    )
    for (const { status: _, ...message } of getOfflineMessages(conversation_id)) {
      const id = offlineId(message)
      counts.total++
      // After five retries a message is only counted as failed; it stays in the offline store.
      if (message.retry_count >= MOST_RETRIES) {
        counts.failed++
        continue
      }
      counts.success++
      if (arrived.has(id)) removeOfflineMessage(conversation_id, id)
      else {
        // Counted before it is announced, so each announcement uses up one of the five.
        updateOfflineMessageRetryCount(conversation_id, id)
        serviceEvents.emit('message_send_retry', { conversation_id, message })
      }
    }
  }
  return counts
}
