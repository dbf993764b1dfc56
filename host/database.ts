import { mkdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { DatabaseSync, type DatabaseSyncInstance } from '@photostructure/sqlite'

export type Value = string | number | bigint | null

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

  /** Runs a fixed script, such as a feature's tables. */
  script(sql: string) {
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
