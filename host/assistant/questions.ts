import { Refusal, type Context } from '../core/context'
import { urgencyIn } from '../mind/answers'

export const questionTables = `
CREATE TABLE IF NOT EXISTS asked (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  day TEXT NOT NULL,
  count INTEGER NOT NULL,
  PRIMARY KEY (account_id, day)
) STRICT;
`

const MOST_A_DAY = 100

/**
 * Counts a question to zor, in whatever mode it was asked; answers how many there were today, this one among them. What
 * is only sent `again` counts no second time, and what can't wait until tomorrow is heard also after the last.
 */
export function countQuestion(context: Context, text: string, before: string[] = [], again = false) {
  const { db, user, ownTime: time, now } = context
  const counted = db.ifRoom(() =>
    db.get<{ count: number }>(
      `INSERT INTO asked (account_id, day, count) VALUES (?, ?, 1)
       ON CONFLICT (account_id, day) DO UPDATE SET count = count + ? RETURNING count`,
      user.accountId,
      time.day(now),
      Number(!again),
    ),
  )
  const count = counted?.count ?? 1
  if (count > MOST_A_DAY && urgencyIn(text, context, before) === 'calm')
    throw new Refusal('今日提问次数已达上限，请明天再试', 51002)
  return count
}
