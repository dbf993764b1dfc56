import type { Excretion, Play, RecordKind, Slot, Visit } from '../../api/diary'
import { Refusal } from '../core/context'
import type { Database } from '../core/database'
import { join, shareRecord, shareTables, withdrawShares } from './shares'

export const recordTables = `
CREATE TABLE IF NOT EXISTS record (
  -- Never used again, so that nothing sent late can meet another record.
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  petid INTEGER NOT NULL REFERENCES pet ON DELETE CASCADE,
  kind TEXT NOT NULL,
  -- Unix seconds. Kinds without a time of day hold the day itself, YYYYMMDD: far below any such second.
  at INTEGER NOT NULL,
  -- Set where a pet can have only one of a kind at a time: the vaccine, the sort of care, nothing ('') for a weight.
  name TEXT,
  entry_id TEXT,
  content TEXT NOT NULL,
  photos TEXT NOT NULL,
  updated_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS record_kind ON record (petid, kind, at);
CREATE INDEX IF NOT EXISTS record_at ON record (petid, at, kind);
CREATE UNIQUE INDEX IF NOT EXISTS record_name ON record (petid, kind, at, name) WHERE name IS NOT NULL;
-- One entry can name several things.
DROP INDEX IF EXISTS record_entry;
CREATE UNIQUE INDEX IF NOT EXISTS record_sent ON record (entry_id, petid, kind, ifnull(name, ''))
  WHERE entry_id IS NOT NULL;
${shareTables}`

/** What a record says, beside its time and its photos. */
export interface Contents {
  eat: Slot[]
  drink: Slot[]
  health: Slot[]
  medication: Slot[]
  treatment: Visit
  playplay: Play
  pupuniao: Excretion
  /** A remark. */
  cleaningcare: string
  cleaningdisinf: string
  insectrepellent: null
  vaccinum: null
  /** Kilograms. */
  weight: number
}

const datedKinds = new Set<RecordKind>(['cleaningcare', 'cleaningdisinf', 'insectrepellent', 'vaccinum'])
export const isDated = (kind: RecordKind) => datedKinds.has(kind)

export type NewRecord = {
  [K in RecordKind]: {
    petid: number
    kind: K
    at: number
    name?: string
    /** Of a record that was taken out and comes back changed: it keeps its place among those of its day. */
    id?: number
    /** The caller's own key: a record saved again under it is changed, not doubled. */
    entryId?: string
    content: Contents[K]
    /** Paths. */
    photos?: string[]
  }
}[RecordKind]

export interface StoredRecord<K extends RecordKind> {
  id: number
  at: number
  name: string
  content: Contents[K]
  photos: string[]
  updated_at: number
}

/**
 * Takes back what an entry said before it is written anew. Records that have an id of their own stay where they are
 * still wanted, and are brought up to date.
 */
export function withdraw(
  db: Database,
  owner: number,
  { kind, entryId, petids }: { kind: RecordKind; entryId: string; petids: number[] },
) {
  withdrawShares(db, owner, kind, entryId)
  db.run(
    `DELETE FROM record WHERE entry_id = ? AND kind = ? AND petid IN (SELECT petid FROM pet WHERE owner_id = ?)
      AND (name IS NOT NULL OR petid NOT IN (SELECT value FROM json_each(?)))`,
    entryId,
    kind,
    owner,
    JSON.stringify(petids),
  )
}

const MOST_PHOTOS = 3
/** As long as the forms let a remark be. */
const LONGEST_REMARK = 200

/** Adds a record, or brings the one up to date that it repeats. */
export function saveRecord(db: Database, now: number, record: NewRecord) {
  const { petid, kind, at, name } = record
  const before = name === undefined ? undefined : findRecord(db, { petid, kind, at, name })
  if (before) {
    const photos = [...new Set([...before.photos, ...(record.photos ?? [])])]
    const content = join(before.content, record.content)
    if (photos.length > MOST_PHOTOS)
      throw new Refusal(`当天的“${name}”已有${before.photos.length}张照片，最多${MOST_PHOTOS}张`)
    if (typeof content === 'string' && content !== before.content && content.length > LONGEST_REMARK)
      throw new Refusal(`当天的“${name}”已有备注，加起来不能超过${LONGEST_REMARK}个字`)
    shareRecord(db, before, record)
    changeRecord(db, now, { petid, kind, id: before.id }, { content, photos })
    return
  }
  db.run(
    `INSERT INTO record (id, petid, kind, at, name, entry_id, content, photos, updated_at)
    VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)
    ON CONFLICT (entry_id, petid, kind, ifnull(name, '')) WHERE entry_id IS NOT NULL
    DO UPDATE SET at = excluded.at, content = excluded.content, photos = excluded.photos, updated_at = excluded.updated_at`,
    record.id ?? null,
    petid,
    kind,
    at,
    name ?? null,
    record.entryId ?? null,
    JSON.stringify(record.content),
    JSON.stringify(record.photos ?? []),
    now,
  )
}

