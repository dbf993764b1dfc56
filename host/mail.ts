/*
 * Stores letters per account in one table and answers a request for a mailbox. sendMail inserts a
 * row; the handler reads the account's rows back and shapes them for the client. The whole mailbox
 * comes in a single answer, so there is no second page to ask for.
 */
import type { Mail, mail } from '../api/mail'
import type { Handlers } from './core/context'
import type { Database } from './core/database'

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
CREATE INDEX IF NOT EXISTS mail_account ON mail (account_id);
`

/** Puts a letter into somebody's mailbox. */
export function sendMail(
  db: Database,
  now: number,
  accountId: number,
  {
    title,
    content,
    sender,
    status = 0,
    coins = 0,
  }: Pick<Mail, 'title' | 'content' | 'sender'> & Partial<Mail> & { coins?: number },
) {
  // The clock counts milliseconds and created_at whole seconds: 1999 is stored as 1.
  db.run(
    'INSERT INTO mail (account_id, status, title, content, sender, coins, created_at) VALUES (?, ?, ?, ?, ?, ?, ?)',
    accountId,
    status,
    title,
    content,
    sender,
    coins,
    Math.floor(now / 1000),
  )
}

type MailRow = Omit<Mail, 'mail_id' | 'attachment'> & { mail_id: number; coins: number }

export const mailHandlers: Handlers<typeof mail> = {
  // All at once, newest first: the red dot counts the unread ones in the first answer.
  '/account_sys/get_user_mails'({ last_mail_id }, { db, user }) {
    // A cursor other than '-1' gets no rows, so asking again with the returned last_mail_id ends
    // the list instead of repeating it.
    const rows =
      last_mail_id === '-1'
        ? db.all<MailRow>(
            `SELECT mail_id, status, title, content, sender, created_at, coins FROM mail
             WHERE account_id = ? ORDER BY created_at DESC, mail_id DESC`,
            user.accountId,
          )
        : []
    // With 0 coins the spread adds nothing, so such a letter has no attachment key at all.
    const mails = rows.map(({ mail_id, coins, ...row }) => ({
      ...row,
      mail_id: String(mail_id),
      ...(coins && { attachment: { coins } }),
    }))
    const last = mails.at(-1)
    return { mails, last_mail_id: last?.mail_id ?? '-1', last_status: String(last?.status ?? -1), has_next: 0 }
  },
}
