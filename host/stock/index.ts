import type { stock, StockItem } from '../../api/stock'
import type { Handlers } from '../context'
import type { Database } from '../database'

export const stockTables = `
CREATE TABLE IF NOT EXISTS stock_item (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  -- The owner's counter at the last change. Deleted items stay, so that it only rises and everyone hears of them.
  version INTEGER NOT NULL,
  deleted INTEGER NOT NULL DEFAULT 0,
  item TEXT NOT NULL,
  created_at INTEGER NOT NULL,
  updated_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS stock_item_version ON stock_item (owner_id, version);
`

/** What is the item's own; the rest the host knows. */
export type StockFields = Omit<
  StockItem,
  'item_id' | 'del_tag' | 'item_version' | 'create_time' | 'updated_at' | 'is_using'
>

interface Row {
  id: number
  version: number
  deleted: 0 | 1
  item: string
  created_at: number
  updated_at: number
}

function toItem(row: Row): StockItem {
  const fields = JSON.parse(row.item) as StockFields
  return {
    ...fields,
    item_id: String(row.id),
    is_using: fields.using_amount > 0,
    del_tag: row.deleted,
    item_version: String(row.version),
    create_time: row.created_at,
    updated_at: row.updated_at,
  }
}

/** The owner's counter as it stands. */
export const stockVersion = (db: Database, owner: number) =>
  db.get<{ version: number }>('SELECT coalesce(max(version), 0) AS version FROM stock_item WHERE owner_id = ?', owner)!
    .version

const findRow = (db: Database, owner: number, id: number) =>
  db.get<Row>('SELECT * FROM stock_item WHERE id = ? AND owner_id = ? AND NOT deleted', id, owner)

export function addStockItem(db: Database, owner: number, now: number, fields: StockFields) {
  const { id } = db.run(
    'INSERT INTO stock_item (owner_id, version, item, created_at, updated_at) VALUES (?, ?, ?, ?, ?)',
    owner,
    stockVersion(db, owner) + 1,
    JSON.stringify(fields),
    now,
    now,
  )
  return toItem(findRow(db, owner, id)!)
}

/** Changes the fields given. Answers the item as it is now, or nothing when the owner has none of that id. */
export function changeStockItem(db: Database, owner: number, now: number, id: number, fields: Partial<StockFields>) {
  const row = findRow(db, owner, id)
  if (!row) return
  db.run(
    'UPDATE stock_item SET item = ?, version = ?, updated_at = ? WHERE id = ?',
    JSON.stringify({ ...JSON.parse(row.item), ...fields }),
    stockVersion(db, owner) + 1,
    now,
    id,
  )
  return toItem(findRow(db, owner, id)!)
}

/** Answers whether the owner had such an item. */
export const removeStockItem = (db: Database, owner: number, now: number, id: number) =>
  db.run(
    'UPDATE stock_item SET deleted = 1, version = ?, updated_at = ? WHERE id = ? AND owner_id = ? AND NOT deleted',
    stockVersion(db, owner) + 1,
    now,
    id,
    owner,
  ).changes > 0

const PAGE = 100

export const stockHandlers: Handlers<typeof stock> = {
  '/item_inv_pro/get_all_item_inv'({ item_version, last_item_id }, { db, user }) {
    const first = last_item_id === -1
    const rows = db.all<Row>(
      `SELECT * FROM stock_item WHERE owner_id = ? AND version > ? AND id < ? AND NOT (deleted AND ?)
        ORDER BY id DESC LIMIT ?`,
      user.userId,
      item_version,
      first ? Number.MAX_SAFE_INTEGER : last_item_id,
      item_version === -1 ? 1 : 0,
      PAGE + 1,
    )
    const page = rows.slice(0, PAGE)
    return {
      item_datas: page.map(toItem),
      ...(first && { item_version: String(stockVersion(db, user.userId)) }),
      last_item_id: rows.length > PAGE ? String(page.at(-1)!.id) : '-1',
    }
  },
}
