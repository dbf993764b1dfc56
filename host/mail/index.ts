/*
 * Keeps mailboxes and the gifts in them, and answers requests to list, read, delete and claim.
 * Letters live in mail; a row in mail_reward marks a gift as taken, and claiming looks there
 * before it looks at the letter. Ids from the client are matched together with the asking user's
 * account, so another account's letter isn't touched.
 */
import type { Mail, mail } from '../../api/mail'
import type { Handlers } from '../core/context'
import type { Database } from '../core/database'
import { LIMIT, pageOf } from '../core/paging'

/**
 * mail_page has the account first and then the order of the listing, so a page can be read without
 * sorting. mail_reward doesn't reference mail, which is why its row stays when a letter is
 * deleted; AUTOINCREMENT doesn't reuse ids, so that row can't be taken for a later letter's.
 */
export const mailTables = `
CREATE TABLE IF NOT EXISTS mail (
  mail_id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  status INTEGER NOT NULL DEFAULT 0,
  title TEXT NOT NULL,
  content TEXT NOT NULL,
  sender TEXT NOT NULL,
  coins INTEGER NOT NULL DEFAULT 0,
  created_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS mail_page ON mail (account_id, created_at, mail_id);
DROP INDEX IF EXISTS mail_account;
-- One row for a letter's gift, so that nothing is paid twice. It outlives the letter.
CREATE TABLE IF NOT EXISTS mail_reward (
  mail_id INTEGER PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  coins INTEGER NOT NULL,
  paid_at INTEGER NOT NULL
) STRICT;
CREATE INDEX IF NOT EXISTS mail_reward_account ON mail_reward (account_id);
`

type Letter = Pick<Mail, 'title' | 'content' | 'sender'> & { status?: Mail['status']; coins?: number }

/** Puts a letter into somebody's mailbox. */
export function sendMail(db: Database, now: number, accountId: number, letter: Letter) {
  const { title, content, sender, status = 0, coins = 0 } = letter
  const { id } = db.run(
    'INSERT INTO mail (account_id, status, title, content, sender, coins, created_at) VALUES (?, ?, ?, ?, ?, ?, ?)',
    accountId,
    status,
    title,
    content,
    sender,
    coins,
    Math.floor(now / 1000),
  )
  // Status 2 is what claiming sets, so a letter sent with it gets its reward row at once and can't
  // be paid again.
  if (status === 2) pay(db, now, accountId, { mail_id: id, coins })
}

/**
 * The values go in by column order. paid_at keeps milliseconds, unlike created_at.
 */
const pay = (db: Database, now: number, accountId: number, { mail_id, coins }: Pick<MailRow, 'mail_id' | 'coins'>) =>
  db.run('INSERT INTO mail_reward VALUES (?, ?, ?, ?)', mail_id, accountId, coins, now)

type MailRow = Omit<Mail, 'mail_id' | 'attachment'> & { mail_id: number; coins: number }

/**
 * One JSON text fills a single placeholder for a list of any length. What isn't a whole number
 * drops out: ['7', 'x'] becomes [7].
 */
const numbers = (ids: string[]) => JSON.stringify(ids.map(Number).filter(Number.isSafeInteger))

export const mailHandlers: Handlers<typeof mail> = {
  // By time and not by status: a letter that is read between two pages would come twice.
  '/account_sys/get_user_mails'({ last_mail_id, last_status = '-1' }, { db, user }) {
    // Pairs compare by time first and by id where the times are equal: after the cursor (100, 7)
    // come (100, 6) and (99, 50), but not (100, 7) again. last_status carries the time; absent,
    // zero or not a number, it turns into -1 and gives the first page.
    const rows = db.all<MailRow>(
      `SELECT mail_id, status, title, content, sender, created_at, coins FROM mail
       WHERE account_id = ?1 AND (?2 < 0 OR (created_at, mail_id) < (?2, ?3))
       ORDER BY created_at DESC, mail_id DESC LIMIT ${LIMIT}`,
      user.accountId,
      Number(last_status) || -1,
      Number(last_mail_id) || -1,
    )
    const { shown, has_next } = pageOf(rows, row => row.mail_id)
    const last = shown.at(-1)
    return {
      mails: shown.map(({ mail_id, coins, ...row }) => ({
        ...row,
        mail_id: String(mail_id),
        ...(coins && { attachment: { coins } }),
      })),
      last_mail_id: String(last?.mail_id ?? -1),
      // The time with the letter: it may be gone when the next page is asked for.
      last_status: String(last?.created_at ?? -1),
      has_next,
    }
  },

  // It may come after the letter's gift was taken, which stays taken.
  '/account_sys/read_user_mails'({ mail_id_list }, { db, user }) {
    db.run(
      `UPDATE mail SET status = 1 WHERE status = 0 AND account_id = ?
       AND mail_id IN (SELECT value FROM json_each(?))`,
      user.accountId,
      numbers(mail_id_list),
    )
    return {}
  },

  '/account_sys/delete_user_mails'({ mail_id_list }, { db, user }) {
    db.run(
      'DELETE FROM mail WHERE account_id = ? AND mail_id IN (SELECT value FROM json_each(?))',
      user.accountId,
      numbers(mail_id_list),
    )
    return { condition_err: [] }
  },

  '/account_sys/get_reward_user_mails'({ mail_id_list }, { db, now, user }) {
    // The reward row is looked for first, so a repeated claim, the same id twice in one list, or a
    // deleted letter whose gift was taken gets 'ok' without a second insert, which the primary key
    // would refuse.
    const take = (id: string) => {
      const mine = [user.accountId, Number(id)]
      if (db.get('SELECT 1 FROM mail_reward WHERE account_id = ? AND mail_id = ?', ...mine)) return 'ok'
      const letter = db.get<MailRow>('SELECT * FROM mail WHERE account_id = ? AND mail_id = ?', ...mine)
      if (!letter) return '邮件不存在或已被删除'
      if (!letter.coins) return '这封邮件没有奖励'
      pay(db, now, user.accountId, letter)
      db.run('UPDATE mail SET status = 2 WHERE mail_id = ?', letter.mail_id)
      return 'ok'
    }
    return { success_reward: Object.fromEntries(mail_id_list.map(id => [id, { coins: take(id) }])) }
  },
}
