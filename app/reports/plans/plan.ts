import type { Amounts, PlanColumns } from '../../../api/plans'

export type { Amounts, PlanColumns }

/** What a plan says, as its form holds it. Days are "YYYYMMDD". */
export interface PlanForm {
  plan_name: string
  eat_big_things_plan: Amounts
  eat_meat_plan: Amounts
  cat_supplements_plan: Amounts
  neiqu_quchong_plan: number
  waiqu_quchong_plan: number
  playplay_plan: Amounts
  plan_startdate: string
  plan_enddate: string
}

export const blankPlan = (): PlanForm => ({
  plan_name: '',
  eat_big_things_plan: {},
  eat_meat_plan: {},
  cat_supplements_plan: {},
  neiqu_quchong_plan: 0,
  waiqu_quchong_plan: 0,
  playplay_plan: {},
  plan_startdate: '',
  plan_enddate: '',
})

export function planOf(columns: PlanColumns): PlanForm {
  const [, plan_name, eat_big_things_plan, eat_meat_plan, cat_supplements_plan, inner, outer, playplay_plan, ...days] =
    columns
  return {
    plan_name,
    eat_big_things_plan,
    eat_meat_plan,
    cat_supplements_plan,
    neiqu_quchong_plan: inner,
    waiqu_quchong_plan: outer,
    playplay_plan,
    plan_startdate: days[0],
    plan_enddate: days[1],
  }
}

/** The parts of a plan that hold amounts by name: where they stand among its columns, and how they look. */
export const goals = [
  {
    key: 'eat_big_things_plan',
    column: 2,
    title: '吃吃喝喝计划',
    picture: 'eat',
    soft: 'var(--ks-eat)',
    strong: 'var(--k-eat)',
  },
  {
    key: 'eat_meat_plan',
    column: 3,
    title: '吃肉种类计划',
    picture: 'meat',
    soft: 'color-mix(in srgb, var(--k-drink) 28%, #fff)',
    strong: 'var(--k-drink)',
  },
  {
    key: 'cat_supplements_plan',
    column: 4,
    title: '吃保健品计划',
    picture: 'supplement',
    soft: 'var(--ks-health)',
    strong: 'var(--k-health)',
  },
  {
    key: 'playplay_plan',
    column: 7,
    title: '玩玩乐乐计划',
    picture: 'playplay',
    soft: 'var(--ks-playplay)',
    strong: 'var(--k-playplay)',
  },
] as const

export const wormings = [
  { key: 'neiqu_quchong_plan', column: 5, title: '内驱虫计划' },
  { key: 'waiqu_quchong_plan', column: 6, title: '外驱虫计划' },
] as const

/** How much of what was planned has come, in whole percent; nothing where nothing was planned. */
export const percentOf = (actual = 0, planned = 0) =>
  planned > 0 ? Math.min(100, Math.round((actual * 100) / planned)) : undefined

/** Each column's items with their percent, in the order of the plan. What came without being planned isn't shown. */
export const formatPercentData = (plan: PlanColumns, actual: PlanColumns) =>
  goals.map(({ column }) =>
    Object.entries(plan[column]).flatMap(([name, planned]) => {
      const came = new Map(Object.entries(actual[column] ?? {})).get(name)
      const percent = percentOf(came, planned)
      return percent === undefined ? [] : { name, percent }
    }),
  )
