import type { PlanColumns, plans } from '../api/plans'
import type { Checked } from '../api/endpoint'
import { planOf } from '../app/reports/plans/plan'
import { changesIn } from './core/changes'
import { Refusal, type Context, type Handlers } from './core/context'
import { holdOne } from './core/sendings'
import { word, wordsOf } from './diary/slots'
import { readDiary } from './health/diary'
import { ownPet } from './pets'
import { countNames } from './reports/counts'

export const planTables = `
CREATE TABLE IF NOT EXISTS health_plan (
  plan_id INTEGER PRIMARY KEY AUTOINCREMENT,
  petid INTEGER NOT NULL REFERENCES pet ON DELETE CASCADE,
  plan_name TEXT NOT NULL,
  -- JSON: what was planned, what came of it when it was counted last, and the days on which it was counted.
  planned TEXT NOT NULL,
  actual TEXT NOT NULL DEFAULT '[]',
  run_dates TEXT NOT NULL DEFAULT '[]'
) STRICT;
CREATE INDEX IF NOT EXISTS health_plan_pet ON health_plan (petid);
`

interface Row {
  plan_id: number
  petid: number
  plan_name: string
  planned: string
  actual: string
  run_dates: string
}
type Host = Pick<Context, 'db' | 'time' | 'now'>
export type Plan = Omit<
  Checked<(typeof plans)['/health_diy_plan/update_diy_plan']>,
  'userid' | 'petid' | 'plan_id' | 'before'
>

const labels = {
  plan_name: '计划名',
  eat_big_things_plan: '吃吃喝喝计划',
  eat_meat_plan: '吃肉种类计划',
  cat_supplements_plan: '吃保健品计划',
  neiqu_quchong_plan: '内驱虫计划',
  waiqu_quchong_plan: '外驱虫计划',
  playplay_plan: '玩玩乐乐计划',
  plan_startdate: '计划开始时间',
  plan_enddate: '计划结束时间',
}

const columnsOf = (plan: Plan): PlanColumns => [
  plan.petname,
  plan.plan_name,
  plan.eat_big_things_plan,
  plan.eat_meat_plan,
  plan.cat_supplements_plan,
  plan.neiqu_quchong_plan,
  plan.waiqu_quchong_plan,
  plan.playplay_plan,
  plan.plan_startdate,
  plan.plan_enddate,
]

function find(context: Context, { petid, plan_id }: { petid: number; plan_id: number }) {
  ownPet(context, petid)
  const row = context.db.get<Row>('SELECT * FROM health_plan WHERE plan_id = ? AND petid = ?', plan_id, petid)
  if (!row) throw new Refusal('计划不存在或已被删除', 404)
  return row
}

/** Counts what the diary says of a plan's days. */
function compute(host: Host, plan_id: number) {
  const row = host.db.get<Row>('SELECT * FROM health_plan WHERE plan_id = ?', plan_id)!
  const [petname, name, , , , , , , first, last] = JSON.parse(row.planned) as PlanColumns
  const kinds = ['eat', 'health', 'playplay', 'insectrepellent'] as const
  const { eat, health, playplay, insectrepellent } = readDiary(host, row.petid, first, last, kinds)
  const amounts = (names: string[]) => Object.fromEntries(countNames(names))
  const dewormed = (way: string) => insectrepellent.filter(each => each.name === way).length
  const actual: PlanColumns = [
    petname,
    name,
    amounts(eat.map(({ content: [, foodClass] }) => word(foodClass))),
    amounts(eat.flatMap(({ content: [, , flavours] }) => wordsOf(flavours))),
    amounts(health.map(({ content: [type] }) => word(type))),
    dewormed('内驱'),
    dewormed('外驱'),
    amounts(playplay.map(({ content }) => content.playtype.trim())),
    first,
    last,
  ]
  const days = new Set([...(JSON.parse(row.run_dates) as string[]), host.time.day(host.now)])
  host.db.run(
    'UPDATE health_plan SET actual = ?, run_dates = ? WHERE plan_id = ?',
    JSON.stringify(actual),
    JSON.stringify([...days]),
    plan_id,
  )
}

/** Answers whether there is such a plan. */
function write(host: Host, plan_id: number, plan: Plan) {
  if (plan.plan_startdate > plan.plan_enddate) throw new Refusal('结束时间不能早于开始时间')
  const { changes } = host.db.run(
    'UPDATE health_plan SET plan_name = ?, planned = ? WHERE plan_id = ?',
    plan.plan_name,
    JSON.stringify(columnsOf(plan)),
    plan_id,
  )
  if (changes) compute(host, plan_id)
  return changes > 0
}

export function addPlan(host: Host, petid: number, plan: Plan) {
  const { id } = host.db.run("INSERT INTO health_plan (petid, plan_name, planned) VALUES (?, '', '[]')", petid)
  write(host, id, plan)
  return id
}

export const planHandlers: Handlers<typeof plans> = {
  '/health_diy_plan/get_all_diy_plan_id'({ petid }, context) {
    ownPet(context, petid)
    const rows = context.db.all<Row>('SELECT * FROM health_plan WHERE petid = ? ORDER BY plan_id DESC', petid)
    return { plan_id_list: rows.map(row => row.plan_id), plan_name_list: rows.map(row => row.plan_name) }
  },

  '/health_diy_plan/diy_plan_creation'({ petid, entry_id, revision, ...plan }, context) {
    const { db, user } = context
    ownPet(context, petid)
    const plan_id = holdOne(
      db,
      user.userId,
      { entry_id, revision },
      {
        kind: 'plan',
        add: () => addPlan(context, petid, plan),
        change: id => write(context, id, plan),
      },
    )
    return { plan_id }
  },

  '/health_diy_plan/update_diy_plan'({ petid, plan_id, before, ...plan }, context) {
    const held = planOf(JSON.parse(find(context, { petid, plan_id }).planned))
    const [now, taken] = [plan, before].map(each => each && planOf(columnsOf(each)))
    write(context, plan_id, { ...plan, ...held, ...changesIn(held, now!, taken, labels) })
    return {}
  },

  // What is gone already is as the caller wants it.
  '/health_diy_plan/del_diy_plan'({ petid, plan_id }, context) {
    ownPet(context, petid)
    context.db.run('DELETE FROM health_plan WHERE plan_id = ? AND petid = ?', plan_id, petid)
    return {}
  },

  '/health_diy_plan/get_diy_plan_msg'(which, context) {
    const { planned, actual, run_dates } = find(context, which)
    return {
      colvaluelist: JSON.parse(planned),
      r_colvaluelist: JSON.parse(actual),
      run_date_list: JSON.parse(run_dates),
    }
  },

  '/health_diy_plan/compute_diy_plan_msg'(which, context) {
    compute(context, find(context, which).plan_id)
    return {}
  },
}
