import { createHash, randomBytes } from 'node:crypto'
import type { Session } from './context'
import type { Database } from './database'

export const sessionTables = `
CREATE TABLE IF NOT EXISTS family (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  name TEXT NOT NULL,
  created_at INTEGER NOT NULL
) STRICT;
CREATE TABLE IF NOT EXISTS session (
  -- A hash: whoever reads the file can't use what it holds.
  token TEXT PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  family_id INTEGER REFERENCES family ON DELETE CASCADE,
  created_at INTEGER NOT NULL,
  ends_at INTEGER
) STRICT;
CREATE INDEX IF NOT EXISTS session_account ON session (account_id);
`

const hash = (token: string) => createHash('sha256').update(token).digest('base64url')

/** Signs an account in; with a family, into the pets that the family's owner shares. */
export function openSession(db: Database, now: number, accountId: number, familyId?: number) {
  db.run('DELETE FROM session WHERE ends_at <= ?', now)
  const token = (familyId ? 'family:' : '') + randomBytes(32).toString('base64url')
  db.run(
    'INSERT INTO session (token, account_id, family_id, created_at) VALUES (?, ?, ?, ?)',
    hash(token),
    accountId,
    familyId ?? null,
    now,
  )
  return token
}

export function findSession(db: Database, now: number, token: unknown): Session | undefined {
  if (typeof token !== 'string' || !token) return
  const row = db.get<{ account_id: number; family_id: number | null; owner_id: number | null }>(
    `SELECT account_id, family_id, owner_id FROM session LEFT JOIN family ON family.id = family_id
     WHERE token = ? AND (ends_at IS NULL OR ends_at > ?)`,
    hash(token),
    now,
  )
  if (!row) return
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

/** Ends a session at a time: now, or a little later for requests that are on their way. */
export function endSession(db: Database, token: string, at: number) {
  db.run('UPDATE session SET ends_at = min(coalesce(ends_at, ?1), ?1) WHERE token = ?2', at, hash(token))
}
