import { existsSync, mkdirSync } from 'node:fs'
import { open, type FileHandle } from 'node:fs/promises'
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

/** Makes the names of new files in a folder last, where the system has a way to. */
export async function syncFolder(path: string) {
  const folder = await open(path).catch(() => undefined)
  await folder?.sync().catch(() => {})
  await folder?.close()
}

/** A file that can't be used as it is. */
export class Damaged extends Error {}

// SQLite's codes for a file that is damaged, or that never was a database.
const CORRUPT = 11
const NOT_ONE = 26

/** There is no room left on the disk, as SQLite and the system say it. */
export const isFull = (error: unknown) =>
  (error as { errcode?: number }).errcode === 13 || (error as { code?: string }).code === 'ENOSPC'

/** Looks before anything is written: a log that another file left behind would spoil this one for good. */
function expectWhole(path: string) {
  let file: DatabaseSyncInstance | undefined
  try {
    file = new DatabaseSync(path, { readOnly: true })
    // Damage is no error by itself. A prepared statement would tell, too, but keep the file open after it's closed.
    file.exec(`SELECT iif(quick_check = 'ok', 1, json('damaged')) FROM pragma_quick_check`)
  } catch (error) {
    const { errcode, message } = error as Error & { errcode?: number }
    if (errcode === CORRUPT || errcode === NOT_ONE || /malformed/.test(message))
      throw new Damaged(`${path} is damaged`, { cause: error })
    throw error
  } finally {
    file?.close()
  }
}

/** The host's one SQLite file. Statements take their values as parameters, never inside the text. */
export class Database {
  #file: DatabaseSyncInstance
  #statements = new Map<string, ReturnType<DatabaseSyncInstance['prepare']>>()
  #depth = 0
  #reading = false
  /** How many changes were made, and how many of them would outlast a power cut. */
  #made = 0
  #safe = 0
  #syncing?: Promise<void>
  #log?: FileHandle

  /** `path` is a file, or ":memory:" for a database that ends with its process. */
  constructor(readonly path: string) {
    if (path !== ':memory:') mkdirSync(dirname(path), { recursive: true })
    if (existsSync(path)) expectWhole(path)
    this.#file = new DatabaseSync(path)
    // A commit doesn't wait for the disk: `settled` does, for many at once.
    this.#file.exec(`PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;
      PRAGMA foreign_keys = ON; PRAGMA busy_timeout = 3000`)
  }

  /** Ends when all changes made so far have reached the disk. Whoever asks meanwhile shares the next sync. */
  async settled() {
    const wanted = this.#made
    while (this.#safe < wanted) await (this.#syncing ??= this.#sync().finally(() => (this.#syncing = undefined)))
  }

  async #sync() {
    const made = this.#made
    if (this.path !== ':memory:') {
      // Every commit is written to the end of SQLite's log, and from there into the file by a sync of SQLite's own.
      if (!this.#log) {
        this.#log = await open(`${this.path}-wal`, 'r+')
        await syncFolder(dirname(this.path))
      }
      await this.#log.datasync()
    }
    this.#safe = made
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
    if (this.#reading) throw new Error('What changes something is described by writes() in the contract')
    const { lastInsertRowid, changes } = this.#prepare(sql).run(...values)
    if (changes) this.#made++
    return { id: Number(lastInsertRowid), changes: Number(changes) }
  }

  /** Nothing is changed by this, at least until it waits for something. */
  reading<Result>(work: () => Result): Result {
    this.#reading = true
    try {
      return work()
    } finally {
      this.#reading = false
    }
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
      // A full disk has ended it already.
      if (this.#file.isTransaction) this.#file.exec('ROLLBACK')
      throw error
    } finally {
      this.#depth--
    }
  }

  /** For what is noted in passing: on a full disk it is left out. A transaction still fails as a whole. */
  ifRoom<Result>(note: () => Result) {
    try {
      return note()
    } catch (error) {
      if (this.#depth || !isFull(error)) throw error
      return undefined
    }
  }

  /** Writes all of it to a new file, which has reached the disk when this ends. */
  async copyTo(path: string) {
    this.run('VACUUM INTO ?', path)
    const copy = await open(path, 'r+')
    await copy.sync()
    await copy.close()
  }

  /** The file alone then holds everything, so that whoever copies it has a whole copy. */
  close() {
    void this.#log?.close()
    try {
      // Takes SQLite's log away, which closing alone doesn't do while there are prepared statements.
      if (this.path !== ':memory:') this.#file.exec('PRAGMA journal_mode = DELETE')
    } catch {
      // Another host still uses it.
    }
    this.#file.close()
  }
}
