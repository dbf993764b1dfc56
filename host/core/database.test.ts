import { copyFile, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { Damaged, Database } from './database'

let folder: string
beforeEach(async () => void (folder = await mkdtemp(join(tmpdir(), 'tabiro-test-'))))
afterEach(() => rm(folder, { recursive: true }))

test('a file of an earlier version gets what it lacks and keeps what it holds', () => {
  const open = (sql: string) => {
    const db = new Database(join(folder, 'data.db'))
    db.create(sql)
    return db
  }
  const old = open(
    'CREATE TABLE IF NOT EXISTS owner (id INTEGER PRIMARY KEY); CREATE TABLE IF NOT EXISTS pet (name TEXT)',
  )
  old.run('INSERT INTO pet VALUES (?)', '布丁')
  old.close()

  const db = open(`CREATE TABLE IF NOT EXISTS owner (id INTEGER PRIMARY KEY);
    CREATE TABLE IF NOT EXISTS pet (
      name TEXT,
      mood TEXT NOT NULL DEFAULT '好',
      owner_id INTEGER REFERENCES owner ON DELETE CASCADE
    );
    CREATE INDEX IF NOT EXISTS pet_owner ON pet (owner_id);`)
  expect(db.get('SELECT name, mood FROM pet')).toMatchObject({ name: '布丁', mood: '好' })
  db.run('INSERT INTO owner VALUES (1)')
  db.run('UPDATE pet SET owner_id = 1')
  db.run('DELETE FROM owner')
  expect(db.all('SELECT * FROM pet')).toEqual([])
  db.close()
})

test('a transaction that finds the disk full says so', () => {
  const db = new Database(':memory:')
  db.create('CREATE TABLE IF NOT EXISTS pet (name TEXT)')
  db.get('PRAGMA max_page_count = 1')
  expect(() => db.transaction(() => db.run('INSERT INTO pet VALUES (?)', '布'.repeat(10_000)))).toThrow('full')
})

test('a closed file holds everything; with the log of another it is refused and stays as it is', async () => {
  const path = join(folder, 'data.db')
  const db = new Database(path)
  db.create('CREATE TABLE IF NOT EXISTS pet (name TEXT); CREATE INDEX IF NOT EXISTS pet_name ON pet (name)')
  const write = (to: Database, count: number) =>
    to.transaction(() => {
      for (let i = 0; i < count; i++) to.run('INSERT INTO pet VALUES (?)', `${Math.random()} ${'喵'.repeat(100)}`)
    })
  write(db, 100)
  db.close()
  expect(await readdir(folder)).toEqual(['data.db'])
  const copy = await readFile(path)

  const later = new Database(path)
  write(later, 2000)
  later.get('PRAGMA wal_checkpoint(TRUNCATE)')
  write(later, 5)
  const other = join(folder, 'other.db')
  await copyFile(`${path}-wal`, `${other}-wal`)
  later.close()
  for (const bytes of [copy, Buffer.from('no database')]) {
    await writeFile(other, bytes)
    expect(() => new Database(other)).toThrow(Damaged)
    expect(await readFile(other)).toEqual(bytes)
  }
})
