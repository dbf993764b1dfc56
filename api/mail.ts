import { z } from 'zod'
import { endpoint } from './endpoint'

export interface Mail {
  mail_id: string
  /** 0 unread, 1 read, 2 read and its gift taken. */
  status: 0 | 1 | 2
  title: string
  content: string
  sender: string
  /** Seconds since 1970. */
  created_at: number
  attachment?: { coins: number }
}

/** Where a page ended: as the answer before said it, "-1" for the first one. */
const Cursor = z.string().max(40)
const several = { mail_id_list: z.array(z.string().max(40)).min(1).max(1000) }

export const mail = {
  /** The newest first. */
  '/account_sys/get_user_mails': endpoint({ last_mail_id: Cursor, last_status: Cursor.optional() }).replies<{
    mails: Mail[]
    last_mail_id: string
    last_status: string
    has_next: 0 | 1
  }>(),
  '/account_sys/read_user_mails': endpoint(several).writes<{}>(),
  '/account_sys/delete_user_mails': endpoint(several).writes<{
    /** What stays. */
    condition_err: string[]
  }>(),
  /** Pays what is in them, each once. */
  '/account_sys/get_reward_user_mails': endpoint(several).writes<{
    /** "ok", or why not, by letter. */
    success_reward: Record<string, { coins: string }>
  }>(),
}
