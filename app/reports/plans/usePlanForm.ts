/*
 * Holds the form of one plan and saves, replaces or clears it. Choosing a plan only sets `chosen`;
 * its answer then arrives through `usePlans`, and a watcher fills the form and begins new edits.
 * Whatever differs from that beginning counts as unsaved: it goes into the draft and makes leaving
 * or changing plans ask first. A draft found at the start is laid over the plan it belongs to once
 * that has come.
 */
import { computed, reactive, shallowRef, watch } from 'vue'
import { useAction } from '../../core/useAction'
import { useDraft } from '../../core/writing/draft'
import { editsIn } from '../../core/writing/edits'
import { askToDelete, stillSaving, unsavedChanges, useLeaving } from '../../core/writing/questions'
import { showModal } from '../../platform/notices'
import { useToast } from '../../ui/overlays/toast'
import { blankPlan, planOf, type PlanForm } from './plan'
import { computePlan, createPlan, deletePlan, updatePlan } from './planApi'
import type { usePlans } from './usePlans'

/** What is typed of a plan, and all that can be done with it. */
export function usePlanForm({ pet, list, chosen, selected, message }: ReturnType<typeof usePlans>) {
  const toast = useToast()
  const say = (text: string) => toast.tell(text, 'success', 2000)

  const form = reactive(blankPlan())
  /** Of the plan that is chosen now, for the pet of now. */
  function begin() {
    // Pet and plan are read now and not when saving, so these edits go to the plan they were begun
    // for, even if another is chosen meanwhile.
    const { petId, petname } = pet.value ?? {}
    const { value: planId } = chosen
    return editsIn<PlanForm>(form, (plan, before) =>
      updatePlan({ petid: petId!, petname: petname! }, planId!, plan, before),
    )
  }
  const edits = shallowRef(begin())
  const changed = () => edits.value.changed() !== undefined
  // `busy` is declared at the end of this function, so this callback must not run before the setup
  // is through.
  const leave = useLeaving(changed, () => ({ content: busy.value ? stillSaving : unsavedChanges }))
  // Fills the form first, so that the new edits begin with these values and nothing counts as
  // changed.
  function take(plan = blankPlan()) {
    Object.assign(form, plan)
    edits.value = begin()
  }
  // Must not run immediately, since `left` is declared further down. The draft goes in after
  // `take`, so it counts as a change to the plan and can be saved.
  watch(message.answer, said => {
    if (!said) return
    take(planOf(said.colvaluelist))
    if (left?.planId === chosen.value) Object.assign(form, left?.plan)
    left = undefined
  })
  /** Until the chosen plan has come, the one before stands there: it can't be saved in its place. */
  const waits = computed(() => selected.value !== undefined && !message.answer.value)
  watch(message.failure, failure => failure && toast.showToast('获取信息失败，请重试', 'error', 2000))
  // Another pet's plan stays with it.
  watch(
    () => pet.value?.petId,
    () => take(),
  )

  const kept = useDraft<{ plan: PlanForm; planId?: number }>({
    name: () => `plan ${pet.value?.petId}`,
    noun: '计划',
    content: () => (changed() ? { plan: form, planId: selected.value?.planId } : undefined),
  })
  /** What couldn't be saved the last time. A plan that is there already comes first. */
  let left = kept.found
  // Choosing the plan makes its answer come, and the watcher above then adds the draft. A draft
  // without a plan has no answer to wait for and goes straight into the form.
  if (left?.planId) chosen.value = left.planId
  else Object.assign(form, left?.plan)

  async function choose(planId: number) {
    if (planId === chosen.value) return
    if (changed() && !(await showModal({ content: '您有未保存的更改，确定要换一个计划吗？', danger: true }))) return
    chosen.value = planId
  }

  function owner() {
    if (!pet.value) throw new Error('请先添加宠物')
    return { petid: pet.value.petId, petname: pet.value.petname }
  }
  // Throws at the first thing that is missing. The copy is shallow: the amounts are still the
  // form's own objects.
  function complete() {
    const { plan_name, plan_startdate, plan_enddate } = form
    if (!plan_name.trim()) throw new Error('请填写计划名')
    if (!plan_startdate || !plan_enddate) throw new Error('请选择计划的开始和结束时间')
    return { ...form }
  }
  const create = useAction(
    async () => {
      // Kept from before the waiting, as the current pet may change while the plan is being saved.
      const of = owner()
      const plan = complete()
      const planId = await kept.save(id => createPlan(of, plan, id))
      say('创建成功')
      // The new id belongs to the pet it was created for and must not be chosen among another
      // one's plans.
      if (pet.value?.petId !== of.petid) return
      edits.value = begin()
      await list.load()
      chosen.value = planId
    },
    { failed: '创建失败' },
  )
  const update = useAction(
    async () => {
      // Called only for its checks; what is sent comes from the edits.
      complete()
      await kept.save(edits.value.save)
      say('更新成功')
      await list.load()
    },
    { failed: '更新失败' },
  )
  const remove = useAction(
    async () => {
      // Read before the question, so that the plan deleted is the one it names. Needs a selected
      // plan, as does `compute`.
      const { planId, name } = selected.value!
      if (!(await askToDelete({ content: `确定要删除“${name}”吗？` }))) return
      await deletePlan(owner().petid, planId)
      say('删除成功')
      take()
      await list.load()
    },
    { failed: '删除失败' },
  )
  const fetch = useAction(async () => {
    if (changed() && !(await showModal({ content: '您的更改还没有保存，确定要重新获取吗？', danger: true }))) return
    await message.load()
  })
  const compute = useAction(
    async () => {
      // Sends only the ids, so what is typed but not saved has no part in it.
      await computePlan(owner().petid, selected.value!.planId)
      say('计算成功')
    },
    { failed: '计算失败' },
  )
  const busy = computed(() => create.busy || update.busy || remove.busy)

  return { form, waits, busy, leave, choose, create, update, remove, fetch, compute }
}
