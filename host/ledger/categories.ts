/*
 * Keeps each owner's categories as one ordered JSON list in a single row. Until the first change
 * there is no row, and `read` answers with the common list. Each change reads the whole list,
 * derives a new one and writes it back in place of the old.
 */
import type { ClassMap } from '../../api/ledger'
import { Refusal } from '../core/context'
import type { Database } from '../core/database'

export const categoryTables = `
CREATE TABLE IF NOT EXISTS ledger_category (
  owner_id INTEGER PRIMARY KEY REFERENCES account ON DELETE CASCADE,
  -- Pairs of name and source, in the owner's order.
  list TEXT NOT NULL
) STRICT;
`

type Category = [name: string, source: '1' | '2']

/**
 * Source '1' marks what everyone has, '2' what the owner added; only the latter count towards
 * `MOST_OWN` and can be removed.
 */
const everyones = ['食品', '用品', '医疗', '洗护', '保健', '其他'].map((name): Category => [name, '1'])
const MOST_OWN = 20

function read(db: Database, owner: number) {
  const row = db.get<{ list: string }>('SELECT list FROM ledger_category WHERE owner_id = ?', owner)
  return row ? (JSON.parse(row.list) as Category[]) : everyones
}

const write = (db: Database, owner: number, list: Category[]) =>
  db.run('INSERT OR REPLACE INTO ledger_category VALUES (?, ?)', owner, JSON.stringify(list))

export function readCategories(db: Database, owner: number) {
  const list = read(db, owner)
  return {
    user_define_class: Object.fromEntries(list) as ClassMap,
    rank_class_list: list.map(([name]) => name),
  }
}

/** Asked again, because an answer got lost, it changes nothing more. */
export function addCategory(db: Database, owner: number, name: string) {
  const list = read(db, owner)
  const [, source] = list.find(each => each[0] === name) ?? []
  // Before the limit is checked, so that repeating the twentieth addition isn't refused.
  if (source === '2') return
  if (source) throw new Refusal('该类别已存在')
  if (list.filter(each => each[1] === '2').length >= MOST_OWN) throw new Refusal(`最多添加${MOST_OWN}个类别`)
  write(db, owner, [...list, [name, '2']])
}

/** Its entries keep its name. */
export function removeCategory(db: Database, owner: number, name: string) {
  if (everyones.some(each => each[0] === name)) throw new Refusal('系统类别不能删除')
  write(
    db,
    owner,
    read(db, owner).filter(each => each[0] !== name),
  )
}

/** Names that nobody knows are left out, and those that weren't named follow. */
export function orderCategories(db: Database, owner: number, names: string[]) {
  const list = read(db, owner)
  // Unnamed categories all get the same place behind the named ones, and the stable sort keeps
  // their order. An unknown name only leaves a gap in the numbers.
  const place = ([name]: Category) => (names.includes(name) ? names.indexOf(name) : names.length)
  write(
    db,
    owner,
    list.toSorted((a, b) => place(a) - place(b)),
  )
}
