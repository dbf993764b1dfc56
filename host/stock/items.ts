import { isDeepStrictEqual } from 'node:util'
import type { StockFields, StockItem } from '../../api/stock'
import { Refusal } from '../core/context'
import type { Database } from '../core/database'
import { meatsIn } from '../mind/supplies'
import { holdOne, type Sent } from '../core/sendings'

export const itemTables = `
CREATE TABLE IF NOT EXISTS stock_item (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  -- When it changed last, in milliseconds, or one more than the owner's newest, if the clock lags behind. Deleted items
  -- stay, so that it only rises and everyone hears of them.
  version INTEGER NOT NULL,
  deleted INTEGER NOT NULL DEFAULT 0,
  item TEXT NOT NULL,
  created_at INTEGER NOT NULL,
  updated_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS stock_item_version ON stock_item (owner_id, version);
-- Each start of a host on these data, and the newest version that it found.
CREATE TABLE IF NOT EXISTS stock_start (started_at INTEGER NOT NULL, newest INTEGER NOT NULL) STRICT;
`

interface Row {
  id: number
  version: number
  deleted: 0 | 1
  item: string
  created_at: number
  updated_at: number
  using_amount: number
  used_amount: number
}

const pieces = (which: string) =>
  `(SELECT coalesce(sum(count), 0) FROM stock_use WHERE item_id = stock_item.id AND ended_at ${which})`
const rows = `SELECT *, ${pieces('IS NULL')} AS using_amount, ${pieces('IS NOT NULL')} AS used_amount FROM stock_item`

const toItem = (row: Row): StockItem => ({
  ...(JSON.parse(row.item) as StockFields),
  item_id: String(row.id),
  using_amount: row.using_amount,
  used_amount: row.used_amount,
  is_using: row.using_amount > 0,
  del_tag: row.deleted,
  item_version: String(row.version),
  create_time: row.created_at,
  updated_at: row.updated_at,
})

/** The owner's counter as it stands. */
export const stockVersion = (db: Database, owner: number) =>
  db.get<{ version: number }>('SELECT coalesce(max(version), 0) AS version FROM stock_item WHERE owner_id = ?', owner)!
    .version

const nextVersion = (db: Database, owner: number, now: number) => Math.max(stockVersion(db, owner) + 1, now)

/** A host begins to work with these data. They may have been put back from a backup. */
export const startStock = (db: Database, now: number) =>
  db.run('INSERT INTO stock_start SELECT ?, max(version) FROM stock_item HAVING count(*)', now)

/** Whether a version is of days that these data don't know, because a backup was put back after them. */
export const isLostVersion = (db: Database, version: number) =>
  !!db.get('SELECT 1 FROM stock_start WHERE newest < ?1 AND ?1 < started_at', version)

export function findStockItem(db: Database, owner: number, id: number) {
  const row = db.get<Row>(`${rows} WHERE id = ? AND owner_id = ? AND NOT deleted`, id, owner)
  return row && toItem(row)
}

const isFood = ({ itembigclass, itemclass }: StockFields) => /食|粮|罐|餐|冻干/.test(itembigclass + itemclass)

/** A food tells by its name what it is made of, unless somebody said otherwise. */
function withMeats(fields: StockFields, before = fields): StockFields {
  const said = fields.details_msg?.eatmeatlist
  if (said && !isDeepStrictEqual(said, meatsIn(before.itemname))) return fields
  const eatmeatlist = isFood(fields) ? meatsIn(fields.itemname) : []
  if (!said && !eatmeatlist.length) return fields
  return { ...fields, details_msg: { ...fields.details_msg, eatmeatlist } }
}

export function addStockItem(db: Database, owner: number, now: number, fields: StockFields, sent: Sent = {}) {
  const sql = 'INSERT INTO stock_item (owner_id, version, item, created_at, updated_at) VALUES (?, ?, ?, ?, ?)'
  const id = holdOne(db, owner, sent, {
    kind: 'stock item',
    add: () => db.run(sql, owner, nextVersion(db, owner, now), JSON.stringify(withMeats(fields)), now, now).id,
    change: id => changeStockItem(db, owner, now, id, fields),
  })
  const item = findStockItem(db, owner, id)
  if (!item) throw new Refusal('物品不存在或已被删除', 404)
  return item
}

/** Marks a row as changed, which its owner's phones hear of. */
export const touch = (db: Database, owner: number, now: number, id: number, fields?: StockFields) =>
  db.run(
    'UPDATE stock_item SET item = coalesce(?, item), version = ?, updated_at = ? WHERE id = ?',
    fields ? JSON.stringify(fields) : null,
    nextVersion(db, owner, now),
    now,
    id,
  )

/** Changes the fields given. Answers the item as it is now, or nothing when the owner has none of that id. */
export function changeStockItem(db: Database, owner: number, now: number, id: number, fields: Partial<StockFields>) {
  const row = db.get<Row>('SELECT * FROM stock_item WHERE id = ? AND owner_id = ? AND NOT deleted', id, owner)
  if (!row) return
  const before = JSON.parse(row.item) as StockFields
  touch(db, owner, now, id, withMeats({ ...before, ...fields }, before))
  return findStockItem(db, owner, id)
}

/** Answers whether the owner had such an item. */
export const removeStockItem = (db: Database, owner: number, now: number, id: number) =>
  db.run(
    'UPDATE stock_item SET deleted = 1, version = ?, updated_at = ? WHERE id = ? AND owner_id = ? AND NOT deleted',
    nextVersion(db, owner, now),
    now,
    id,
    owner,
  ).changes > 0

const PAGE = 100

/** What changed since a version, the newest items first: from the first (-1) or below the last one read. */
export function readChanges(db: Database, owner: number, since: number, last: number) {
  // Chosen first, so that only the pieces of these are counted.
  const found = db.all<Row>(
    `${rows} WHERE id IN (SELECT id FROM stock_item
      WHERE owner_id = ? AND version > ? AND id < ? AND NOT (deleted AND ?) ORDER BY id DESC LIMIT ?) ORDER BY id DESC`,
    owner,
    since,
    last === -1 ? Number.MAX_SAFE_INTEGER : last,
    since === -1 ? 1 : 0,
    PAGE + 1,
  )
  const page = found.slice(0, PAGE)
  return { items: page.map(toItem), next: found.length > PAGE ? String(page.at(-1)!.id) : '-1' }
}

interface Cupboard {
  owner: number
  version: number
  items: StockItem[]
}
/** The one that was read last: a sentence asks for it thing by thing. */
const lastRead = new WeakMap<Database, Cupboard>()

/** All that an owner has, the newest first. */
export function readItems(db: Database, owner: number) {
  const version = stockVersion(db, owner)
  const last = lastRead.get(db)
  if (last?.owner === owner && last.version === version) return last.items
  const items = db.all<Row>(`${rows} WHERE owner_id = ? AND NOT deleted ORDER BY id DESC`, owner).map(toItem)
  lastRead.set(db, { owner, version, items })
  return items
}

/** The classes and tags that an owner's items have, each pair once. */
export const readClasses = (db: Database, owner: number) =>
  db.all<Pick<StockFields, 'itembigclass' | 'itemclass'>>(
    `SELECT DISTINCT item ->> 'itembigclass' AS itembigclass, item ->> 'itemclass' AS itemclass FROM stock_item
      WHERE owner_id = ? AND NOT deleted`,
    owner,
  )
