/*
 * Stores feeds and shows them to those who may see them. The SQL pieces visible, place and columns
 * are shared by the queries, which is why ?1 has to be the caller's account id wherever they are
 * used. Lists run through list, a single feed through feedOf, and both turn rows into answers with
 * shownAs. Changes to a feed go through expectOwn, which builds on expectFeed, while publishing
 * goes through holdOne, so that the same entry sent again rewords its feed.
 */
import type { community, Feed, FeedPage, Film } from '../../api/community'
import { Refusal, type Context, type Handlers } from '../core/context'
import type { Value } from '../core/database'
import { before, LIMIT, pageOf } from '../core/paging'
import { holdOne } from '../core/sendings'
import { expectMe, isFollowing, personOf } from './people'

export const feedTables = `
CREATE TABLE IF NOT EXISTS feed (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  author_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  title TEXT NOT NULL,
  text TEXT NOT NULL,
  -- One a line.
  tags TEXT NOT NULL,
  -- JSON: the paths of pictures, or one film with the picture that stands for it.
  media TEXT NOT NULL,
  private INTEGER NOT NULL,
  pinned INTEGER NOT NULL DEFAULT 0,
  -- Milliseconds since 1970.
  created_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS feed_author ON feed (author_id);
`

/** Who sees a feed: everybody, or its author alone. ?1 is whoever asks. */
const visible = '(NOT private OR author_id = ?1)'
/** Pinned ones come before all others of their author, the newest of each first. */
const place = `(feed.id + pinned * ${2 ** 50})`

export interface FeedKey {
  id: number
  author_id: number
}

interface Row {
  id: number
  /**
   * The id of an unpinned feed, and 2 ** 50 more for a pinned one: feed 4, once pinned, has
   * 1125899906842628 and stands above every unpinned id below 2 ** 50. That is still under 2 **
   * 53, so a number in JavaScript holds it exactly.
   */
  place: number
  author_id: number
  title: string
  text: string
  media: string
  private: 0 | 1
  pinned: 0 | 1
  created_at: number
  nickname: string
  avatar: string
  unique_random_id: string
  likes: number
  collects: number
  comments: number
  liked: 0 | 1
  collected: 0 | 1
  followed: 0 | 1
}

/**
 * Both make subqueries tied to feed.id of the query around them. The tables belong to marks and
 * comments, which must have made them before a feed is read.
 */
const count = (table: string) => `(SELECT count(*) FROM ${table} WHERE feed_id = feed.id)`
const mine = (table: string) => `EXISTS (SELECT 1 FROM ${table} WHERE feed_id = feed.id AND account_id = ?1)`
/**
 * Holds the FROM as well, so users put SELECT before it and WHERE after it.
 */
const columns = `feed.*, ${place} AS place, nickname, avatar, unique_random_id,
  ${count('feed_like')} AS likes, ${count('feed_collect')} AS collects, ${count('feed_comment')} AS comments,
  ${mine('feed_like')} AS liked, ${mine('feed_collect')} AS collected,
  EXISTS (SELECT 1 FROM follow WHERE follower_id = ?1 AND followed_id = author_id) AS followed
  FROM feed JOIN account ON account.id = author_id`

/**
 * The database keeps paths, and address turns them into what the app can load. is_follow has a
 * third value: 2 marks the caller's own feed, where 0 and 1 say whether they follow its author.
 */
function shownAs({ address, user }: Context, row: Row): Feed {
  const media = JSON.parse(row.media) as (string | Film)[]
  return {
    feed_id: String(row.id),
    title: row.title,
    text: row.text,
    attachment: {
      pic_url_list: media.map(item =>
        typeof item === 'string' ? address(item) : { url: address(item.url), main_page: address(item.main_page) },
      ),
    },
    author_nickname: row.nickname,
    author_avatar: address(row.avatar),
    author_unique_id: row.unique_random_id,
    like_count: row.likes,
    comment_count: row.comments,
    collect_count: row.collects,
    is_like: row.liked,
    is_collect: row.collected,
    is_follow: row.author_id === user.accountId ? 2 : row.followed,
    is_top: row.pinned,
    visibility_type: row.private ? '私密' : '公开可见',
    create_ms: row.created_at,
  }
}

/** A page of what the caller may see. `which` and `order` are SQL of ours; values begin with ?3. */
function list(context: Context, token: string | undefined, which: string, order: string, ...values: Value[]): FeedPage {
  // The bound is strict, so the feed on which the last page ended doesn't come again. visible
  // applies whatever which says.
  const rows = context.db.all<Row>(
    `SELECT ${columns} WHERE ${visible} AND ${order} < ?2 AND ${which} ORDER BY ${order} DESC LIMIT ${LIMIT}`,
    context.user.accountId,
    before(token),
    ...values,
  )
  // The token must come from what the rows are ordered by. If a page by place ended on pinned feed
  // 4 and the token were just 4, the next one would skip the unpinned feeds from 5 on.
  const { shown, has_next, last_token } = pageOf(rows, row => (order === place ? row.place : row.id))
  return { feed_list: shown.map(row => shownAs(context, row)), has_next, next_token: last_token }
}

/**
 * For those who can do without the feed: if it is missing or hidden they get no feed, where
 * expectFeed would throw.
 */
