import type { Events } from '../../api/messages'
import type { Database } from '../core/database'

export const eventTables = `
-- What somebody hears of, for as long as their phones may ask.
CREATE TABLE IF NOT EXISTS community_event (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  -- Whoever did it. Their name and picture are added when it is read.
  actor_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  type TEXT NOT NULL,
  -- JSON; pictures by their path.
  payload TEXT NOT NULL,
  -- Names what is told once, however often it is done.
  once TEXT UNIQUE,
  -- Seconds since 1970.
  create_ts INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS community_event_account ON community_event (account_id, id);
CREATE INDEX IF NOT EXISTS community_event_actor ON community_event (actor_id);
`

/** Likes, collects and follows can be taken back and done again. */
const toldOnce: ReadonlySet<keyof Events> = new Set(['new_feed_like', 'new_feed_collect', 'new_follow_user'])
/** These keep the phones of one person in step, too. */
const ownToo: ReadonlySet<keyof Events> = new Set(['new_dm', 'dm_read'])

interface Happening<Type extends keyof Events> {
  to: number
  by: number
  type: Type
  payload: Events[Type]
  /** The id of what was said, which can be said again in other words. */
  said?: number | string
}

/** Lets somebody hear of what somebody did. */
export function notify<Type extends keyof Events>(
  { db, now }: { db: Database; now: number },
  { to, by, type, payload, said }: Happening<Type>,
) {
  if (to === by && !ownToo.has(type)) return
  const text = JSON.stringify(payload)
  const what = said ?? (toldOnce.has(type) ? text : undefined)
  db.run(
    `INSERT INTO community_event (account_id, actor_id, type, payload, once, create_ts) VALUES (?, ?, ?, ?, ?, ?)
     ON CONFLICT (once) DO UPDATE SET payload = excluded.payload`,
    to,
    by,
    type,
    text,
    what === undefined ? null : JSON.stringify([to, by, type, what]),
    Math.floor(now / 1000),
  )
}
