import { ref } from 'vue'
import { apiPost } from '../core/requests/client'
import { credential, isFamilyMode, sameAccount } from '../core/session/session'
import { launched } from '../platform/launchScreen'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'unread_mails_*': number
  }
}

/** The mailbox page keeps the same count up to date while letters are read. */
const countKey = () => `unread_mails_${credential()}` as const

export const unreadMails = ref(0)

/** Shows the last known count at once and asks for the present one. A failure leaves it. */
export async function checkUnreadMails() {
  const mine = !isFamilyMode() && credential()
  unreadMails.value = (mine && storage.get(countKey())) || 0
  if (!mine) return
  const still = sameAccount()
  await launched
  try {
    const { mails } = await apiPost('/account_sys/get_user_mails', { last_mail_id: '-1' })
    if (!still()) return
    unreadMails.value = mails.filter(mail => mail.status === 0).length
    storage.set(countKey(), unreadMails.value)
  } catch (error) {
    console.warn('[mailbox]', error)
  }
}
