import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import type { Checked } from '../../api/endpoint'
import { EveryFewDays, type reminders, type RemindTarget, type RemindTask, type Ring } from '../../api/reminders'
import { atClock, ringAfter, ringFor } from '../../app/reminders/rings/rings'
import { changesIn } from '../core/changes'
import { Refusal, type Context, type Handlers } from '../core/context'
import { ownPet } from '../pets'
import { holdOne } from '../core/sendings'

export const reminderTables = `
CREATE TABLE IF NOT EXISTS reminder (
  task_uuid TEXT PRIMARY KEY,
  owner_id INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
  petid INTEGER NOT NULL REFERENCES pet ON DELETE CASCADE,
  -- JSON
  target TEXT NOT NULL,
  notes TEXT NOT NULL,
  status TEXT NOT NULL DEFAULT 'enable',
  trigger_type TEXT NOT NULL,
  cron_expr TEXT NOT NULL,
  -- Unix seconds, like the others.
  end_ts INTEGER NOT NULL,
  begun_at INTEGER NOT NULL,
  -- The first ring that isn't settled, whether it has come or not.
  due_at INTEGER
) STRICT;
CREATE INDEX IF NOT EXISTS reminder_owner ON reminder (owner_id);
CREATE INDEX IF NOT EXISTS reminder_pet ON reminder (petid);
`

/** When it rings. All times are Unix seconds. */
interface Times {
  trigger_type: RemindTask['trigger_type']
  cron_expr: string
  end_ts: number
  /** When the rule was made. */
  begun_at: number
  due_at: number | null
}
interface Row extends Times, Pick<RemindTask, 'task_uuid' | 'notes' | 'status'> {
  petid: number
  target: string
}

const ruleOf = (times: Omit<Times, 'due_at'>) => ({ ...times, from: times.begun_at })
/** Every few days begins with the first of them: never on the same day. */
const firstRing = (times: Omit<Times, 'due_at'>) =>
  ringAfter(ruleOf(times), times.trigger_type === 'selfd' ? atClock(times.begun_at, 23, 59) : times.begun_at)

const MOST = 36
const labels = { petid: '宠物', target: '提醒类型', notes: '备注', rule: '提醒时间' }

const seconds = ({ now }: Pick<Context, 'now'>) => Math.floor(now / 1000)

const known = ({ db, user }: Context, task_uuid: string) =>
  db.get<Row>('SELECT * FROM reminder WHERE task_uuid = ? AND owner_id = ?', task_uuid, user.userId)
function find(context: Context, task_uuid: string) {
  const row = known(context, task_uuid)
  if (!row) throw new Refusal('提醒不存在或已被删除', 404)
  return row
}

function toTask(row: Row, now: number): RemindTask {
  const { task_uuid, petid, target, trigger_type, cron_expr, end_ts, notes, status, due_at } = row
  const due = due_at !== null && due_at <= now
  return {
    task_uuid,
    petid: String(petid),
    target: JSON.parse(target),
    trigger_type,
    cron_expr: trigger_type === 'selfd' ? JSON.parse(cron_expr) : cron_expr,
    end_ts: String(end_ts),
    timezone: 'Asia/Shanghai',
    notes,
    status,
    next_trigger_ts: (due ? undefined : due_at) ?? ringAfter(ruleOf(row), now) ?? end_ts,
    first_trigger_ts: firstRing(row),
    tag: due && status === 'enable' ? 1 : 0,
  }
}

export type NewTask = Omit<Checked<(typeof reminders)['/daily_data/remind_task/update']>, 'userid' | 'task_uuid'>

/** The times of a rule that is made now. */
function begin({ trigger_type, cron_expr, end_ts }: NewTask, now: number): Times {
  const text = typeof cron_expr === 'string' ? cron_expr : JSON.stringify(cron_expr)
  const times = { trigger_type, cron_expr: text, end_ts: trigger_type === 'once' ? end_ts : -1, begun_at: now }
  let due_at: number | undefined
  try {
    if (trigger_type === 'selfd') EveryFewDays.parse(JSON.parse(text))
    due_at = firstRing(times)
  } catch {
    throw new Refusal('重复方式不正确')
  }
  // What was to ring while it was on its way rings at once.
  due_at ??= times.end_ts
  if (due_at < 1e9) throw new Refusal(trigger_type === 'once' ? '请选择提醒时间' : '没有这样的日子，请重新选择')
  return { ...times, due_at }
}

const isSame = (one: Times, other: Times) =>
  one.trigger_type === other.trigger_type && one.cron_expr === other.cron_expr && one.end_ts === other.end_ts

