/*
 * Lets accounts like, collect and report feeds. Likes and collects share one shape, so marks
 * drives both: its keys name the tables, its values the events. Giving a mark goes from put, which
 * checks the caller and the feed, to putMark, which writes and tells the author, while take just
 * deletes. Reports are stored and tell nobody.
 */
import type { community } from '../../api/community'
import type { Context, Handlers } from '../core/context'
import { notify } from './events'
import { expectFeed, type FeedKey } from './feeds'
import { expectMe } from './people'

const marks = { feed_like: 'new_feed_like', feed_collect: 'new_feed_collect' } as const
/**
 * Limits the table names that putMark and take write into their SQL to the keys above.
 */
type Mark = keyof typeof marks

/**
 * A key added to marks gets its table and index here.
 */
export const markTables = `${Object.keys(marks)
  .map(
    name => `
CREATE TABLE IF NOT EXISTS ${name} (
  feed_id INTEGER NOT NULL REFERENCES feed ON DELETE CASCADE,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  PRIMARY KEY (feed_id, account_id)
) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS ${name}_account ON ${name} (account_id);`,
  )
  .join('')}
-- For the people who run the host.
CREATE TABLE IF NOT EXISTS feed_report (
  feed_id INTEGER NOT NULL REFERENCES feed ON DELETE CASCADE,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  reason TEXT NOT NULL,
  create_ts INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS feed_report_feed ON feed_report (feed_id);
CREATE INDEX IF NOT EXISTS feed_report_account ON feed_report (account_id);
`

/** The author hears of it. */
export function putMark(when: Pick<Context, 'db' | 'now'>, by: number, mark: Mark, { id, author_id }: FeedKey) {
  when.db.run(`INSERT OR IGNORE INTO ${mark} VALUES (?, ?)`, id, by)
  // Runs for a repeated mark too. For these types notify takes the payload as part of the key that
  // keeps an event single, so the payload may hold nothing that varies, such as a time, or each
  // repeat would be told anew.
  notify(when, { to: author_id, by, type: marks[mark], payload: { feed_id: String(id) } })
}

function put(context: Context, mark: Mark, { feed_id, user_unique_id }: Record<'feed_id' | 'user_unique_id', string>) {
  expectMe(context, user_unique_id)
  putMark(context, context.user.accountId, mark, expectFeed(context, feed_id))
  return {}
}

/**
 * Doesn't ask whether the feed can still be seen, so a mark can be taken back after its author has
 * hidden it. The event already told stays.
 */
function take({ db, user }: Context, mark: Mark, feedId: string) {
  db.run(`DELETE FROM ${mark} WHERE feed_id = ? AND account_id = ?`, feedId, user.accountId)
  return {}
}

export const markHandlers = {
  '/community/feed_like': (body, context) => put(context, 'feed_like', body),
  '/community/del_feed_like': ({ feed_id }, context) => take(context, 'feed_like', feed_id),
  '/community/feed_collect': (body, context) => put(context, 'feed_collect', body),
  '/community/del_feed_collect': ({ feed_id }, context) => take(context, 'feed_collect', feed_id),

  '/community/feed_report'({ feed_id, user_unique_id, comment_text }, context) {
    expectMe(context, user_unique_id)
    const { db, now, user } = context
    const { id } = expectFeed(context, feed_id)
    // The table has no primary key of feed and account, so each report by the same account adds a
    // row.
    db.run('INSERT INTO feed_report VALUES (?, ?, ?, ?)', id, user.accountId, comment_text, Math.floor(now / 1000))
    return {}
  },
} satisfies Partial<Handlers<typeof community>>
