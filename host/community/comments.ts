/*
 * Keeps what is said below feeds: comments, replies to them, and likes of comments. Whoever writes
 * passes expectMe first, then expectFeed or expectComment, so that nothing hangs below a feed the
 * caller may not see. Comments and replies then go through holdOne, which calls back into
 * addComment or addReply to add a row or reword one; both write with put and tell the author above
 * through notify. Reading goes by id, page by page, with the last id as the token for the next
 * page.
 */
import type { community, CommentReply } from '../../api/community'
import { Refusal, type Context, type Handlers } from '../core/context'
import { before, LIMIT, pageOf } from '../core/paging'
import { holdOne } from '../core/sendings'
import { notify } from './events'
import { expectFeed, feedOf, type FeedKey } from './feeds'
import { expectMe } from './people'

export const commentTables = `
CREATE TABLE IF NOT EXISTS feed_comment (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  feed_id INTEGER NOT NULL REFERENCES feed ON DELETE CASCADE,
  author_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  text TEXT NOT NULL,
  create_ts INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS feed_comment_feed ON feed_comment (feed_id, id);
CREATE INDEX IF NOT EXISTS feed_comment_author ON feed_comment (author_id);
CREATE TABLE IF NOT EXISTS feed_reply (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  comment_id INTEGER NOT NULL REFERENCES feed_comment ON DELETE CASCADE,
  author_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  text TEXT NOT NULL,
  create_ts INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS feed_reply_comment ON feed_reply (comment_id, id);
CREATE INDEX IF NOT EXISTS feed_reply_author ON feed_reply (author_id);
CREATE TABLE IF NOT EXISTS comment_like (
  comment_id INTEGER NOT NULL REFERENCES feed_comment ON DELETE CASCADE,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  PRIMARY KEY (comment_id, account_id)
) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS comment_like_account ON comment_like (account_id);
`

/**
 * What a reply needs of its comment: author_id is who hears of it, feed_id goes into what they
 * hear.
 */
interface CommentKey {
  id: number
  feed_id: number
  author_id: number
}

interface Row {
  id: number
  text: string
  create_ts: number
  nickname: string
  avatar: string
  unique_random_id: string
}

/**
 * The part that comments and replies have in common. Names and pictures come from the account as
 * it is now, not as it was when the words were written.
 */
const saidBy = ({ address }: Context, { text, create_ts, nickname, avatar, unique_random_id }: Row) => ({
  text,
  user_avatar: address(avatar),
  user_nickname: nickname,
  user_unique_id: unique_random_id,
  create_ts,
})

/** A comment below a feed that the caller may see. */
function expectComment(context: Context, feedId: string, commentId: string) {
  // expectFeed runs while the arguments are put together, so a hidden feed is refused before any
  // comment is looked for. Asking for feed_id as well keeps a comment's id from being used
  // together with a feed it doesn't belong to.
  const found = context.db.get<CommentKey>(
    'SELECT id, feed_id, author_id FROM feed_comment WHERE id = ? AND feed_id = ?',
    commentId,
    expectFeed(context, feedId).id,
  )
  if (!found) throw new Refusal('评论不存在或已删除', 404)
  return found
}

/**
 * Just the database and the time, so that addComment and addReply can be called with an author's
 * id and without the context of a request.
 */
type When = Pick<Context, 'db' | 'now'>
type Said = { id?: number; text: string }

/** Answers its id. With one it is there already, and says something else now. */
function put({ db, now }: When, table: 'feed_comment' | 'feed_reply', by: number, to: number, { id, text }: Said) {
  // The two tables differ in this column alone, which names what the row hangs below. Table and
  // column come from literals in the code, and what people write is bound.
  const below = table === 'feed_comment' ? 'feed_id' : 'comment_id'
  if (id === undefined)
    return db.run(
      `INSERT INTO ${table} (${below}, author_id, text, create_ts) VALUES (?, ?, ?, ?)`,
      to,
      by,
      text,
      Math.floor(now / 1000),
    ).id
  // Answers 0 if the row is gone, which callers take as nothing said. create_ts stays as it was,
  // so other words don't make a comment newer.
  return db.run(`UPDATE ${table} SET ${below} = ?, text = ? WHERE id = ?`, to, text, id).changes && id
}

/** The author of the feed hears of it. */
export function addComment(when: When, by: number, feed: FeedKey, said: Said): CommentKey {
  // With an id of 0 nobody is told, since there is no row to tell of. The id also goes to notify
  // as said: the first time adds an event, and the same id again replaces the words in that event.
  const id = put(when, 'feed_comment', by, feed.id, said)
  const payload = { feed_id: String(feed.id), text: said.text }
  if (id) notify(when, { to: feed.author_id, by, type: 'new_feed_comment', payload, said: id })
  return { id, feed_id: feed.id, author_id: by }
}

