import type { RecordKind } from '../../api/diary'
import type { Database } from '../core/database'
import type { Contents, NewRecord, StoredRecord } from './records'

// Some records are shared by the entries that wrote them. Each of those can still be corrected alone.

export const shareTables = `
-- What each entry said of such a record.
CREATE TABLE IF NOT EXISTS record_share (
  record_id INTEGER NOT NULL REFERENCES record ON DELETE CASCADE,
  -- '' where the caller gave none.
  entry_id TEXT NOT NULL,
  remark TEXT NOT NULL,
  photos TEXT NOT NULL,
  PRIMARY KEY (record_id, entry_id)
) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS record_share_entry ON record_share (entry_id);
`

/** What is done twice a day stands in one record: the second remark follows the first. */
export function join(before: Contents[RecordKind], added: Contents[RecordKind]) {
  if (typeof before !== 'string' || typeof added !== 'string') return added
  if (!added || added === '无' || before.includes(added)) return before
  return !before || before === '无' ? added : `${before}；${added}`
}

/** Notes what an entry says of a record that is there already, and at first what that one says. */
export function shareRecord(
  db: Database,
  before: StoredRecord<RecordKind>,
  { entryId = '', content, photos = [] }: NewRecord,
) {
  const note = (entry: string, said: Contents[RecordKind], pictures: string[]) =>
    db.run(
      'INSERT OR REPLACE INTO record_share VALUES (?, ?, ?, ?)',
      before.id,
      entry,
      typeof said === 'string' && said !== '无' ? said : '',
      JSON.stringify(pictures),
    )
  if (!db.get('SELECT 1 FROM record_share WHERE record_id = ?', before.id)) {
    const first = db.get<{ entry_id: string | null }>('SELECT entry_id FROM record WHERE id = ?', before.id)
    note(first?.entry_id ?? '', before.content, before.photos)
  }
  if (entryId) note(entryId, content, photos)
  // From now on it belongs to more than one entry.
  db.run('UPDATE record SET entry_id = NULL WHERE id = ?', before.id)
}

/** Takes back what an entry said of the records that it shares with others. */
export function withdrawShares(db: Database, owner: number, kind: RecordKind, entryId: string) {
  const shares = db.all<{ id: number; remark: string; photos: string }>(
    `SELECT record.id, share.remark, share.photos FROM record_share AS share JOIN record ON record.id = share.record_id
     WHERE share.entry_id = ? AND kind = ? AND petid IN (SELECT petid FROM pet WHERE owner_id = ?)`,
    entryId,
    kind,
    owner,
  )
  for (const share of shares) withdrawShare(db, entryId, share)
}

/** What others said of the record stays, and the record with it. */
function withdrawShare(db: Database, entryId: string, share: { id: number; remark: string; photos: string }) {
  db.run('DELETE FROM record_share WHERE record_id = ? AND entry_id = ?', share.id, entryId)
  const others = db.all<{ remark: string; photos: string }>(
    'SELECT remark, photos FROM record_share WHERE record_id = ?',
    share.id,
  )
  if (!others.length) return db.run('DELETE FROM record WHERE id = ?', share.id)
  const row = db.get<Record<'content' | 'photos', string>>('SELECT content, photos FROM record WHERE id = ?', share.id)!
  const content = JSON.parse(row.content) as Contents[RecordKind]
  const photos = JSON.parse(row.photos) as string[]
  const isTheirs = (photo: string) => others.some(other => (JSON.parse(other.photos) as string[]).includes(photo))
  const gone = (JSON.parse(share.photos) as string[]).filter(photo => !isTheirs(photo))
  const said = typeof content === 'string' && share.remark && !others.some(({ remark }) => remark === share.remark)
  const rest = said ? `；${content}；`.replace(`；${share.remark}；`, '；').slice(1, -1) || '无' : content
  db.run(
    'UPDATE record SET content = ?, photos = ? WHERE id = ?',
    JSON.stringify(rest),
    JSON.stringify(photos.filter(photo => !gone.includes(photo))),
    share.id,
  )
}
