import { watch } from 'vue'
import type { Mail } from '../../../api/mail'
import { write } from '../../core/writing/keeper'
import { apiPost } from '../../core/requests/client'
import { usePagedList } from '../../core/lists/usePagedList'
import { countUnread } from './unread'

export const holdsGift = ({ status, attachment }: Mail) => status !== 2 && Boolean(attachment?.coins)

/** What a letter's gift came to: biscuits, or why not. */
export interface Reward {
  coins?: number
  failure?: string
}

const idsOf = (mails: readonly Mail[]) => mails.map(({ mail_id }) => mail_id)

/** The letters of whoever is signed in, the newest first, and what can be done with them. */
export function useMailbox() {
  const mails = usePagedList<Mail, { last_mail_id: string; last_status: string }>({
    key: mail => mail.mail_id,
    async load(cursor = { last_mail_id: '-1', last_status: '-1' }) {
      const { mails, has_next, last_mail_id, last_status } = await apiPost('/account_sys/get_user_mails', cursor)
      return { rows: mails, next: has_next === 1 ? { last_mail_id, last_status } : undefined }
    },
  })
  watch(mails.rows, countUnread)

  const turn = (ids: readonly string[], from: Mail['status'][], status: Mail['status']) =>
    mails.change(rows =>
      rows.map(mail => (ids.includes(mail.mail_id) && from.includes(mail.status) ? { ...mail, status } : mail)),
    )

  return {
    mails,

    /** They are read at once, and unread again if the host can't be told. */
    async read(letters: readonly Mail[]) {
      const mail_id_list = idsOf(letters.filter(({ status }) => status === 0))
      if (!mail_id_list.length) return
      turn(mail_id_list, [0], 1)
      try {
        await write('/account_sys/read_user_mails', { mail_id_list })
        // The list may have been asked for just before.
        turn(mail_id_list, [0], 1)
      } catch (error) {
        turn(mail_id_list, [1], 0)
        throw error
      }
    },

    /** Answers how many are gone: the host may keep some. */
    async remove(letters: readonly Mail[]) {
      const mail_id_list = idsOf(letters)
      const { condition_err = [] } = await write('/account_sys/delete_user_mails', { mail_id_list })
      const gone = mail_id_list.filter(id => !condition_err.includes(id))
      mails.change(rows => rows.filter(({ mail_id }) => !gone.includes(mail_id)))
      return gone.length
    },

    /** Takes their gifts. Answers what came of each of which the host says something. */
    async claim(letters: readonly Mail[]) {
      const { success_reward = {} } = await write('/account_sys/get_reward_user_mails', {
        mail_id_list: idsOf(letters),
      })
      const paid = letters.filter(({ mail_id }) => success_reward[mail_id]?.coins === 'ok')
      turn(idsOf(paid), [0, 1], 2)
      return letters.flatMap<Reward>(letter => {
        const said = success_reward[letter.mail_id]?.coins
        if (!said) return []
        return said === 'ok' ? { coins: letter.attachment?.coins } : { failure: said }
      })
    },
  }
}
