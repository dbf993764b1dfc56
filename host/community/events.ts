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

/** What there is to hear of, and what belongs to it beside who did it and when. */
export interface Events {
  new_feed_like: { feed_id: string }
  new_feed_collect: { feed_id: string }
  new_feed_comment: { feed_id: string; text: string }
  new_feed_comment_resp: { feed_id: string; text: string }
  new_follow_user: object
  /** `target_unique_id` in what tells the sender's own phones of it. */
  new_dm: { text: string; pic_url_list: string[]; message_id: string; target_unique_id?: string }
  dm_read: { target_unique_id: string }
}

/** Likes, collects and follows can be taken back and done again. */
const toldOnce: ReadonlySet<keyof Events> = new Set(['new_feed_like', 'new_feed_collect', 'new_follow_user'])
/** These keep the phones of one person in step, too. */
const ownToo: ReadonlySet<keyof Events> = new Set(['new_dm', 'dm_read'])

/** Lets somebody hear of what somebody did. */
export function notify<Type extends keyof Events>(
  { db, now }: { db: Database; now: number },
  { to, by, type, payload }: { to: number; by: number; type: Type; payload: Events[Type] },
) {
  if (to === by && !ownToo.has(type)) return
  const said = JSON.stringify(payload)
  db.run(
    `INSERT INTO community_event (account_id, actor_id, type, payload, once, create_ts) VALUES (?, ?, ?, ?, ?, ?)
     ON CONFLICT (once) DO NOTHING`,
    to,
    by,
    type,
    said,
    toldOnce.has(type) ? JSON.stringify([to, by, type, said]) : null,
    Math.floor(now / 1000),
  )
}
