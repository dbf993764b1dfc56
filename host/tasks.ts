import type { RecordKind } from '../api/diary'
import type { Task, tasks } from '../api/tasks'
import { Refusal, type Context, type Handlers } from './core/context'
import { dayAfter } from './core/time'

export const taskTables = `
CREATE TABLE IF NOT EXISTS signed_in_day (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  dateymd TEXT NOT NULL,
  PRIMARY KEY (account_id, dateymd)
) STRICT, WITHOUT ROWID;
-- One row for a task and a period, so that nothing is paid twice.
CREATE TABLE IF NOT EXISTS task_reward (
  account_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  task_id TEXT NOT NULL,
  -- The period's first day.
  since TEXT NOT NULL,
  coins INTEGER NOT NULL,
  paid_at INTEGER NOT NULL,
  PRIMARY KEY (account_id, task_id, since)
) STRICT, WITHOUT ROWID;
`

type Host = Pick<Context, 'db' | 'now' | 'ownTime' | 'user'>

interface Rule extends Pick<Task, 'title' | 'description' | 'target' | 'period_type'> {
  coins: number
  /** Counts the period's days on which something of these kinds was written; on which somebody signed in without. */
  kinds?: RecordKind[] | 'all'
}

const rules: Record<string, Rule> = {
  100001: { title: '每日签到', description: '来看看毛孩子', target: 1, coins: 5, period_type: 'daily' },
  200001: {
    title: '每日记录',
    description: '记下今天吃了什么',
    target: 1,
    coins: 10,
    period_type: 'daily',
    kinds: ['eat'],
  },
  300001: {
    title: '认真喝水',
    description: '一周每天都记饮水',
    target: 7,
    coins: 30,
    period_type: 'weekly',
    kinds: ['drink'],
  },
  300002: {
    title: '称体重',
    description: '胖了瘦了早知道',
    target: 1,
    coins: 20,
    period_type: 'weekly',
    kinds: ['weight'],
  },
  400001: {
    title: '日记达人',
    description: '一个月记满20天',
    target: 20,
    coins: 100,
    period_type: 'monthly',
    kinds: 'all',
  },
}

/** The first day of a day's period. Weeks begin on Monday. */
function beginning(today: string, period: Task['period_type']) {
  if (period === 'daily') return today
  if (period === 'monthly') return `${today.slice(0, 6)}01`
  const day = new Date(`${today.slice(0, 4)}-${today.slice(4, 6)}-${today.slice(6)}T00:00Z`)
  day.setUTCDate(day.getUTCDate() - ((day.getUTCDay() + 6) % 7))
  return day.toISOString().slice(0, 10).replaceAll('-', '')
}

function signedInDays({ db, user }: Host, since: string, today: string) {
  return db.get<{ days: number }>(
    'SELECT count(*) AS days FROM signed_in_day WHERE account_id = ? AND dateymd BETWEEN ? AND ?',
    user.accountId,
    since,
    today,
  )!.days
}

/** Looks for one record of each day: a single day may hold thousands. Some stand under their time, others under their day. */
function writtenDays({ db, ownTime: time, user }: Host, kinds: RecordKind[] | 'all', since: string, today: string) {
  const isWritten = (from: number, to: number) =>
    db.get(
      `SELECT 1 FROM pet JOIN record USING (petid)
       WHERE owner_id = ? AND at >= ? AND at < ? AND (?4 IS NULL OR kind IN (SELECT value FROM json_each(?4))) LIMIT 1`,
      user.accountId,
      from,
      to,
      kinds === 'all' ? null : JSON.stringify(kinds),
    )
  let days = 0
  for (let day = since; day <= today; day = dayAfter(day)) {
    const next = dayAfter(day)
    if (isWritten(time.start(day) / 1000, time.start(next) / 1000) || isWritten(Number(day), Number(day) + 1)) days++
  }
  return days
}

/** How far somebody was with everything on a day. Whose clock it is decides what can be earned, so it is the host's. */
function present(host: Host, today = host.ownTime.day(host.now)) {
  const { db, user } = host
  return Object.entries(rules).map(([id, { coins, kinds, ...rule }]) => {
    const since = beginning(today, rule.period_type)
    const days = kinds ? writtenDays(host, kinds, since, today) : signedInDays(host, since, today)
    const paid = db.get(
      'SELECT 1 FROM task_reward WHERE account_id = ? AND task_id = ? AND since = ?',
      user.accountId,
      id,
      since,
    )
    const task: Task = {
      ...rule,
      progress: Math.min(days, rule.target),
      reward: { coins },
      // What was paid stays done, also when a record is deleted afterwards.
      completed: days >= rule.target || Boolean(paid),
      rewarded: Boolean(paid),
    }
    return { id, since, task, coins }
  })
}

/** What was earned can be claimed until the next day, week or month is over, too. */
function dueRewards(host: Host) {
  const now = present(host)
  const before = now.flatMap(({ id, since }) => present(host, dayAfter(since, -1)).filter(each => each.id === id))
  return [...before, ...now].filter(({ task }) => task.completed && !task.rewarded)
}

export const taskHandlers: Handlers<typeof tasks> = {
  '/daily_data/get_available_tasks'(_, context) {
    const all = present(context)
    return {
      result_task_conf: Object.fromEntries(all.map(({ id, task }) => [id, task])),
      not_rewarded_list: [...new Set(dueRewards(context).map(({ id }) => id))],
    }
  },

  '/daily_data/task_user_signin'(_, { db, now, ownTime: time, user }) {
    db.run('INSERT OR IGNORE INTO signed_in_day VALUES (?, ?)', user.accountId, time.day(now))
    return { msg: '签到成功' }
  },

  '/daily_data/get_all_rewards'(_, context) {
    const { db, now, user } = context
    return db.transaction(() => {
      const due = dueRewards(context)
      if (!due.length) throw new Refusal('没有可以领取的奖励')
      for (const { id, since, coins } of due)
        db.run('INSERT INTO task_reward VALUES (?, ?, ?, ?, ?)', user.accountId, id, since, coins, now)
      return { msg: `已领取${due.reduce((sum, { coins }) => sum + coins, 0)}猫饼` }
    })
  },
}
