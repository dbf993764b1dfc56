import { z } from 'zod'
import { Day, Whole } from './diary'
import { endpoint } from './endpoint'
import { PetId } from './pets'
import { sent } from './sent'

/** How often, by name. */
const Amounts = z.record(z.string().trim().min(1).max(100), z.int().min(0).max(9999))
export type Amounts = z.infer<typeof Amounts>

const plan = {
  petname: z.string().max(100).default(''),
  plan_name: z.string().trim().min(1, '请填写计划名').max(50, '计划名太长'),
  /** Food by its class. */
  eat_big_things_plan: Amounts,
  /** Food by its flavour. */
  eat_meat_plan: Amounts,
  /** By type, as the next. */
  cat_supplements_plan: Amounts,
  playplay_plan: Amounts,
  neiqu_quchong_plan: z.int().min(0).max(9999),
  waiqu_quchong_plan: z.int().min(0).max(9999),
  plan_startdate: Day,
  plan_enddate: Day,
}

const PlanId = z
  .union([Whole, z.literal('')])
  .refine(id => id !== '', '请先选择计划')
  .transform(Number)
const which = { petid: PetId, plan_id: PlanId }

/** Pet, plan, four lists of amounts with the two dewormings between them, first and last day. */
export type PlanColumns = [
  petname: string,
  plan_name: string,
  eat_big_things_plan: Amounts,
  eat_meat_plan: Amounts,
  cat_supplements_plan: Amounts,
  neiqu_quchong_plan: number,
  waiqu_quchong_plan: number,
  playplay_plan: Amounts,
  plan_startdate: string,
  plan_enddate: string,
]

/** What a pet should get between two days, and what it got. */
export const plans = {
  /** Names in the order of the ids. */
  '/health_diy_plan/get_all_diy_plan_id': endpoint({ petid: PetId }).replies<{
    plan_id_list: number[]
    plan_name_list: string[]
  }>(),
  /** It gets an id of its own, whatever is sent. */
  '/health_diy_plan/diy_plan_creation': endpoint({
    petid: PetId,
    plan_id: z.unknown().optional(),
    ...plan,
    ...sent,
  }).writes<{ plan_id: number }>(),
  /** `before`: for what the sender took it. What is still the same isn't changed. */
  '/health_diy_plan/update_diy_plan': endpoint({
    ...which,
    ...plan,
    before: z.object(plan).optional(),
  }).writes<object>(),
  '/health_diy_plan/del_diy_plan': endpoint(which).writes<object>(),
  /** `colvaluelist` as it was planned, `r_colvaluelist` as it came, and the days on which that was counted. */
  '/health_diy_plan/get_diy_plan_msg': endpoint(which).replies<{
    colvaluelist: PlanColumns
    r_colvaluelist: PlanColumns
    run_date_list: string[]
  }>(),
  /** Counts anew what the diary says. */
  '/health_diy_plan/compute_diy_plan_msg': endpoint(which).writes<object>(),
}
