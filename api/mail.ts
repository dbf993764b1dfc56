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

export const mail = {
  '/account_sys/get_user_mails': endpoint({
    /** "-1" asks for the first page, which holds every mail. */
    last_mail_id: z.string().max(40),
    last_status: z.string().max(40).optional(),
  }).replies<{ mails: Mail[]; last_mail_id: string; last_status: string; has_next: 0 | 1 }>(),
}