export function feedOf(context: Context, feedId: string) {
  const row = context.db.get<Row>(`SELECT ${columns} WHERE ${visible} AND feed.id = ?2`, context.user.accountId, feedId)
  return row && shownAs(context, row)
}

/**
 * media holds paths as they are stored, not addresses.
 */
interface NewFeed extends Pick<Feed, 'title' | 'text' | 'visibility_type'> {
  tags: string[]
  media: (string | Film)[]
}

/**
 * The order is that of the columns in both addFeed's INSERT and push_feed's UPDATE, so all three
 * have to change together.
 */
const valuesOf = ({ title, text, tags, media, visibility_type }: NewFeed) =>
  [title, text, tags.join('\n'), JSON.stringify(media), visibility_type === '私密' ? 1 : 0] as const

export function addFeed({ db, now }: Pick<Context, 'db' | 'now'>, author: number, feed: NewFeed): FeedKey {
  const sql = 'INSERT INTO feed (title, text, tags, media, private, author_id, created_at) VALUES (?, ?, ?, ?, ?, ?, ?)'
  // now goes in as it is, in milliseconds, whereas comments and events store seconds.
  return { id: db.run(sql, ...valuesOf(feed), author, now).id, author_id: author }
}

/** The feed, for those who may see it. Others learn nothing of it, and can do nothing with it. */
export function expectFeed({ db, user }: Context, feedId: string) {
  const found = db.get<FeedKey>(`SELECT id, author_id FROM feed WHERE ${visible} AND id = ?2`, user.accountId, feedId)
  // The same refusal whether the feed doesn't exist or is hidden from the caller.
  if (!found) throw new Refusal('动态不存在或已删除', 404)
  return found
}

/**
 * Whoever can't see the feed gets 404 from expectFeed, and 403 is left for those who see it but
 * didn't write it. It answers the id, so it can stand among the arguments of an UPDATE, which then
 * doesn't run if it throws.
 */
function expectOwn(context: Context, feedId: string) {
  const { id, author_id } = expectFeed(context, feedId)
  if (author_id !== context.user.accountId) throw new Refusal('只能管理自己的动态', 403)
  return id
}

export const feedHandlers = {
  '/community/get_feed_public_page'({ unique_id, next_token }, context) {
    expectMe(context, unique_id)
    // Stricter than visible, which would let the caller's own private feeds into the public page.
    return list(context, next_token, 'NOT private', 'feed.id')
  },
  '/community/get_follow_feed_public_page'({ unique_id, next_token }, context) {
    expectMe(context, unique_id)
    const followed = 'NOT private AND author_id IN (SELECT followed_id FROM follow WHERE follower_id = ?1)'
    return list(context, next_token, followed, 'feed.id')
  },
  '/community/get_feed_public_page_cond': ({ search_text, next_token }, context) =>
    list(
      context,
      next_token,
      `NOT private AND instr(lower(title || char(10) || text || char(10) || tags), lower(?3))`,
      'feed.id',
      search_text,
    ),
  '/community/get_feed_user_common'({ unique_id, next_token }, context) {
    const { id, nickname, avatar } = personOf(context, unique_id)
    // Ordered by place, since pins count on the page of one author. Authors find their private
    // feeds here too, as visible lets those through.
    return {
      ...list(context, next_token, 'author_id = ?3', place, id),
      nickname,
      avatar: context.address(avatar),
      is_follow: isFollowing(context, id),
    }
  },

  '/community/push_feed'({ pic_url_list, author_unique_id, entry_id, revision, ...said }, context) {
    expectMe(context, author_unique_id)
    const { db, path, user } = context
    // Done before anything is stored, so a picture that path refuses leaves no feed behind.
    const media = pic_url_list.map(item =>
      typeof item === 'string' ? path(item) : { url: path(item.url), main_page: path(item.main_page) },
    )
    const feed = { ...said, media }
    const change = 'UPDATE feed SET title = ?, text = ?, tags = ?, media = ?, private = ? WHERE id = ?'
    const id = holdOne(
      db,
      user.accountId,
      { entry_id, revision },
      {
        kind: 'feed',
        add: () => addFeed(context, user.accountId, feed).id,
        // Leaves author, time and pin alone: a reworded feed keeps its place. It gives 0 if the
        // feed is gone.
        change: id => db.run(change, ...valuesOf(feed), id).changes,
      },
    )
    return { feed_id: String(id) }
  },

  '/community/edit_feed'({ feed_id, visibility_type }, context) {
    // Any value but 私密 makes the feed public.
    const hidden = visibility_type === '私密' ? 1 : 0
    context.db.run('UPDATE feed SET private = ? WHERE id = ?', hidden, expectOwn(context, feed_id))
    return {}
  },
  '/community/user_set_top_feed'({ feed_id, action }, context) {
    // action is stored as it comes, and place multiplies by it: 1 lifts the feed, 0 puts it back
    // in line.
    context.db.run('UPDATE feed SET pinned = ? WHERE id = ?', action, expectOwn(context, feed_id))
    return {}
  },
  '/community/del_feed'({ feed_id }, context) {
    // Where SQLite enforces foreign keys, the marks, reports and comments go with the feed, and
    // the replies and likes with the comments. Events don't refer to the feed and stay.
    context.db.run('DELETE FROM feed WHERE id = ?', expectOwn(context, feed_id))
    return {}
  },
} satisfies Partial<Handlers<typeof community>>
