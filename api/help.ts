import { z } from 'zod'
import { Whole } from './diary'
import { endpoint } from './endpoint'
import { sent } from './sent'

/** A ticket: what somebody wrote to those who make the app. */
export interface Advice {
  adv_id: string
  advice_text: string
  pic_url_list: string[]
  video_url_list: string[]
  /** In seconds. */
  create_ts: number
  /** "good" and "excellent" ones are rewarded, with a code. */
  adv_tag: '' | 'good' | 'excellent'
  redeem_code: string
}

/** What somebody wrote about the assistant, with the answer to it. */
export interface FeedbackRecord {
  record_id: number
  fb_content: string
  pic_url_list: string[]
  /** In seconds. */
  create_time: number
  update_time: number
  engineer_reply: string
  /** 0 sent, 1 answered, 2 dealt with, 3 read. */
  status_tag: 0 | 1 | 2 | 3
}

const addresses = (most: number) => z.array(z.string().min(1).max(500)).max(most).default([])

export const help = {
  '/voveruzore_cat/assistant/feedback': endpoint({
    advice_text: z.string().trim().min(1, '请输入反馈内容').max(500, '反馈内容不能超过500个字符'),
    pic_url_list: addresses(9),
    video_url_list: addresses(3),
    ...sent,
  }).writes<{}>(),
  '/voveruzore_cat/assistant/get_u_advice': endpoint({ last_token: z.string().max(100).default('') }).replies<{
    datas: Advice[]
    has_next: 0 | 1
    last_token: string
  }>(),
  '/voveruzore_cat/assistant/delete_adv': endpoint({ adv_id: z.string().max(40) }).writes<{}>(),

  '/voveruzore_cat/assistant_cat_feedback_collect': endpoint(
    { fb_content: z.string().trim().min(1, '请输入反馈内容').max(200, '反馈内容不能超过200个字符') },
    { files: 'images' },
  ).writes<{}>(),
  /** The newest first. The next page begins after `last_record_id`; -1 asks for the first. */
  '/voveruzore_cat/get_feedback_record': endpoint({ last_record_id: Whole.default(-1) }).replies<{
    recordlist: FeedbackRecord[]
  }>(),
}
