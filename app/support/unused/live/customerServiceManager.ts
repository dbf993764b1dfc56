import * as conversationList from '../conversationList'
import { getConversationList, getSyncCheckpoint } from '../../store/conversations'
import { getMessages } from '../../store/messages'
import * as connection from './connection'
import { mergeMessages } from './messageHandler'
import { onMQTTMessage } from './notices'
import * as sending from './sending'
import { serviceEvents } from '../events/serviceEvents'
import * as shops from './shops'
import { state } from './state'

const { networkUtils, followNetwork, ...connecting } = connection

const manager = {
  ...conversationList,
  ...connecting,
  ...sending,
  ...shops,
  onMQTTMessage,

  /** Answers how to stop listening. */
  on: serviceEvents.on.bind(serviceEvents),
  off: serviceEvents.off.bind(serviceEvents),

  getConnectionStatus: () => state.connectionStatus,
  getMessageHistory: () => mergeMessages([], state.messageHistory),
  getConversationInfo() {
    const { conversationId, publishTopic, selectedOrder, connectionStatus } = state
    return { conversationId, publishTopic, selectedOrder, connectionStatus }
  },
  getStats() {
    const rows = getConversationList()
    return {
      connectionStatus: state.connectionStatus,
      messageCount: state.messageHistory.length,
      conversationId: state.conversationId,
      networkStats: networkUtils.getCurrentNetworkInfo(),
      eventStats: serviceEvents.getEventStats(),
      storageStats: {
        conversationCount: rows.length,
        totalMessages: rows.reduce((sum, { conversation_id }) => sum + getMessages(conversation_id).length, 0),
        syncCheckpoint: getSyncCheckpoint(),
      },
    }
  },

  /** For good. */
  destroy() {
    connection.disconnect()
    serviceEvents.clear()
    networkUtils.destroy()
  },
}

let follows = false

/**
 * All that can be asked of the customer service. The pages do with the conversations that are kept here; the rest is for
 * the day on which live messages are switched on. It follows the network from the first time on.
 */
export function getCustomerServiceManager() {
  if (!follows) followNetwork()
  follows = true
  return manager
}
