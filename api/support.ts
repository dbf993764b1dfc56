import { z } from 'zod'
import { endpoint } from './endpoint'

const Id = z.string().min(1).max(100)
const role = z.literal('buyer')
const withShop = { buyer_id: z.string().max(100), shop_id: Id }

/** Where and as whom live messages would be heard. */
export interface MqttBasicInfo {
  broker: string
  port: number
  client_id: string
  username: string
  password: string
  topics: string
  /** Milliseconds since 1970. */
  expire_tms: number
}

/** Conversations with the shops of the mall. Live messages are switched off: all but the first address refuse. */
export const support = {
  /** Which shop each of them is with. Answers the asker's own only. */
  '/market_process/im_sys/get_convs_common_msg': endpoint({ role, conv_ids: z.array(Id).max(100) }).replies<{
    result_msg: Record<string, string>
  }>(),
  '/market_process/im_sys/buyer/get_conversation_id': endpoint(withShop).replies<{ conv_id: string }>(),
  '/market_process/im_sys/buyer/conversation': endpoint(withShop).writes<{
    conversation_id: string
    topic_publish: string
    topic_secret: string
    secret_expire_ms: number
  }>(),
  '/market_process/im_sys/user/get_basic_mqtt_msg': endpoint({
    device_id: z.string().max(100),
  }).replies<MqttBasicInfo>(),
  '/market_process/im_sys/get_lastest_syncid': endpoint({ role }).replies<{ last_sync_checkpoint: string }>(),
  '/market_process/im_sys/get_im_history_sync': endpoint({
    role,
    last_sync_checkpoint: z.string().max(200),
  }).replies<{
    /** By conversation. */
    convid_msgcount: Record<string, number>
    convid_msgs: Record<string, object[]>
    last_sync_checkpoint: string
    has_next: boolean
  }>(),
  '/market_process/im_sys/user_review_assign': endpoint({
    conversation_id: Id,
    assignment_id: Id,
    /** How many of five stars. */
    review: z.string().max(10),
    review_content: z.string().max(500),
  }).writes<{}>(),
}
