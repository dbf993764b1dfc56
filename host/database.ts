import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { DatabaseSync, type DatabaseSyncInstance } from '@photostructure/sqlite'

export type Value = string | number | bigint | null

interface Column {
  table: string
  name: string
  type: string
  notnull: 0 | 1
  dflt_value: string | null
  target: string | null
  on_delete: string | null
}

/** The host's one SQLite file. Statements take their values as parameters, never inside the text. */
export class Database {
  #file: DatabaseSyncInstance
  #statements = new Map<string, ReturnType<DatabaseSyncInstance['prepare']>>()
  #depth = 0

  /** `path` is a file, or ":memory:" for a database that ends with its process. */
  constructor(path: string) {
    if (path !== ':memory:') mkdirSync(dirname(path), { recursive: true })
    this.#file = new DatabaseSync(path)
    this.#file.exec('PRAGMA journal_mode = WAL; PRAGMA foreign_keys = ON; PRAGMA busy_timeout = 3000')
  }

  #prepare(sql: string) {
    let statement = this.#statements.get(sql)
    if (!statement) this.#statements.set(sql, (statement = this.#file.prepare(sql)))
    return statement
  }

  /** Creates what a script describes. Tables of an earlier version get the columns that they lack. */
  create(sql: string) {
    const wanted = new DatabaseSync(':memory:')
    wanted.exec(sql)
    const columns = `SELECT t.name AS "table", c.name, c.type, c."notnull", c.dflt_value, k."table" AS target, k.on_delete
      FROM sqlite_schema AS t JOIN pragma_table_info(t.name) AS c
      LEFT JOIN pragma_foreign_key_list(t.name) AS k ON k."from" = c.name WHERE t.type = 'table'`
    const known = this.all<Column>(columns)
    const tables = new Set(known.map(column => column.table))
    for (const column of wanted.prepare(columns).all() as Column[]) {
      const { table, name, type, notnull, dflt_value, target, on_delete } = column
      if (!tables.has(table) || known.some(each => each.table === table && each.name === name)) continue
      this.#file.exec(
        `ALTER TABLE "${table}" ADD COLUMN "${name}" ${type} ${notnull ? 'NOT NULL' : ''}` +
          (dflt_value === null ? '' : ` DEFAULT ${dflt_value}`) +
          (target ? ` REFERENCES "${target}" ON DELETE ${on_delete}` : ''),
      )
    }
    wanted.close()
    this.#file.exec(sql)
  }

  all<Row>(sql: string, ...values: Value[]) {
    return this.#prepare(sql).all(...values) as Row[]
  }

  get<Row>(sql: string, ...values: Value[]) {
    return this.#prepare(sql).get(...values) as Row | undefined
  }

  /** Answers the id of an inserted row and the number of rows changed. */
  run(sql: string, ...values: Value[]) {
    const { lastInsertRowid, changes } = this.#prepare(sql).run(...values)
    return { id: Number(lastInsertRowid), changes: Number(changes) }
  }

  /** All of it or nothing. May be called inside another transaction, which then decides. */
  transaction<Result>(work: () => Result): Result {
    if (this.#depth) return work()
    this.#file.exec('BEGIN IMMEDIATE')
    this.#depth++
    try {
      const result = work()
      this.#file.exec('COMMIT')
      return result
    } catch (error) {
      this.#file.exec('ROLLBACK')
      throw error
    } finally {
      this.#depth--
    }
  }

  close() {
    this.#file.close()
  }
}
