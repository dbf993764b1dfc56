import { isPromise } from 'node:util/types'
import { Refusal } from './context'
import type { Database } from './database'

export const sendingTables = `
-- The newest sending of each entry.
CREATE TABLE IF NOT EXISTS sending (
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  entry_id TEXT NOT NULL,
  revision INTEGER NOT NULL,
  -- Where one thing came of it: which kind of thing, and its id.
  kind TEXT,
  thing ANY,
  PRIMARY KEY (owner_id, entry_id)
) STRICT, WITHOUT ROWID;
-- What was answered to a call that changed something, by the key that it came with.
CREATE TABLE IF NOT EXISTS answered (
  key TEXT PRIMARY KEY,
  -- Missing where nobody was signed in.
  account_id INTEGER REFERENCES account ON DELETE CASCADE,
  answer TEXT NOT NULL,
  answered_at INTEGER NOT NULL
) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS answered_at ON answered (answered_at);
CREATE INDEX IF NOT EXISTS answered_account ON answered (account_id);
`

/** Whose things noted their entry themselves in earlier versions: their kind, owner and id. */
const earlier = {
  stock_item: ['stock item', 'owner_id', 'id'],
  ledger_entry: ['ledger entry', 'owner_id', 'id'],
  reminder: ['reminder', 'owner_id', 'task_uuid'],
  pet: ['pet', 'owner_id', 'petid'],
  health_plan: ['plan', '(SELECT owner_id FROM pet WHERE pet.petid = health_plan.petid)', 'plan_id'],
  address: ['address', 'account_id', 'address_id'],
  advice: ['advice', 'account_id', 'adv_id'],
}

/** After an update: what arrived before it, without its sender hearing of that, is known when it is sent again. */
export function renewSendings(db: Database) {
  for (const [table, [kind, owner, id]] of Object.entries(earlier))
    if (db.get("SELECT 1 FROM pragma_table_info(?) WHERE name = 'entry_id'", table))
      db.run(
        `INSERT INTO sending SELECT ${owner}, entry_id, 0, '${kind}', ${id} FROM ${table} WHERE entry_id IS NOT NULL
         ON CONFLICT DO UPDATE SET kind = excluded.kind, thing = excluded.thing WHERE kind IS NULL`,
      )
}

/** A phone that slept in the middle of a call may ask again when it wakes up. */
const REMEMBERED = 30 * 24 * 60 * 60_000

export interface Call {
  accountId?: number
  now: number
  /** Made by the caller, one for each time that something is to happen. */
  key?: string
  /** It changes nothing, and is answered where nothing can be noted, too. */
  notes?: boolean
}

/**
 * Has each call do its work once: sent again under its key, because an answer got lost, it gets the first answer. What is
 * refused leaves nothing behind, and may be tried again.
 */
export function callsOnce(db: Database) {
  const running = new Map<string, Promise<unknown>>()

  return async function once({ key, accountId, now, notes }: Call, work: () => unknown) {
    const whole = (work: () => unknown) => (notes ? work() : db.transaction(work))
    if (!key) return whole(work)
    const mine = `${accountId} ${key}`
    const before = db.get<{ answer: string }>(
      'SELECT answer FROM answered WHERE key = ? AND account_id IS ?',
      key,
      accountId ?? null,
    )
    if (before) return JSON.parse(before.answer) as unknown
    if (running.has(mine)) return running.get(mine)

    function remember(answer: unknown) {
      db.ifRoom(() => {
        db.run('DELETE FROM answered WHERE answered_at < ?', now - REMEMBERED)
        db.run('INSERT INTO answered VALUES (?, ?, ?, ?)', key!, accountId ?? null, JSON.stringify(answer), now)
      })
      return answer
    }
    const answer = whole(() => {
      const answer = work()
      return isPromise(answer) ? answer : remember(answer)
    })
    if (!isPromise(answer)) return answer
    const coming = answer.then(remember).finally(() => running.delete(mine))
    running.set(mine, coming)
    return coming
  }
}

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

interface Thing<Id> {
  /** Ids of one kind mean nothing among those of another. */
  kind: string
  /** Answers its id. */
  add: () => Id
  /** Brings it up to date. Answers whether it is still there. */
  change: (id: Id) => unknown
}

/**
 * Holds one thing for an entry, however often that is sent and whatever it says by then: as it was sent last. Answers the
 * thing's id.
 */
export function holdOne<Id extends string | number>(
  db: Database,
  owner: number,
  { entry_id, revision = 0 }: Sent,
  { kind, add, change }: Thing<Id>,
): Id {
  if (entry_id === undefined) return add()
  const sending = [owner, entry_id] as const
  const before = db.get<{ revision: number; kind: string | null; thing: Id }>(
    'SELECT revision, kind, thing FROM sending WHERE owner_id = ? AND entry_id = ?',
    ...sending,
  )
  const held = before?.kind === kind ? before.thing : undefined
  if (before && revision && revision <= before.revision) {
    if (held === undefined) throw new Refusal('内容不存在或已被删除', 404)
    return held
  }
  const id = held !== undefined && change(held) ? held : add()
  const newest = Math.max(revision, before?.revision ?? 0)
  db.run('INSERT OR REPLACE INTO sending VALUES (?, ?, ?, ?, ?)', ...sending, newest, kind, id)
  return id
}