/** The author of the comment hears of it. */
export function addReply(when: When, by: number, comment: CommentKey, said: Said) {
  // Works as addComment does, one level down: the one told is whoever wrote the comment, not the
  // author of the feed.
  const id = put(when, 'feed_reply', by, comment.id, said)
  const payload = { feed_id: String(comment.feed_id), text: said.text }
  if (id) notify(when, { to: comment.author_id, by, type: 'new_feed_comment_resp', payload, said: id })
  return id
}

export const commentHandlers = {
  // Newest first, so that whoever has just written finds it at once.
  '/community/get_feed_msgs'({ feed_id, last_comment_id }, context) {
    const feed_msg = feedOf(context, feed_id)
    // A feed that is missing or hidden gives an empty page here instead of a refusal, unlike the
    // paths that go through expectFeed.
    if (!feed_msg) return { comments: [], has_next: 0, last_comment_id: '' }
    // Only named columns are taken from account. With account.* its id would clash with that of
    // the comment, which serves as comment_id and as the token.
    const rows = context.db.all<Row & { liked: 0 | 1 }>(
      `SELECT feed_comment.*, nickname, avatar, unique_random_id,
         EXISTS (SELECT 1 FROM comment_like WHERE comment_id = feed_comment.id AND account_id = ?) AS liked
       FROM feed_comment JOIN account ON account.id = author_id
       WHERE feed_id = ? AND feed_comment.id < ? ORDER BY feed_comment.id DESC LIMIT ${LIMIT}`,
      context.user.accountId,
      feed_id,
      before(last_comment_id),
    )
    const { shown, has_next, last_token } = pageOf(rows, row => row.id)
    const comments = shown.map(row => ({ comment_id: String(row.id), ...saidBy(context, row), is_like: row.liked }))
    return { feed_msg, comments, has_next, last_comment_id: last_token }
  },

  // A conversation: what was said first comes first.
  '/community/get_feed_comment_resps'({ feed_id, comment_id, last_resp_id }, context) {
    const { id } = expectComment(context, feed_id, comment_id)
    // Runs upwards, so the token is a lower bound: after '12' come the replies from 13 on. A token
    // that is absent, empty or no number becomes 0, which is below all ids, and the page starts at
    // the first reply.
    const rows = context.db.all<Row>(
      `SELECT feed_reply.*, nickname, avatar, unique_random_id
       FROM feed_reply JOIN account ON account.id = author_id
       WHERE comment_id = ? AND feed_reply.id > ? ORDER BY feed_reply.id LIMIT ${LIMIT}`,
      id,
      Number(last_resp_id) || 0,
    )
    const { shown, has_next, last_token } = pageOf(rows, row => row.id)
    const comment_resp_list = shown.map((row): CommentReply => ({
      resp_id: String(row.id),
      comment_id: String(id),
      ...saidBy(context, row),
    }))
    return { comment_resp_list, has_next, last_resp_id: last_token }
  },

  '/community/feed_comment'({ feed_id, comment_text: text, user_unique_id, ...sent }, context) {
    expectMe(context, user_unique_id)
    const { accountId } = context.user
    const feed = expectFeed(context, feed_id)
    // Serves holdOne both ways: called without an id it adds a comment, called with one it rewords
    // that comment. The checks above have run by then, so a refused request gets as far as
    // neither.
    const say = (id?: number) => addComment(context, accountId, feed, { id, text }).id
    holdOne(context.db, accountId, sent, { kind: 'comment', add: say, change: say })
    return {}
  },
  '/community/feed_comment_resp'({ feed_id, comment_id, comment_text: text, user_unique_id, ...sent }, context) {
    expectMe(context, user_unique_id)
    const { accountId } = context.user
    const comment = expectComment(context, feed_id, comment_id)
    const say = (id?: number) => addReply(context, accountId, comment, { id, text })
    holdOne(context.db, accountId, sent, { kind: 'reply', add: say, change: say })
    return {}
  },

  '/community/feed_comment_like'({ feed_id, comment_id, user_unique_id }, context) {
    expectMe(context, user_unique_id)
    const { id } = expectComment(context, feed_id, comment_id)
    // A second like meets the primary key and is ignored, so the count can't grow by repeating it.
    // Unlike the like of a feed, this one tells nobody.
    context.db.run('INSERT OR IGNORE INTO comment_like VALUES (?, ?)', id, context.user.accountId)
    return {}
  },
  '/community/cancle_feed_comment_like'({ feed_id, comment_id, user_unique_id }, context) {
    expectMe(context, user_unique_id)
    const { id } = expectComment(context, feed_id, comment_id)
    // Without a like there is nothing to delete, and the answer is the same.
    context.db.run('DELETE FROM comment_like WHERE comment_id = ? AND account_id = ?', id, context.user.accountId)
    return {}
  },
} satisfies Partial<Handlers<typeof community>>
