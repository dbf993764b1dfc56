import type { AddressRecord, addresses } from '../api/addresses'
import { changesIn } from './core/changes'
import { Refusal, type Context, type Handlers } from './core/context'
import type { Database } from './core/database'
import { holdOne } from './core/sendings'

export const addressTables = `
CREATE TABLE IF NOT EXISTS address (
  -- Never used again: a phone may still show one that is gone.
  address_id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  receiver_name TEXT NOT NULL,
  receiver_phone TEXT NOT NULL,
  province_name TEXT NOT NULL,
  city_name TEXT NOT NULL,
  district_name TEXT NOT NULL,
  street_name TEXT NOT NULL,
  detail_address TEXT NOT NULL,
  postal_code TEXT NOT NULL,
  is_default INTEGER NOT NULL DEFAULT 0,
  tag TEXT NOT NULL DEFAULT '',
  door_delivery INTEGER NOT NULL DEFAULT 0,
  no_call INTEGER NOT NULL DEFAULT 0,
  created_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS address_account ON address (account_id);
CREATE UNIQUE INDEX IF NOT EXISTS address_default ON address (account_id) WHERE is_default;
`

const MOST = 20

type Flag = 'door_delivery' | 'no_call'
type Row = Omit<AddressRecord, 'created_at' | Flag> & Record<Flag | 'created_at', number>

/** What a form sends. */
const columns = [
  'receiver_name',
  'receiver_phone',
  'province_name',
  'city_name',
  'district_name',
  'street_name',
  'detail_address',
  'postal_code',
] as const
type Said = Pick<AddressRecord, (typeof columns)[number]>
type Fields = Said & Partial<Pick<Row, 'is_default' | 'tag' | Flag>>

/** Province, city and district are one thing: parts of two regions would be none. */
const thingOf = ({ province_name, city_name, district_name, ...rest }: Said) => ({
  ...rest,
  region: { province_name, city_name, district_name },
})
const labels = {
  receiver_name: '收货人',
  receiver_phone: '手机号码',
  region: '所在地区',
  street_name: '街道',
  detail_address: '详细地址',
  postal_code: '邮政编码',
}

/** The index lets nobody have two. */
function makeDefault(db: Database, account: number, id: number) {
  db.run('UPDATE address SET is_default = 0 WHERE account_id = ? AND address_id <> ?', account, id)
  return db.run('UPDATE address SET is_default = 1 WHERE account_id = ? AND address_id = ?', account, id).changes > 0
}

const gone = () => new Refusal('地址不存在或已被删除', 404)

/** Changes an address, but for what its sender left as it was `before`. Answers whether it is there. */
function change({ db, user }: Context, id: number, said: Said, before?: Said) {
  const held = db.get<Said>(
    `SELECT ${columns.join(', ')} FROM address WHERE account_id = ? AND address_id = ?`,
    user.accountId,
    id,
  )
  if (!held) return false
  const changes = changesIn(thingOf(held), thingOf(said), before && thingOf(before), labels, held)
  const { region, ...rest } = { ...thingOf(held), ...changes }
  const now = { ...rest, ...region }
  const sql = `UPDATE address SET ${columns.map(name => `${name} = ?`).join(', ')} WHERE address_id = ?`
  return db.run(sql, ...columns.map(name => now[name]), id).changes > 0
}

export function addAddress({ db, now }: Pick<Context, 'db' | 'now'>, account: number, address: Fields) {
  const { count } = db.get<{ count: number }>('SELECT count(*) AS count FROM address WHERE account_id = ?', account)!
  if (count >= MOST) throw new Refusal(`最多只能添加${MOST}个地址`)
  const names = Object.keys(address) as (keyof Fields)[]
  return db.run(
    `INSERT INTO address (account_id, created_at, ${names.join(', ')}) VALUES (?, ?, ${names.map(() => '?').join(', ')})`,
    account,
    now,
    ...names.map(name => address[name] ?? null),
  ).id
}

export const addressHandlers: Handlers<typeof addresses> = {
  '/market_process/address_process/get_user_all_address'(_, { db, user }) {
    const rows = db.all<Row>(
      `SELECT address_id, ${columns.join(', ')}, is_default, tag, door_delivery, no_call, created_at FROM address
       WHERE account_id = ? ORDER BY address_id`,
      user.accountId,
    )
    const address_list = rows.map(({ door_delivery, no_call, created_at, ...row }) => ({
      ...row,
      door_delivery: door_delivery === 1,
      no_call: no_call === 1,
      created_at: new Date(created_at).toISOString(),
    }))
    return { address_list }
  },

  '/market_process/address_process/set_default_address'({ address_id }, { db, user }) {
    if (!makeDefault(db, user.accountId, address_id)) throw gone()
    return {}
  },

  '/market_process/address_process/del_address'({ address_id }, { db, user }) {
    db.run('DELETE FROM address WHERE account_id = ? AND address_id = ?', user.accountId, address_id)
    return {}
  },

  '/market_process/address_process/update_new_address'(sent, context) {
    const { db, user } = context
    const { userid: _, address_id, is_default, entry_id, revision, before, ...fields } = sent
    if (address_id && !change(context, address_id, fields, before)) throw gone()
    const id =
      address_id ??
      holdOne(
        db,
        user.accountId,
        { entry_id, revision },
        {
          kind: 'address',
          add: () => addAddress(context, user.accountId, fields),
          change: id => change(context, id, fields),
        },
      )
    if (is_default) makeDefault(db, user.accountId, id)
    else if (is_default === 0) db.run('UPDATE address SET is_default = 0 WHERE address_id = ?', id)
    return {}
  },
}
