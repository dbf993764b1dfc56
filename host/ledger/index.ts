/*
 * Holds the ledger: its tables, the search over an owner's entries and the handlers that add,
 * change, delete, list and sum them. Searches and statistics share the condition built by `about`,
 * so they agree on what belongs to a day or category. Days are cut by `record_time`, which the
 * database derives from `record_ts` in Shanghai's time. Changes name the state the caller last
 * saw, and are refused if that no longer fits.
 */
import type { ledger, LedgerRecord, LedgerStat } from '../../api/ledger'
import { changesIn } from '../core/changes'
import { Refusal, type Context, type Handlers } from '../core/context'
import type { Database, Value } from '../core/database'
import { holdOne, type Sent } from '../core/sendings'
import { addCategory, categoryTables, orderCategories, readCategories, removeCategory } from './categories'

/** Seconds that clocks in Shanghai are ahead of Greenwich. The book keeps their time wherever it is read. */
export const AHEAD = 8 * 3600

/**
 * `record_time` is computed from `record_ts`, so it can't be written and follows every change of
 * it. The index has the order in which `search_record` pages.
 */
export const ledgerTables = `
CREATE TABLE IF NOT EXISTS ledger_entry (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  record_ts INTEGER NOT NULL,
  record_time TEXT GENERATED ALWAYS AS (datetime(record_ts + ${AHEAD}, 'unixepoch')) VIRTUAL,
  amount INTEGER NOT NULL,
  type INTEGER NOT NULL,
  category TEXT NOT NULL,
  remark TEXT NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS ledger_entry_time ON ledger_entry (owner_id, record_time, id);
${categoryTables}`

const columns = 'id, record_time, record_ts, amount, type, category, remark'

export type NewEntry = Omit<LedgerRecord, 'id' | 'record_time'> & Sent

export function addEntry(db: Database, owner: number, entry: NewEntry) {
  const { record_ts, amount, type, category, remark } = entry
  const said = [record_ts, amount, type, category, remark] as const
  const add = 'INSERT INTO ledger_entry (owner_id, record_ts, amount, type, category, remark) VALUES (?, ?, ?, ?, ?, ?)'
  // `add` answers with the new row's id, `change` with the number of rows it touched, which is 0
  // if the entry has been deleted.
  const id = holdOne(db, owner, entry, {
    kind: 'ledger entry',
    add: () => db.run(add, owner, ...said).id,
    change: id => db.run(CHANGE, ...said, id).changes,
  })
  // Read back, because the database works out `record_time`.
  return findEntry(db, owner, id)
}

/**
 * Asks for the id alone, so whoever runs it must know that the entry is the owner's; `edit_record`
 * makes sure with `findEntry`.
 */
const CHANGE = 'UPDATE ledger_entry SET record_ts = ?, amount = ?, type = ?, category = ?, remark = ? WHERE id = ?'

function findEntry(db: Database, owner: number, id: number) {
  const found = db.get<LedgerRecord>(`SELECT ${columns} FROM ledger_entry WHERE id = ? AND owner_id = ?`, id, owner)
  // Somebody else's entry looks the same as one that doesn't exist.
  if (!found) throw gone()
  return found
}

const labels = { record_ts: '日期', amount: '金额', type: '类型', category: '类别', remark: '备注' }

const gone = () => new Refusal('记录不存在或已被删除', 404)
const changed = () => new Refusal('这条记录已在别处修改，请刷新后再试', 409)

/** Why an entry can't be found under the id and time by which the caller knows it. */
const unknown = (db: Database, owner: number, id: number) =>
  db.get('SELECT 1 FROM ledger_entry WHERE id = ? AND owner_id = ?', id, owner) ? changed() : gone()

/**
 * Entries without a category are searched and summed under this name.
 */
const NAME = "coalesce(nullif(category, ''), '未分类')"

interface Search {
  type?: number
  categories?: string[]
  start_date?: string
  end_date?: string
  ids?: number[]
}

/** The condition for what a search is about, and its values. */
function about(owner: number, { type, categories, start_date, end_date, ids }: Search) {
  const day = (text: string) => text.replace(/(....)(..)(..)/, '$1-$2-$3')
  // Texts and values are pushed in pairs, because the placeholders are filled by position. A
  // caller with placeholders of its own must put them behind these.
  const conditions: [string, Value][] = [['owner_id = ?', owner]]
  if (type) conditions.push(['type = ?', type])
  if (categories?.length) conditions.push([`${NAME} IN (SELECT value FROM json_each(?))`, JSON.stringify(categories)])
  // An empty list of ids finds nothing, while an empty list of categories above sets no condition.
  if (ids) conditions.push(['id IN (SELECT value FROM json_each(?))', JSON.stringify(ids)])
  if (start_date) conditions.push(['record_time >= ?', day(start_date)])
  // Sorts behind every time of that day.
  if (end_date) conditions.push(['record_time < ?', `${day(end_date)}~`])
  return [conditions.map(([text]) => text).join(' AND '), conditions.map(([, value]) => value)] as const
}

const PAGE = 30

type Row = LedgerStat['result_data'][number]

