import type { StockFields, StockUse, StockUsedUp } from '../../api/stock'
import type { Database } from '../core/database'
import { changeStockItem, findStockItem, touch } from './items'

export const useTables = `
-- Pieces that were opened together.
CREATE TABLE IF NOT EXISTS stock_use (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  item_id INTEGER NOT NULL REFERENCES stock_item ON DELETE CASCADE,
  count INTEGER NOT NULL,
  remind_date INTEGER NOT NULL DEFAULT -1,
  started_at INTEGER NOT NULL,
  -- Set once they are used up, with what they cost then, in fen.
  ended_at INTEGER,
  cost INTEGER NOT NULL DEFAULT 0,
  entry_id TEXT
) STRICT;
CREATE INDEX IF NOT EXISTS stock_use_item ON stock_use (item_id, ended_at);
CREATE UNIQUE INDEX IF NOT EXISTS stock_use_entry ON stock_use (item_id, entry_id);
`

interface Opening {
  use_count: number
  remind_date: number
  use_up?: 0 | 1
  entry_id?: string
}

/** Takes pieces out of the cupboard into use, once for each `entry_id`. Says why it can't. */
export function openPieces(db: Database, owner: number, now: number, id: number, opening: Opening) {
  const { use_count, remind_date, use_up, entry_id } = opening
  const item = findStockItem(db, owner, id)
  if (!item) return 'not_exists'
  if (entry_id && db.get('SELECT 1 FROM stock_use WHERE item_id = ? AND entry_id = ?', id, entry_id)) return item
  if (item.stock_amount < use_count) return 'no_enough_stock'
  const { id: use } = db.run(
    'INSERT INTO stock_use (item_id, count, remind_date, started_at, entry_id) VALUES (?, ?, ?, ?, ?)',
    id,
    use_count,
    remind_date,
    now,
    entry_id ?? null,
  )
  if (use_up) finishPieces(db, owner, now, use)
  return changeStockItem(db, owner, now, id, { stock_amount: item.stock_amount - use_count })!
}

/** They are used up. Said twice, it counts once. */
export function finishPieces(db: Database, owner: number, now: number, use: number) {
  const row = db.get<{ item_id: number; price: number }>(
    `SELECT item_id, item ->> 'price' AS price FROM stock_use JOIN stock_item ON stock_item.id = item_id
      WHERE stock_use.id = ? AND owner_id = ? AND ended_at IS NULL`,
    use,
    owner,
  )
  if (!row) return
  db.run('UPDATE stock_use SET ended_at = ?, cost = count * ? WHERE id = ?', now, Math.max(0, row.price), use)
  touch(db, owner, now, row.item_id)
}

interface Row {
  id: number
  item_id: number
  item: string
  count: number
  remind_date: number
  started_at: number
  ended_at: number
  cost: number
}
const uses = `SELECT stock_use.*, item FROM stock_use JOIN stock_item ON stock_item.id = item_id WHERE owner_id = ?`

function describe(row: Row) {
  const { itemname, itembigclass, itemclass, price } = JSON.parse(row.item) as StockFields
  return {
    item_id: String(row.item_id),
    itemname,
    itembigclass,
    itemclass,
    price,
    use_count: row.count,
    remind_date: row.remind_date,
    start_time: row.started_at,
  }
}

const PAGE = 20

/** The newest first: from the first (-1) or below the last one read. */
function readPage(db: Database, owner: number, last: number, where: string, values: number[]) {
  const found = db.all<Row>(
    `${uses} AND stock_use.id < ? AND ${where} ORDER BY stock_use.id DESC LIMIT ${PAGE + 1}`,
    owner,
    last === -1 ? Number.MAX_SAFE_INTEGER : last,
    ...values,
  )
  return { page: found.slice(0, PAGE), next: found.length > PAGE ? String(found[PAGE - 1]!.id) : '-1' }
}

/** What is in use, of one item if it is given. */
export function readUsing(db: Database, owner: number, last: number, item?: number) {
  const of = item === undefined ? '' : ' AND item_id = ?'
  const { page, next } = readPage(db, owner, last, `ended_at IS NULL${of}`, item === undefined ? [] : [item])
  return {
    result_data_list: page.map((row): StockUse => ({ using_id: String(row.id), ...describe(row) })),
    last_using_id: next,
  }
}

/** Milliseconds: up to, but not including, the second. */
export type Span = [from: number, to: number]

export function readUsedUp(db: Database, owner: number, last: number, span: Span = [0, Number.MAX_SAFE_INTEGER]) {
  const { page, next } = readPage(db, owner, last, 'ended_at >= ? AND ended_at < ?', span)
  return {
    item_datas: page.map((row): StockUsedUp => ({
      using_over_id: String(row.id),
      ...describe(row),
      cost_sum: row.cost,
      over_time: row.ended_at,
    })),
    last_using_over_id: next,
  }
}

/** What was used up in a span of time, each item once. */
export const sumUsedUp = (db: Database, owner: number, span: Span) =>
  db.all<Pick<StockFields, 'itemname' | 'itembigclass' | 'itemclass'> & { cost_sum: number; used_amount: number }>(
    `SELECT item ->> 'itemname' AS itemname, item ->> 'itembigclass' AS itembigclass, item ->> 'itemclass' AS itemclass,
      sum(cost) AS cost_sum, sum(count) AS used_amount
      FROM stock_use JOIN stock_item ON stock_item.id = item_id
      WHERE owner_id = ? AND ended_at >= ? AND ended_at < ? GROUP BY item_id ORDER BY cost_sum DESC`,
    owner,
    ...span,
  )
