import type { PlanColumns, plans } from '../api/plans'
import type { Checked } from '../api/endpoint'
import { Refusal, type Context, type Handlers } from './core/context'
import { isNewest } from './core/sendings'
import { word, wordsOf } from './diary/slots'
import { readDiary } from './health/diary'
import { ownPet } from './pets'
import { countNames } from './reports/counts'

export const planTables = `
CREATE TABLE IF NOT EXISTS health_plan (
  plan_id INTEGER PRIMARY KEY AUTOINCREMENT,
  petid INTEGER NOT NULL REFERENCES pet ON DELETE CASCADE,
  plan_name TEXT NOT NULL,
  entry_id TEXT,
  -- JSON: what was planned, what came of it when it was counted last, and the days on which it was counted.
  planned TEXT NOT NULL,
  actual TEXT NOT NULL DEFAULT '[]',
  run_dates TEXT NOT NULL DEFAULT '[]',
  UNIQUE (petid, entry_id)
) STRICT;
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
export type Plan = Omit<Checked<(typeof plans)['/health_diy_plan/update_diy_plan']>, 'userid' | 'petid' | 'plan_id'>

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

function write(host: Host, plan_id: number, plan: Plan) {
  if (plan.plan_startdate > plan.plan_enddate) throw new Refusal('结束时间不能早于开始时间')
  host.db.run(
    'UPDATE health_plan SET plan_name = ?, planned = ? WHERE plan_id = ?',
    plan.plan_name,
    JSON.stringify(columnsOf(plan)),
    plan_id,
  )
  compute(host, plan_id)
}

export function addPlan(host: Host, petid: number, plan: Plan, entry_id?: string) {
  const { id } = host.db.run(
    "INSERT INTO health_plan (petid, plan_name, planned, entry_id) VALUES (?, '', '[]', ?)",
    petid,
    entry_id ?? null,
  )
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
    const known = db.get<Row>('SELECT * FROM health_plan WHERE petid = ? AND entry_id = ?', petid, entry_id ?? null)
    const newest = isNewest(db, user.userId, { entry_id, revision })
    if (known && newest) write(context, known.plan_id, plan)
    if (!known && !newest) throw new Refusal('计划不存在或已被删除', 404)
    return { plan_id: known?.plan_id ?? addPlan(context, petid, plan, entry_id) }
  },

  '/health_diy_plan/update_diy_plan'({ petid, plan_id, ...plan }, context) {
    write(context, find(context, { petid, plan_id }).plan_id, plan)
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
