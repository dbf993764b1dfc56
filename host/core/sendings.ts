import type { Database } from './database'

export const sendingTables = `
-- The newest sending of each entry.
CREATE TABLE IF NOT EXISTS sending (
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  entry_id TEXT NOT NULL,
  revision INTEGER NOT NULL,
  PRIMARY KEY (owner_id, entry_id)
) STRICT, WITHOUT ROWID;
`

export interface Sent {
  entry_id?: string
  revision?: number
}

/** Whether nothing newer was sent of an entry. What was held up on its way undoes nothing, not even a deletion. */
export const isNewest = (db: Database, owner: number, { entry_id, revision }: Sent) =>
  entry_id === undefined ||
  revision === undefined ||
  db.run(
    `INSERT INTO sending (owner_id, entry_id, revision) VALUES (?, ?, ?)
     ON CONFLICT DO UPDATE SET revision = excluded.revision WHERE excluded.revision > revision`,
    owner,
    entry_id,
    revision,
  ).changes > 0
