/*
 * Redeems gift codes, lists what a user has redeemed, changes where a gift goes and shows how
 * parcels travel. Codes are stored bare and in capitals but shown in groups of four, so whatever a
 * client sends passes through plain before it meets the table. A gift starts at status 0 without
 * an account; redeeming sets the account, the time and status 1. Only at status 1 can its address
 * still be changed.
 */
import type { ExpressTrace, gifts, GiftStatus } from '../../api/gifts'
import { Refusal, type Context, type Handlers } from '../core/context'
import { LIMIT, pageOf } from '../core/paging'
import { holdOne } from '../core/sendings'

/**
 * Both account columns cascade, so deleting an account takes its gifts and order items along,
 * while open codes, which have no account, stay. The index on gift_code has the order in which the
 * list of redeemed gifts is paged.
 */
export const giftTables = `
CREATE TABLE IF NOT EXISTS gift_code (
  -- Letters and digits alone, in capitals.
  code TEXT PRIMARY KEY,
  -- JSON: how many of what.
  gifts TEXT NOT NULL,
  -- Whose gift it is, once it is redeemed.
  account_id INTEGER REFERENCES account ON DELETE CASCADE,
  status INTEGER NOT NULL DEFAULT 0,
  receiver_name TEXT NOT NULL DEFAULT '',
  receiver_phone TEXT NOT NULL DEFAULT '',
  address_msg TEXT NOT NULL DEFAULT '',
  redeemed_at INTEGER,
  -- JSON, once it is on its way.
  express TEXT
) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS gift_account ON gift_code (account_id, redeemed_at, code);
-- What was bought, as far as it is on its way.
CREATE TABLE IF NOT EXISTS order_item (
  order_item_id TEXT PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  express TEXT NOT NULL
) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS order_item_account ON order_item (account_id);
`

interface Row {
  code: string
  gifts: string
  account_id: number | null
  status: GiftStatus
  receiver_name: string
  receiver_phone: string
  address_msg: string
  /**
   * In whole seconds, set in the same update as account_id.
   */
  redeemed_at: number
  express: string | null
}

/**
 * Turns "mb7k-2q9d-x4hc-6tvw" into "MB7K2Q9DX4HC6TVW", so hyphens, spaces and small letters don't
 * matter.
 */
const plain = (code: string) => code.replace(/[^a-z\d]/gi, '').toUpperCase()
/** In groups of four, as people read them. */
const grouped = (code: string) => code.match(/.{4}/g)!.join('-')

/**
 * Finds a code whoever it belongs to; the caller has to check the account.
 */
const find = ({ db }: Pick<Context, 'db'>, code: string) =>
  db.get<Row>('SELECT * FROM gift_code WHERE code = ?', plain(code))

/**
 * A code that doesn't exist and one of somebody else get the same answer, so nothing is given away
 * about foreign codes.
 */
function findOwn(context: Context, code: string) {
  const gift = find(context, code)
  if (gift?.account_id !== context.user.accountId) throw new Refusal('没有找到这份礼品', 404)
  return gift
}

type Receiver = Pick<Row, 'receiver_name' | 'receiver_phone' | 'address_msg'>
/**
 * Writes without looking at the status, so callers check first that the gift hasn't left.
 */
const sendTo = ({ db }: Context, { code }: Row, { receiver_name, receiver_phone, address_msg }: Receiver) =>
  db.run(
    'UPDATE gift_code SET receiver_name = ?, receiver_phone = ?, address_msg = ? WHERE code = ?',
    receiver_name,
    receiver_phone,
    address_msg,
    code,
  )

/**
 * Without a parcel the answer is an empty object. The stored logo becomes an address only when
 * read, and is left out if there is none.
 */
function trace(express: string | null | undefined, address: Context['address']): ExpressTrace {
  const said = JSON.parse(express ?? '{}') as ExpressTrace
  const { express_company_logo: logo } = said
  return { ...said, ...(logo && { express_company_logo: address(logo) }) }
}

export const giftHandlers: Handlers<typeof gifts> = {
  '/market_process/redeem_sys/use_redeem_code'(sent, context) {
    const { db, user, now } = context
    const gift = find(context, sent.redeem_code)
    if (!gift) throw new Refusal('兑换码不正确，请检查后重试', 404)
    // A first sending goes through add; change deals with a repeated one.
    holdOne(db, user.accountId, sent, {
      kind: 'gift',
      add() {
        // The user's own code also has a status other than 0, so this must come first for the
        // fitting message.
        if (gift.account_id === user.accountId) throw new Refusal('您已经兑换过这份礼品了')
        if (gift.status !== 0) throw new Refusal('兑换码已被使用')
        const sql = 'UPDATE gift_code SET status = 1, account_id = ?, redeemed_at = ? WHERE code = ?'
        db.run(sql, user.accountId, Math.floor(now / 1000), gift.code)
        sendTo(context, gift, sent)
        return gift.code
      },
      change(code) {
        // Sent again with another address, it goes there, unless it is on its way.
        if (code === gift.code && gift.status === 1) sendTo(context, gift, sent)
        return code === gift.code
      },
    })
    return {}
  },

  '/market_process/redeem_sys/get_use_user_redeem_code'({ status, last_created_at, last_redeem_code }, { db, user }) {
    // Status -1 stands for every status, and a negative last_created_at for the first page. Time
    // and code are compared as a pair: of two gifts redeemed in the same second, the one with the
    // smaller code still follows on the next page and isn't skipped.
    const rows = db.all<Row>(
      `SELECT * FROM gift_code WHERE account_id = ?1 AND ?2 IN (-1, status)
        AND (?3 < 0 OR (redeemed_at, code) < (?3, ?4))
       ORDER BY redeemed_at DESC, code DESC LIMIT ${LIMIT}`,
      user.accountId,
      status,
      last_created_at,
      plain(last_redeem_code),
    )
    const { shown, has_next } = pageOf(rows, row => row.redeemed_at)
    // The next page starts after the last gift shown, not after the last row read. An empty page
    // answers -1 and an empty code.
    const last = shown.at(-1)
    return {
      has_next,
      last_created_at: last?.redeemed_at ?? -1,
      last_redeem_code: last ? grouped(last.code) : '',
      redeem_code_datas: Object.fromEntries(
        shown.map(({ code, gifts, status, receiver_name, receiver_phone, address_msg }) => [
          grouped(code),
          {
            status,
            gift_msg: JSON.parse(gifts) as Record<string, number>,
            receiver_name,
            receiver_phone,
            address_msg,
          },
        ]),
      ),
    }
  },

  '/market_process/redeem_sys/get_redeem_express': ({ redeem_code }, context) => ({
    express_datas: trace(findOwn(context, redeem_code).express, context.address),
  }),

  '/market_process/redeem_sys/user_update_redeem_code'(sent, context) {
    const gift = findOwn(context, sent.redeem_code)
    if (gift.status !== 1) throw new Refusal('礼品已经发货，不能再修改地址')
    sendTo(context, gift, sent)
    return {}
  },

  '/market_process/order_process/get_order_item_express'({ order_item_id }, { db, user, address }) {
    // Asking for account and item together makes somebody else's item look like a missing one.
    const item = db.get<{ express: string }>(
      'SELECT express FROM order_item WHERE account_id = ? AND order_item_id = ?',
      user.accountId,
      order_item_id,
    )
    if (!item) throw new Refusal('没有找到这件商品', 404)
    return { express_datas: trace(item.express, address) }
  },
}
