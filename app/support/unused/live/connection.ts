import { apiPost } from '../../../core/requests/client'
import { write } from '../../../core/writing/keeper'
import { getUserId } from '../../../core/session/currentUser'
import { NetworkUtils } from '../network/networkUtils'
import { createReconnectStrategy } from '../network/reconnectStrategy'
import { serviceEvents } from '../events/serviceEvents'
import { clearShopConvCache } from './shops'
import { leaveConversation, state } from './state'

/**
 * Live messages are switched off: nothing here ever connects. Whoever tries hears why, and the status says so.
 */
export const CustomerServiceErrors = {
  NETWORK_ERROR: 1001,
  CONNECTION_TIMEOUT: 1002,
  AUTH_FAILED: 2001,
  SHOP_NOT_FOUND: 3001,
  CONVERSATION_NOT_FOUND: 3002,
  UNKNOWN_ERROR: 9999,
}

const words: [RegExp, keyof typeof CustomerServiceErrors][] = [
  [/网络|Network/, 'NETWORK_ERROR'],
  [/超时|timeout/, 'CONNECTION_TIMEOUT'],
  [/认证|Auth/, 'AUTH_FAILED'],
  [/店铺|shop/, 'SHOP_NOT_FOUND'],
  [/会话|conversation/, 'CONVERSATION_NOT_FOUND'],
]
const codeOf = (message: string) =>
  CustomerServiceErrors[words.find(([pattern]) => pattern.test(message))?.[1] ?? 'UNKNOWN_ERROR']

/** Says before a failure what it was that failed. */
const inStep = (step: string) => (error: Error) => {
  throw new Error(`${step}: ${error.message}`, { cause: error })
}

export const networkUtils = new NetworkUtils()
const MOST_ATTEMPTS = 5
const strategy = createReconnectStrategy({ maxAttempts: MOST_ATTEMPTS })

export function followNetwork() {
  networkUtils.onNetworkChange(({ isConnected, wasConnected }) => {
    if (isConnected && !wasConnected && ['failed', 'disconnected'].includes(state.connectionStatus)) reconnect()
    if (!isConnected && wasConnected) {
      state.connectionStatus = 'failed'
      serviceEvents.emit('connection_lost', {})
    }
  })
}

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Tries as often as the strategy allows, while there is a network. */
async function reconnect() {
  while (strategy.canReconnect()) {
    if (!networkUtils.isConnected) return
    const attempt = strategy.startAttempt()
    state.connectionStatus = 'reconnecting'
    serviceEvents.emit('reconnection_attempt', { attempt, maxAttempts: MOST_ATTEMPTS })
    // Nobody has told where to connect to, so each attempt only waits for the next.
    if (strategy.canReconnect()) await pause(2 * strategy.getNextDelay())
  }
  const given = state.connectionStatus === 'reconnecting'
  state.connectionStatus = 'failed'
  if (given)
    serviceEvents.emit('connection_failed', {
      error: '重连失败，已达到最大尝试次数',
      code: CustomerServiceErrors.CONNECTION_TIMEOUT,
    })
}

/** Opens a conversation about an order. It always fails, and says why. */
export async function initializeCustomerService(orderInfo: object, shopId: string): Promise<never> {
  state.connectionStatus = 'connecting'
  serviceEvents.emit('connection_initializing', { orderInfo, shopId })
  try {
    getUserId()
    await apiPost('/market_process/im_sys/user/get_basic_mqtt_msg', { device_id: '' }).catch(
      inStep('获取MQTT基本信息失败'),
    )
    throw new Error('MQTT_DISABLED')
  } catch (error) {
    const { message } = error as Error
    state.connectionStatus = 'failed'
    serviceEvents.emit('connection_failed', { error: message, code: codeOf(message) })
    throw error
  }
}

/** Connects to nothing, and leaves the status so. */
export async function initializeMqttConnection() {
  state.connectionStatus = 'disconnected'
}

/** False without a network. */
export async function manualReconnect() {
  if (!networkUtils.isConnected) return false
  strategy.reset()
  serviceEvents.emit('reconnection_attempt', { attempt: 1, maxAttempts: MOST_ATTEMPTS, status: 'initializing' })
  await initializeMqttConnection()
  state.selectedOrder ??= {}
  return true
}

export function disconnect() {
  state.connectionStatus = 'disconnected'
  leaveConversation()
  clearShopConvCache()
  strategy.reset()
  serviceEvents.emit('conversation_ended', {})
}

/** Begins to talk to a shop, perhaps about something that it sells. */
export async function createConversation(shop_id: string, productInfo: object | null = null) {
  serviceEvents.emit('conversation_requesting', undefined)
  try {
    await initializeMqttConnection()
    const { conversation_id, topic_publish, topic_secret } = await write('/market_process/im_sys/buyer/conversation', {
      buyer_id: getUserId(),
      shop_id,
    }).catch(inStep('获取会话信息失败'))
    state.conversationId = conversation_id
    state.publishTopic = topic_publish
    state.topicSecret = topic_secret
    state.selectedOrder = productInfo ?? { shop_id }
    serviceEvents.emit('conversation_created', { conversation_id, shop_id, productInfo })
    return { conversation_id, shop_id, topic_publish, topic_secret }
  } catch (error) {
    const { message } = error as Error
    serviceEvents.emit('connection_failed', { error: message, code: codeOf(message) })
    throw error
  }
}