interface Named {
  petid: number
  kind: RecordKind
  at: number
  name: string
}
/** How a caller names a record: by its id, or by its time and what makes it the only one there. */
export type Which = { petid: number; kind: RecordKind; id: number } | Named

const which = (record: Which) =>
  'id' in record
    ? ([`petid = ? AND kind = ? AND id = ?`, [record.petid, record.kind, record.id]] as const)
    : ([`petid = ? AND kind = ? AND at = ? AND name = ?`, [record.petid, record.kind, record.at, record.name]] as const)

/** Changes what is given and leaves the rest. Answers whether there is such a record. */
export function changeRecord<K extends RecordKind>(
  db: Database,
  now: number,
  record: Which & { kind: K },
  changes: { at?: number; content?: Contents[K]; photos?: string[] },
) {
  const [where, values] = which(record)
  // A record moved onto another of its name takes that one's place.
  const { changes: changed } = db.run(
    `UPDATE OR REPLACE record SET at = coalesce(?, at), content = coalesce(?, content), photos = coalesce(?, photos),
      updated_at = ? WHERE ${where}`,
    changes.at ?? null,
    changes.content === undefined ? null : JSON.stringify(changes.content),
    changes.photos ? JSON.stringify(changes.photos) : null,
    now,
    ...values,
  )
  return changed > 0
}

/** Answers whether there was such a record. */
export function removeRecord(db: Database, record: Which) {
  const [where, values] = which(record)
  return db.run(`DELETE FROM record WHERE ${where}`, ...values).changes > 0
}

const columns = 'id, at, name, content, photos, updated_at'

const toRecord = <K extends RecordKind>(row: Record<'content' | 'photos', string>) =>
  ({ ...row, content: JSON.parse(row.content), photos: JSON.parse(row.photos) }) as StoredRecord<K>

export function findRecord<K extends RecordKind>(db: Database, record: Which & { kind: K }) {
  const [where, values] = which(record)
  const row = db.get<Record<'content' | 'photos', string>>(`SELECT ${columns} FROM record WHERE ${where}`, ...values)
  return row && toRecord<K>(row)
}

const PAGE = 50

/**
 * The newest records of a kind from one time up to, but not including, another.
 * A page may grow so that it never ends in the middle of a second or day: whoever goes on from its last time
 * misses none and meets none twice, whatever was added meanwhile.
 */
export function readPage<K extends RecordKind>(
  db: Database,
  record: { petid: number; kind: K; from: number; before: number; name?: string },
) {
  const where = `petid = ? AND kind = ? AND at >= ? AND at < ? ${record.name ? 'AND name = ?' : ''}`
  const between = (from: number, before: number) =>
    [record.petid, record.kind, from, before, ...(record.name ? [record.name] : [])] as const

  const full =
    record.kind !== 'weight' &&
    db.get<{ at: number }>(
      `SELECT at FROM record WHERE ${where} ORDER BY at DESC LIMIT 1 OFFSET ${PAGE - 1}`,
      ...between(record.from, record.before),
    )
  const last = full ? full.at : record.from
  const rows = db.all<Record<'content' | 'photos', string>>(
    `SELECT ${columns} FROM record WHERE ${where} ORDER BY at DESC, id DESC`,
    ...between(last, record.before),
  )
  return {
    records: rows.map(toRecord<K>),
    more: !!db.get(`SELECT 1 FROM record WHERE ${where} LIMIT 1`, ...between(record.from, last)),
  }
}

/**
 * When the last record of a kind before some time was written that holds all of some words, or the first. Of a diary that
 * is years long nothing else is read.
 */
export function timeWith(
  db: Database,
  { petid, kind, words, before = 1e11 }: { petid: number; kind: RecordKind; words: readonly string[]; before?: number },
  which: 'first' | 'last' = 'last',
) {
  const held = words.map(() => `AND instr(${isDated(kind) ? 'name' : 'content'}, ?)`).join(' ')
  return db.get<{ at: number }>(
    `SELECT at FROM record WHERE petid = ? AND kind = ? AND at < ? ${held} ORDER BY at ${which === 'last' ? 'DESC' : ''} LIMIT 1`,
    petid,
    kind,
    before,
    ...words,
  )?.at
}

/** All records of a kind from one time up to, but not including, another, the oldest first. */
export const readAll = <K extends RecordKind>(
  db: Database,
  { petid, kind, from, before }: { petid: number; kind: K; from: number; before: number },
) =>
  db
    .all<Record<'content' | 'photos', string>>(
      `SELECT ${columns} FROM record WHERE petid = ? AND kind = ? AND at >= ? AND at < ? ORDER BY at, id`,
      petid,
      kind,
      from,
      before,
    )
    .map(toRecord<K>)
