import type { community, PeoplePage, Person } from '../../api/community'
import { accountById } from '../account/accounts'
import { Refusal, type Context, type Handlers } from '../core/context'
import { before, LIMIT, pageOf } from '../core/paging'
import { notify } from './events'

export const peopleTables = `
CREATE TABLE IF NOT EXISTS follow (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  follower_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  followed_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  UNIQUE (follower_id, followed_id)
) STRICT;
CREATE INDEX IF NOT EXISTS follow_followed ON follow (followed_id);
-- People who let nobody see whom they follow and who follows them.
CREATE TABLE IF NOT EXISTS closed_relations (
  account_id INTEGER PRIMARY KEY REFERENCES account ON DELETE CASCADE
) STRICT;
`

/** Refuses whoever speaks in the name of another. */
export function expectMe({ db, user }: Context, publicId: string) {
  if (accountById(db, user.accountId).unique_random_id !== publicId) throw new Refusal('用户信息不一致', 403)
}

export function personOf({ db }: Context, publicId: string) {
  const found = db.get<{ id: number; nickname: string; avatar: string }>(
    'SELECT id, nickname, avatar FROM account WHERE unique_random_id = ?',
    publicId,
  )
  if (!found) throw new Refusal('用户不存在', 404)
  return found
}

/** Answers whether that is new. */
export function follow(when: Pick<Context, 'db' | 'now'>, follower: number, followed: number) {
  const sql = 'INSERT INTO follow (follower_id, followed_id) VALUES (?, ?) ON CONFLICT DO NOTHING'
  const { changes } = when.db.run(sql, follower, followed)
  if (changes) notify(when, { to: followed, by: follower, type: 'new_follow_user', payload: {} })
  return changes > 0
}

export const isFollowing = ({ db, user }: Context, followed: number) =>
  db.get('SELECT 1 FROM follow WHERE follower_id = ? AND followed_id = ?', user.accountId, followed)
    ? (1 as const)
    : (0 as const)

type Row = Omit<Person, 'unique_id'> & { id: number; unique_random_id: string }

/** Newest first: those at the other end of somebody's rows. `only` is SQL of ours. */
function list(context: Context, id: number, [own, other]: [string, string], token?: string, only = ''): PeoplePage {
  const { db, user, address } = context
  const rows = db.all<Row>(
    `SELECT follow.id, unique_random_id, nickname, avatar,
       EXISTS (SELECT 1 FROM follow WHERE follower_id = ?1 AND followed_id = account.id) AS is_follow
     FROM follow JOIN account ON account.id = ${other}
     WHERE ${own} = ?2 AND follow.id < ?3 ${only} ORDER BY follow.id DESC LIMIT ${LIMIT}`,
    user.accountId,
    id,
    before(token),
  )
  const { shown, has_next, last_token } = pageOf(rows, row => row.id)
  const followers = shown.map(({ unique_random_id, nickname, avatar, is_follow }) => ({
    unique_id: unique_random_id,
    nickname,
    avatar: address(avatar),
    is_follow,
  }))
  return { followers, has_next, next_token: last_token }
}

function relations(context: Context, publicId: string, ends: [string, string], token?: string) {
  const { id } = personOf(context, publicId)
  if (id !== context.user.accountId && context.db.get('SELECT 1 FROM closed_relations WHERE account_id = ?', id))
    throw new Refusal('对方已设置隐私，无法查看', 71013)
  return list(context, id, ends, token)
}

export const peopleHandlers = {
  '/community/user_follow'({ unique_id, follow_unique_id }, context) {
    expectMe(context, unique_id)
    const { id } = personOf(context, follow_unique_id)
    if (id === context.user.accountId) throw new Refusal('不能关注自己')
    if (!follow(context, context.user.accountId, id)) throw new Refusal('已关注该用户', 71012)
    return {}
  },

  '/community/cancel_follow'({ unique_id, follow_unique_id }, context) {
    expectMe(context, unique_id)
    context.db.run(
      'DELETE FROM follow WHERE follower_id = ? AND followed_id = ?',
      context.user.accountId,
      personOf(context, follow_unique_id).id,
    )
    return {}
  },

  '/community/get_user_follows': ({ unique_id, next_token }, context) =>
    relations(context, unique_id, ['follower_id', 'followed_id'], next_token),

  '/community/get_user_fans': ({ unique_id, next_token }, context) =>
    relations(context, unique_id, ['followed_id', 'follower_id'], next_token),

  '/community/get_mutual_users'({ unique_id, next_token }, context) {
    expectMe(context, unique_id)
    const back = 'AND EXISTS (SELECT 1 FROM follow WHERE follower_id = account.id AND followed_id = ?1)'
    return list(context, context.user.accountId, ['follower_id', 'followed_id'], next_token, back)
  },
} satisfies Partial<Handlers<typeof community>>
