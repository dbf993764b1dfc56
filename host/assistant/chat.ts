import type { ChatEntry, Content } from '../../api/assistant'
import type { Context } from '../core/context'

export const chatTables = `
CREATE TABLE IF NOT EXISTS chat (
  record_id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  family_id INTEGER NOT NULL DEFAULT 0,
  day TEXT NOT NULL,
  asked_at INTEGER NOT NULL,
  question TEXT NOT NULL,
  answer TEXT NOT NULL DEFAULT '',
  -- Nobody read it to its end, or it broke off.
  cut INTEGER NOT NULL DEFAULT 0,
  entry_id TEXT
) STRICT;
CREATE INDEX IF NOT EXISTS chat_day ON chat (account_id, family_id, day);
`

interface ChatRow {
  record_id: number
  asked_at: number
  question: string
  answer: string
  cut: 0 | 1
}

/** What somebody asks while they visit a family stays there. */
const place = ({ user }: Context) => [user.accountId, user.familyId ?? 0] as const

/** Takes a question back that is sent again. Answers whether there was one. */
export const withdrawQuestion = (context: Context, entry_id = '') =>
  context.db.run(
    'DELETE FROM chat WHERE account_id = ? AND family_id = ? AND entry_id = ?',
    ...place(context),
    entry_id,
  ).changes > 0

export const keepQuestion = (context: Context, question: Content, entry_id?: string) =>
  context.db.run(
    'INSERT INTO chat (account_id, family_id, day, asked_at, question, entry_id) VALUES (?, ?, ?, ?, ?, ?)',
    ...place(context),
    context.time.day(context.now),
    Math.floor(context.now / 1000),
    JSON.stringify(question),
    entry_id ?? null,
  ).id

export const keepAnswer = ({ db }: Context, record: number, answer: string, cut: boolean) =>
  db.run('UPDATE chat SET answer = ?, cut = ? WHERE record_id = ?', answer, Number(cut), record)

/** One day's questions and answers, the newest first. */
export const readChat = (context: Context, day: string) =>
  context.db
    .all<ChatRow>(
      `SELECT record_id, asked_at, question, answer, cut FROM chat
       WHERE account_id = ? AND family_id = ? AND day = ? ORDER BY record_id DESC`,
      ...place(context),
      day,
    )
    .flatMap(({ record_id, asked_at: record_time, question, answer, cut }): ChatEntry[] => [
      ...(answer
        ? [{ role: 'assistant' as const, content: answer, record_time, record_id, ...(cut && { is_aborted: cut }) }]
        : []),
      { role: 'your', content: JSON.parse(question) as Content, record_time, record_id },
    ])

export const removeChat = (context: Context, records: string[]) =>
  context.db.transaction(() => {
    for (const record of records)
      context.db.run(
        'DELETE FROM chat WHERE account_id = ? AND family_id = ? AND record_id = ?',
        ...place(context),
        record,
      )
  })
