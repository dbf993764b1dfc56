import { z } from 'zod'
import { isWithin } from './characters'
import { endpoint } from './endpoint'
import { sent } from './sent'

const UserId = z.string().trim().min(1, '缺少用户 ID').max(40, '用户不存在')
/** The caller's own id, which has to be theirs, and whom they talk with. */
const both = { unique_id: UserId, target_unique_id: UserId }

export const MOST_WRITTEN = 300
export const MOST_PICTURES = 3

/** What there is to hear of, and what belongs to it beside who did it and when. */
export interface Events {
  new_feed_like: { feed_id: string }
  new_feed_collect: { feed_id: string }
  new_feed_comment: { feed_id: string; text: string }
  new_feed_comment_resp: { feed_id: string; text: string }
  new_follow_user: object
  /** `target_…` in what tells the sender's own phones of it. */
  new_dm: {
    text: string
    pic_url_list: string[]
    message_id: string
    target_unique_id?: string
    target_nickname?: string
    target_avatar?: string
  }
  /** Somebody has read on one phone what this person wrote them. */
  dm_read: { target_unique_id: string }
}
/** Who did it. */
export interface Actor {
  user_unique_id: string
  user_nickname: string
  user_avatar: string
  /** Seconds since 1970. */
  create_ts: number
}
export type Heard = { [Type in keyof Events]?: Events[Type] & Actor }

/** Messages between two people, and all that one hears of what others do. */
export const messages = {
  /**
   * What came next after a checkpoint, newest first; without one, or with "-1", from the beginning on. If there is `more`,
   * the new checkpoint leads to it.
   */
  '/community/update_personal_checkpoint': endpoint({ checkpoint: z.string().max(40).optional() }).replies<{
    checkpoint_list: { checkpoint: string; create_ts: number; receive_msg: Heard }[]
    checkpoint: string
    more?: boolean
  }>(),
  '/community/send_dm': endpoint({
    ...both,
    ...sent,
    text: z
      .string()
      .trim()
      .refine(text => isWithin(text, MOST_WRITTEN), `私信最多${MOST_WRITTEN}字`),
    pic_url_list: z.array(z.string().max(1000)).max(MOST_PICTURES, `最多 ${MOST_PICTURES} 张图`),
  }).writes<{ message_id: string; create_ts: number }>(),
  /** What somebody wrote is read, on all phones of the caller. */
  '/community/dm_read': endpoint(both).writes<object>(),
}
