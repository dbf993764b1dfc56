import type { ImMessage } from '../../store/messages'

export type ConnectionStatus = 'disconnected' | 'connecting' | 'connected' | 'reconnecting' | 'failed'

const nothing = () => ({
  conversationId: null as string | null,
  publishTopic: '',
  /** Only ever in memory. */
  topicSecret: '',
  selectedOrder: null as object | null,
})

/** The conversation that is open, and what was said since the app began. */
export const state = {
  connectionStatus: 'disconnected' as ConnectionStatus,
  messageHistory: [] as ImMessage[],
  ...nothing(),
}

export const leaveConversation = () => void Object.assign(state, nothing())
