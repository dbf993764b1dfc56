import type { support } from '../api/support'
import { Refusal, type Handlers } from './core/context'

export const supportTables = `
CREATE TABLE IF NOT EXISTS shop_conversation (
  conversation_id TEXT PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  shop_id TEXT NOT NULL
) STRICT, WITHOUT ROWID;
`

interface Row {
  conversation_id: string
  shop_id: string
}

function notLive(): never {
  throw new Refusal('当前版本暂不支持客服/IM实时消息')
}

export const supportHandlers: Handlers<typeof support> = {
  '/market_process/im_sys/get_convs_common_msg'({ conv_ids }, { db, user }) {
    const rows = db.all<Row>(
      `SELECT conversation_id, shop_id FROM shop_conversation
       WHERE account_id = ? AND conversation_id IN (SELECT value FROM json_each(?))`,
      user.accountId,
      JSON.stringify(conv_ids),
    )
    return { result_msg: Object.fromEntries(rows.map(({ conversation_id, shop_id }) => [conversation_id, shop_id])) }
  },
  '/market_process/im_sys/buyer/get_conversation_id': notLive,
  '/market_process/im_sys/buyer/conversation': notLive,
  '/market_process/im_sys/user/get_basic_mqtt_msg': notLive,
  '/market_process/im_sys/get_lastest_syncid': notLive,
  '/market_process/im_sys/get_im_history_sync': notLive,
  '/market_process/im_sys/user_review_assign': notLive,
}
