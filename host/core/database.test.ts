import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { Database } from './database'

test('a file of an earlier version gets what it lacks and keeps what it holds', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-test-'))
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
  await rm(folder, { recursive: true })
})
