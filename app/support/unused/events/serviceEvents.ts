/*
 * Declares the customer service's events with their payload types, and creates the one bus that
 * carries them. The map ties each name to its payload, so emit and on are checked against it at
 * compile time; at run time the bus checks no payload. A new event needs its entry here before it
 * can be told or heard.
 */
import type { ImConversation } from '../../store/conversations'
import type { ImMessage } from '../../store/messages'
import { EventBus } from './eventBus'

interface Failure {
  error: string
  code: number
}
interface Agent {
  conversation_id: string
  assignment_id: string
  agent_name: string
}

/** What the customer service tells, by name. */
export interface CustomerServiceEvents {
  connection_initializing: { orderInfo: object; shopId: string }
  connection_failed: Failure
  connection_lost: {}
  reconnection_attempt: { attempt: number; maxAttempts: number; status?: 'initializing' }
  conversation_list_loading: undefined
  conversation_list_loaded: { conversations: readonly ImConversation[] }
  /** Rows whose shop can't be named, by why. */
  conversation_list_unknown_shop_diagnostic: {
    no_shop_id: { conversation_id: string }[]
    shop_detail_empty: { conversation_id: string; shop_id: string }[]
  }
  /**
   * Check source first: the message counts and messages come with new_msg_sync alone.
   */
  conversation_list_updated:
    | { source: 'repair_shop_info' }
    | { source: 'new_msg_sync'; convidMsgcount: Record<string, number>; convidMsgs: Record<string, object[]> }
  conversation_requesting: undefined
  conversation_created: { conversation_id: string; shop_id: string; productInfo: object | null }
  conversation_agent_assigned: {
    conversation_id: string
    conv_id: string
    old_conversation_id: string | null
    old_conv_id: string | null
    agent_name: string
  }
  /**
   * Empty when disconnect() ends it, so look for need_review before reading the agent's fields.
   */
  conversation_ended: {} | (Agent & { need_review: boolean })
  review_requested: Agent
  message_send_failed: ImMessage | { messageData: object; error: string }
  message_send_retry: { conversation_id: string; message: ImMessage }
  /** A message, or only word that there is one. */
  message_received: (ImMessage & { type?: 'message' }) | NewMessageNotice
  message_status_updated: ImMessage
  error_occurred: Failure
}

interface NewMessageNotice {
  /**
   * Sets the notice apart from a full message, whose type is 'message' or absent.
   */
  type: 'notification'
  conv_id: string
  conversation_id: string
  shop_id?: string
  message: string
}

/** The customer service's own: the rest of the app doesn't hear it. */
export const serviceEvents = new EventBus<CustomerServiceEvents>()
