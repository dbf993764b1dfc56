import { createHash, randomBytes } from 'node:crypto'
import type { Session } from './context'
import type { Database } from './database'

export const sessionTables = `
CREATE TABLE IF NOT EXISTS session (
  -- A hash: whoever reads the file can't use what it holds.
  token TEXT PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  family_id INTEGER REFERENCES family ON DELETE CASCADE,
  created_at INTEGER NOT NULL,
  ends_at INTEGER,
  used_at INTEGER,
  -- The credential in whose place this one comes.
  replaces TEXT
) STRICT;
CREATE INDEX IF NOT EXISTS session_account ON session (account_id);
`

const DAY = 24 * 60 * 60_000
/** A credential that nobody uses for so long ends. */
const UNUSED = 182 * DAY
/** How long a replaced credential still works, for requests on their way and for other tabs. */
const GRACE = 10 * 60_000

const hash = (token: string) => createHash('sha256').update(token).digest('base64url')

/** Signs an account in; with a family, into the pets that the family's owner shares. */
export function openSession(db: Database, now: number, accountId: number, familyId?: number) {
  db.run('DELETE FROM session WHERE ends_at <= ? OR used_at <= ?', now, now - UNUSED)
  const token = (familyId ? 'family:' : '') + randomBytes(32).toString('base64url')
  db.run(
    'INSERT INTO session (token, account_id, family_id, created_at, used_at) VALUES (?, ?, ?, ?, ?)',
    hash(token),
    accountId,
    familyId ?? null,
    now,
    now,
  )
  return token
}

/** A new credential for a session. The old one goes on until the new one has arrived and is used. */
export function renewSession(db: Database, now: number, { accountId, token }: Session) {
  const next = openSession(db, now, accountId)
  db.run('UPDATE session SET replaces = ? WHERE token = ?', hash(token), hash(next))
  return next
}

interface Row {
  account_id: number
  family_id: number | null
  owner_id: number | null
  used_at: number | null
  replaces: string | null
}

export function findSession(db: Database, now: number, token: unknown): Session | undefined {
  if (typeof token !== 'string' || !token) return
  const key = hash(token)
  const row = db.get<Row>(
    `SELECT account_id, family_id, owner_id, used_at, replaces FROM session LEFT JOIN family ON family.id = family_id
     WHERE token = ? AND (ends_at IS NULL OR ends_at > ?) AND (used_at IS NULL OR used_at > ?)`,
    key,
    now,
    now - UNUSED,
  )
  if (!row) return
  db.ifRoom(() => {
    if (row.replaces) end(db, row.replaces, now + GRACE)
    // To the day is enough.
    if (row.replaces || !row.used_at || row.used_at <= now - DAY)
      db.run('UPDATE session SET used_at = ?, replaces = NULL WHERE token = ?', now, key)
  })
  return {
    token,
    accountId: row.account_id,
    userId: row.owner_id ?? row.account_id,
    familyId: row.family_id ?? undefined,
  }
}

/** Ends every session of an account but one. */
export function endSessions(db: Database, accountId: number, except = '') {
  db.run('DELETE FROM session WHERE account_id = ? AND token <> ?', accountId, hash(except))
}

const end = (db: Database, key: string, at: number) =>
  db.run('UPDATE session SET ends_at = min(coalesce(ends_at, ?1), ?1) WHERE token = ?2', at, key)

/** Ends a session at a time: now, or a little later for requests that are on their way. */
export const endSession = (db: Database, token: string, at: number) => void end(db, hash(token), at)
