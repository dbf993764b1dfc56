import { ref } from 'vue'
import type { Mail } from '../../../api/mail'
import { apiPost } from '../../core/requests/client'
import { credential, isFamilyMode, sameAccount } from '../../core/session/session'
import { launched } from '../../platform/phone/launchScreen'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    'unread_mails_*': number
  }
}

const countKey = () => `unread_mails_${credential()}` as const

/** How many of the newest letters weren't read: the red dot on the home page. */
export const unreadMails = ref(0)

export function countUnread(mails: readonly Mail[]) {
  unreadMails.value = mails.filter(mail => mail.status === 0).length
  storage.set(countKey(), unreadMails.value)
}

/** Shows the last known count at once and asks for the present one. A failure leaves it. */
export async function checkUnreadMails() {
  const mine = !isFamilyMode() && credential()
  unreadMails.value = (mine && storage.get(countKey())) || 0
  if (!mine) return
  const still = sameAccount()
  await launched
  try {
    const { mails } = await apiPost('/account_sys/get_user_mails', { last_mail_id: '-1' })
    if (still()) countUnread(mails)
  } catch (error) {
    console.warn('[mailbox]', error)
  }
}
