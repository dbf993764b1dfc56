import type { Actor, Events, Heard, messages } from '../../api/messages'
import { Refusal, type Context, type Handlers } from '../core/context'
import { holdOne } from '../core/sendings'
import { notify } from './events'
import { expectMe, personOf } from './people'

interface Message {
  text: string
  /** By their paths. */
  pictures: string[]
}

type When = Pick<Context, 'db' | 'now'>
const publicId = ({ db }: When, id: number) =>
  db.get<{ unique_random_id: string }>('SELECT unique_random_id FROM account WHERE id = ?', id)!.unique_random_id

/** Of one length, so that they rise as texts, too. */
function nextId({ db }: When) {
  const told = db.get<{ seq: number }>("SELECT seq FROM sqlite_sequence WHERE name = 'community_event'")
  return String((told?.seq ?? 0) + 1).padStart(12, '0')
}

/**
 * Both hear of it: the one to whom it goes, and all phones of the one who wrote it. One that is there already says
 * something else now. Answers its id.
 */
export function sendMessage(when: When, by: number, to: number, { text, pictures }: Message, id?: string) {
  const message_id = id ?? nextId(when)
  const payload = { text, pic_url_list: pictures, message_id }
  // Told anew, so that phones that have heard the first words hear these.
  if (id) when.db.run("DELETE FROM community_event WHERE actor_id = ? AND payload ->> 'message_id' = ?", by, id)
  notify(when, { to, by, type: 'new_dm', payload })
  notify(when, { to: by, by, type: 'new_dm', payload: { ...payload, target_unique_id: publicId(when, to) } })
  return message_id
}

/** Says it only where something was unread: a phone asks each time that it shows a talk. */
export function readMessages(when: When, reader: number, writer: number) {
  const payload = { target_unique_id: publicId(when, writer) }
  const unread = when.db.get(
    `SELECT 1 FROM community_event WHERE account_id = ?1 AND actor_id = ?2 AND type = 'new_dm' AND id >
       (SELECT coalesce(max(id), 0) FROM community_event WHERE account_id = ?1 AND type = 'dm_read' AND payload = ?3)`,
    reader,
    writer,
    JSON.stringify(payload),
  )
  if (unread) notify(when, { to: reader, by: reader, type: 'dm_read', payload })
}

interface Row {
  id: number
  type: keyof Events
  payload: string
  create_ts: number
  unique_random_id: string
  nickname: string
  avatar: string
  target_nickname: string | null
  target_avatar: string | null
}

function heard({ address }: Context, row: Row): Heard {
  const { type, create_ts, unique_random_id, nickname, avatar, target_nickname, target_avatar } = row
  const payload = JSON.parse(row.payload) as Partial<Events['new_dm']>
  const actor: Actor = {
    user_unique_id: unique_random_id,
    user_nickname: nickname,
    user_avatar: address(avatar),
    create_ts,
  }
  return {
    [type]: {
      ...payload,
      ...(payload.pic_url_list && { pic_url_list: payload.pic_url_list.map(address) }),
      ...(target_nickname !== null && { target_nickname, target_avatar: address(target_avatar!) }),
      ...actor,
    },
  }
}

/** So many are told at once. Everybody else waits meanwhile, and a new phone has years to catch up with. */
const MOST_TOLD = 500

export const messageHandlers: Handlers<typeof messages> = {
  '/community/update_personal_checkpoint'({ checkpoint = '' }, context) {
    const since = Number(checkpoint) || -1
    const rows = context.db.all<Row>(
      `SELECT event.id, type, payload, create_ts, actor.unique_random_id, actor.nickname, actor.avatar,
         target.nickname AS target_nickname, target.avatar AS target_avatar
       FROM community_event AS event JOIN account AS actor ON actor.id = actor_id
       LEFT JOIN account AS target ON target.unique_random_id = payload ->> 'target_unique_id'
       WHERE account_id = ? AND event.id > ? ORDER BY event.id LIMIT ?`,
      context.user.accountId,
      since,
      MOST_TOLD,
    )
    return {
      checkpoint_list: rows.toReversed().map(row => ({
        checkpoint: String(row.id),
        create_ts: row.create_ts,
        receive_msg: heard(context, row),
      })),
      checkpoint: String(rows.at(-1)?.id ?? since),
      more: rows.length === MOST_TOLD,
    }
  },

  '/community/send_dm'({ unique_id, target_unique_id, text, pic_url_list, ...sent }, context) {
    expectMe(context, unique_id)
    const to = personOf(context, target_unique_id).id
    if (to === context.user.accountId) throw new Refusal('不能给自己发私信')
    const pictures = pic_url_list.map(context.path)
    if (!text && !pictures.length) throw new Refusal('请输入内容或选择图片')
    const { db, now, user } = context
    const say = (id?: string) => sendMessage(context, user.accountId, to, { text, pictures }, id)
    const message_id = holdOne(db, user.accountId, sent, { kind: 'message', add: say, change: say })
    return { message_id, create_ts: Math.floor(now / 1000) }
  },

  '/community/dm_read'({ unique_id, target_unique_id }, context) {
    expectMe(context, unique_id)
    readMessages(context, context.user.accountId, personOf(context, target_unique_id).id)
    return {}
  },
}