export function statistic(
  { db, user }: Pick<Context, 'db' | 'user'>,
  search: Search,
  period: keyof Row,
  start: string,
) {
  const [where, values] = about(user.userId, search)
  // `period` and `start` become part of the statement's text, so they must be fixed strings from
  // the code, as they are in the handlers below. Only what was searched for is bound as values.
  const rows = db.all<Row>(
    `SELECT ${NAME} AS category, CAST(${start} AS INTEGER) AS ${period},
      sum(iif(type = 2, amount, 0)) AS expense_amount, sum(iif(type = 1, amount, 0)) AS income_amount
    FROM ledger_entry WHERE ${where} GROUP BY 1, 2 ORDER BY expense_amount DESC, income_amount DESC`,
    ...values,
  )
  const all = (side: 'expense_amount' | 'income_amount') => ({ all: rows.reduce((sum, row) => sum + row[side], 0) })
  return {
    category_expense_amount: all('expense_amount'),
    category_income_amount: all('income_amount'),
    result_data: rows,
  }
}

/**
 * In a batch each entry's id is the batch's with its index, such as `a:0` and `a:1`, so a repeated
 * batch must keep its order. An `entry_id` in the entry itself takes precedence.
 */
export const ledgerHandlers: Handlers<typeof ledger> = {
  '/ledger_sys/insert_new_record': ({ insert_record_list, entry_id, revision }, { db, user }) => ({
    insert_record_list: insert_record_list.map((entry, index) =>
      addEntry(db, user.userId, { ...(entry_id && { entry_id: `${entry_id}:${index}`, revision }), ...entry }),
    ),
  }),

  '/ledger_sys/edit_record': ({ id, record_time, record_before, ...entry }, { db, user }) =>
    db.transaction(() => {
      const held = findEntry(db, user.userId, id)
      // Under its new time it is found where the answer to the same change got lost.
      if (!record_before && held.record_time !== record_time && held.record_ts !== entry.record_ts) throw changed()
      const changes = changesIn<Omit<LedgerRecord, 'id' | 'record_time'>>(held, entry, record_before, labels)
      // Fields that `changesIn` doesn't return keep the values they have now, not those the caller
      // last saw.
      const { record_ts, amount, type, category, remark } = { ...held, ...changes }
      db.run(CHANGE, record_ts, amount, type, category, remark, id)
      return { insert_record_list: [findEntry(db, user.userId, id)] }
    }),

  '/ledger_sys/del_record'({ del_datalist }, { db, user }) {
    // One transaction for the whole list, since a refusal may come when some entries have been
    // deleted already.
    db.transaction(() => {
      for (const { id, record_time } of del_datalist) {
        const where = 'id = ? AND owner_id = ? AND record_time = ?'
        // The time is part of the condition, so an entry that was moved elsewhere isn't deleted
        // unseen: nothing changes, and `unknown` finds out whether it moved or is gone.
        const { changes } = db.run(`DELETE FROM ledger_entry WHERE ${where}`, id, user.userId, record_time)
        const reason = changes ? undefined : unknown(db, user.userId, id)
        // What is gone already is as the caller wants it.
        if (reason && reason.code !== 404) throw reason
      }
    })
    return {}
  },

  '/ledger_sys/search_record'({ search_params, last_record_time, last_id }, { db, user }) {
    const [where, values] = about(user.userId, search_params)
    // Continues behind the last entry seen rather than at a count, so additions and deletions
    // don't shift the pages. Without a time, '~' sorts behind every date and the newest come
    // first. One row more than a page tells whether another follows.
    const rows = db.all<LedgerRecord>(
      `SELECT ${columns} FROM ledger_entry WHERE ${where} AND (record_time, id) < (?, ?)
      ORDER BY record_time DESC, id DESC LIMIT ?`,
      ...values,
      last_record_time || '~',
      last_id,
      PAGE + 1,
    )
    const page = rows.slice(0, PAGE)
    // An empty page has no last entry; the caller then gets its own position back.
    const last = page.at(-1)
    return {
      result_data: page,
      has_next: rows.length > PAGE,
      last_id: last?.id ?? last_id,
      last_record_time: last?.record_time ?? last_record_time,
    }
  },

  '/ledger_sys/search_week_stat'({ search_params: { start_yyyymmdd, end_yyyymmdd, categories } }, context) {
    // Goes forward to Sunday, unless it is one, and then six days back: Thursday 2026-01-01 goes
    // to 2026-01-04 and ends at 20251229.
    const monday = "strftime('%Y%m%d', record_time, 'weekday 0', '-6 days')"
    const days = { start_date: start_yyyymmdd, end_date: end_yyyymmdd, categories }
    return statistic(context, days, 'week_start_date', monday)
  },
  '/ledger_sys/search_month_stat'({ search_params: { start_year_month, end_year_month, categories } }, context) {
    // Day 31 does for every month, as dates are compared as text: '2026-02-31~' lies behind all of
    // February and before '2026-03-01'.
    const days = { start_date: `${start_year_month}01`, end_date: `${end_year_month}31`, categories }
    return statistic(context, days, 'year_month', "strftime('%Y%m', record_time)")
  },
  '/ledger_sys/search_year_stat'({ search_params: { start_year, end_year, categories } }, context) {
    const days = { start_date: `${start_year}0101`, end_date: `${end_year}1231`, categories }
    return statistic(context, days, 'year', "strftime('%Y', record_time)")
  },

  '/ledger_sys/get_user_class': (_, { db, user }) => readCategories(db, user.userId),

  '/ledger_sys/edit_class'({ classname, control }, { db, user }) {
    const change = control === '1' ? addCategory : removeCategory
    change(db, user.userId, classname)
    return {}
  },

  '/ledger_sys/edit_rank'({ rank_class_list }, { db, user }) {
    orderCategories(db, user.userId, rank_class_list)
    return readCategories(db, user.userId)
  },
}
