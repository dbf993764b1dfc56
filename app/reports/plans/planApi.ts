/*
 * Turns the calls for a pet's plans into requests to the host. What only reads goes through
 * `apiPost`, while creating, updating, deleting and computing go through the keeper's `write`.
 * Each call names the pet beside the plan.
 */
import { write } from '../../core/writing/keeper'
import { apiPost } from '../../core/requests/client'
import type { PlanForm } from './plan'

/** A pet's plans, the newest first. */
export async function getAllPlans(petid: number) {
  // Ids and names come as two lists that belong together by position. An id without a name gets an
  // empty one, so the plan can still be chosen.
  const { plan_id_list, plan_name_list } = await apiPost('/health_diy_plan/get_all_diy_plan_id', { petid })
  return plan_id_list.map((planId, index) => ({ planId, name: plan_name_list[index] ?? '' }))
}

export const getPlan = (petid: number, plan_id: number) =>
  apiPost('/health_diy_plan/get_diy_plan_msg', { petid, plan_id })

interface Owner {
  petid: number
  petname: string
}
/** Answers its id. `entry_id` is its draft's. */
export const createPlan = async (pet: Owner, plan: PlanForm, entry_id: string) =>
  (await write('/health_diy_plan/diy_plan_creation', { ...pet, plan_id: 1, ...plan, entry_id })).plan_id

/** `before`: for what the sender took it. */
export const updatePlan = (pet: Owner, plan_id: number, plan: PlanForm, before: PlanForm) =>
  write('/health_diy_plan/update_diy_plan', { ...pet, plan_id, ...plan, before })

/**
 * Nothing is asked here: the caller has to get the user's consent first.
 */
export const deletePlan = (petid: number, plan_id: number) => write('/health_diy_plan/del_diy_plan', { petid, plan_id })

export const computePlan = (petid: number, plan_id: number) =>
  write('/health_diy_plan/compute_diy_plan_msg', { petid, plan_id })