export function addReminder(context: Pick<Context, 'db' | 'now'>, owner: number, task: NewTask) {
  const { cron_expr, trigger_type, end_ts, begun_at, due_at } = begin(task, seconds(context))
  const task_uuid = randomUUID()
  context.db.run(
    `INSERT INTO reminder (task_uuid, owner_id, petid, target, notes, trigger_type, cron_expr, end_ts, begun_at, due_at)
     VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
    task_uuid,
    owner,
    task.petid,
    JSON.stringify(task.target),
    task.notes,
    trigger_type,
    cron_expr,
    end_ts,
    begun_at,
    due_at,
  )
  return task_uuid
}

/** One that rings as before is due as before: only another rule begins anew. */
function change(context: Context, before: Row, task: NewTask) {
  const begun = begin(task, seconds(context))
  const { trigger_type, cron_expr, end_ts, begun_at, due_at } = isSame(before, begun) ? before : begun
  context.db.run(
    `UPDATE reminder SET petid = ?, target = ?, notes = ?, trigger_type = ?, cron_expr = ?, end_ts = ?, begun_at = ?,
      due_at = ? WHERE task_uuid = ?`,
    task.petid,
    JSON.stringify(task.target),
    task.notes,
    trigger_type,
    cron_expr,
    end_ts,
    begun_at,
    due_at,
    before.task_uuid,
  )
}

/** A ring that the reminder still has, and for the same. */
function ownRing(row: Row, { petid, target, ring_ts }: Ring) {
  const same = petid === row.petid && isDeepStrictEqual(target, JSON.parse(row.target))
  if (!same || ringFor(ruleOf(row), ring_ts) !== ring_ts) throw new Refusal('提醒已在别处修改', 409)
  return ring_ts
}

/** More in some days than anybody wants to hear of. */
const MOST_RINGS = 50

/** What is to be done between two moments, the earliest first: each ring, and what is overdue where that is now. */
export function ringsBetween({ db, user, now }: Pick<Context, 'db' | 'user' | 'now'>, from: number, until: number) {
  const rows = db.all<Row>("SELECT * FROM reminder WHERE owner_id = ? AND status = 'enable'", user.userId)
  return rows
    .flatMap(row => {
      const rings: number[] = []
      const { due_at } = row
      if (due_at && due_at < from && from * 1000 <= now) rings.push(due_at)
      let at = due_at && due_at >= from ? due_at : ringAfter(ruleOf(row), from - 1)
      for (; at !== undefined && at <= until && rings.length < MOST_RINGS; at = ringAfter(ruleOf(row), at))
        rings.push(at)
      return rings.map(at => ({
        petid: row.petid,
        target: JSON.parse(row.target) as RemindTarget,
        notes: row.notes,
        at,
      }))
    })
    .toSorted((a, b) => a.at - b.at)
}

export const reminderHandlers: Handlers<typeof reminders> = {
  '/daily_data/remind_task/insert'({ entry_id, revision, ...task }, context) {
    const { db, user } = context
    ownPet(context, task.petid)
    const task_uuid = holdOne(
      db,
      user.userId,
      { entry_id, revision },
      {
        kind: 'reminder',
        add() {
          const sql = 'SELECT count(*) AS count FROM reminder WHERE owner_id = ?'
          if (db.get<{ count: number }>(sql, user.userId)!.count >= MOST) throw new Refusal(`最多可创建${MOST}个提醒`)
          return addReminder(context, user.userId, task)
        },
        change(id) {
          const row = known(context, id)
          if (row) change(context, row, task)
          return row
        },
      },
    )
    return { task_uuid }
  },

  '/daily_data/remind_task/get'(_, context) {
    const rows = context.db.all<Row>('SELECT * FROM reminder WHERE owner_id = ? ORDER BY rowid', context.user.userId)
    return { remind_task_list: rows.map(row => toTask(row, seconds(context))) }
  },

  '/daily_data/remind_task/update'({ task_uuid, before, ...task }, context) {
    const row = find(context, task_uuid)
    const held = { ...toTask(row, seconds(context)), petid: row.petid, end_ts: row.end_ts }
    // When it rings is one thing, in three fields.
    const thing = ({ petid, target, notes, trigger_type, cron_expr, end_ts }: typeof task) => ({
      petid,
      target,
      notes,
      rule: { trigger_type, cron_expr, end_ts },
    })
    const said = held as typeof task
    const changes = changesIn(thing(said), thing(task), before && thing(before), labels, held)
    const { rule, ...now } = { ...thing(said), ...changes }
    ownPet(context, now.petid)
    change(context, row, { ...said, ...now, ...rule })
    return {}
  },

  // What is gone already is as the caller wants it.
  '/daily_data/remind_task/delete'({ task_uuid, ring }, context) {
    const row = known(context, task_uuid)
    if (row && ring) ownRing(row, ring)
    if (row) context.db.run('DELETE FROM reminder WHERE task_uuid = ?', task_uuid)
    return {}
  },

  '/daily_data/remind_task/openclose'({ task_uuid, status }, context) {
    context.db.run('UPDATE reminder SET status = ? WHERE task_uuid = ?', status, find(context, task_uuid).task_uuid)
    return {}
  },

  '/daily_data/remind_task/support_list': () => ({
    support_list: ['苹果', '华为', '荣耀', '小米', 'OPPO', 'vivo'],
  }),

  // What settles a ring settles those before it, too. Said twice, it counts once.
  '/daily_data/remind_task/update_record_ts'({ task_uuid, ring }, context) {
    const row = find(context, task_uuid)
    const settled = ring ? ownRing(row, ring) : ringFor(ruleOf(row), seconds(context))
    if (settled === undefined || !row.due_at || settled < row.due_at) return {}
    const due = ringAfter(ruleOf(row), settled) ?? null
    context.db.run('UPDATE reminder SET due_at = ? WHERE task_uuid = ?', due, task_uuid)
    return {}
  },
}
