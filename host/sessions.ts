import { randomBytes } from 'node:crypto'
import type { Session } from './context'
import type { Database } from './database'

export const sessionTables = `
CREATE TABLE IF NOT EXISTS session (
  token TEXT PRIMARY KEY,
  user_id INTEGER NOT NULL,
  family_id INTEGER,
  created_at INTEGER NOT NULL,
  ends_at INTEGER
) STRICT;
CREATE INDEX IF NOT EXISTS session_user ON session (user_id);
`

export const newToken = () => randomBytes(32).toString('base64url')

/** Signs an account in; with a family, as a guest of that family. */
export function openSession(db: Database, now: number, userId: number, familyId?: number) {
  const token = familyId ? `family:${newToken()}` : newToken()
  db.run(
    'INSERT INTO session (token, user_id, family_id, created_at) VALUES (?, ?, ?, ?)',
    token,
    userId,
    familyId ?? null,
    now,
  )
  return token
}

export function findSession(db: Database, now: number, token: string | undefined): Session | undefined {
  if (!token) return
  const row = db.get<{ user_id: number; family_id: number | null }>(
    'SELECT user_id, family_id FROM session WHERE token = ? AND (ends_at IS NULL OR ends_at > ?)',
    token,
    now,
  )
  return row && { token, userId: row.user_id, familyId: row.family_id ?? undefined }
}

/** Ends a session now, or leaves it some time for requests that are on their way. */
export function endSession(db: Database, token: string, at: number) {
  db.run('UPDATE session SET ends_at = ? WHERE token = ?', at, token)
}
