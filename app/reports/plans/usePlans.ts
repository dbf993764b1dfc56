/*
 * Leads from the current pet to its plans and on to the content of the chosen one. Each step asks
 * only when the one before has a value, so a change of pet or choice carries through by itself.
 * The failure and loading states of the three steps are put together for the page.
 */
import { computed, ref } from 'vue'
import { useAnswer } from '../../core/lists/useAnswer'
import { onPageShow } from '../../platform/pages'
import { petStore } from '../../pets/petStore'
import { getAllPlans, getPlan } from './planApi'

/** The current pet's plans, and the one of them that a page is about. */
export function usePlans() {
  if (!petStore.loaded) petStore.refresh().catch(error => console.warn('[pets]', error))
  const pet = computed(() => petStore.current)
  const petId = computed(() => pet.value?.petId)

  const list = useAnswer(
    () => (petId.value === undefined ? undefined : { petId: petId.value }),
    asked => getAllPlans(asked.petId),
  )
  const plans = computed(() => list.answer.value ?? [])
  const chosen = ref<number>()
  // Undefined while the list doesn't hold the chosen id, for instance before it has come or after
  // the plan was deleted.
  const selected = computed(() => plans.value.find(plan => plan.planId === chosen.value))
  // A reloaded list brings new objects but the same id, so this value stays equal and doesn't set
  // off another request for the plan.
  const selectedId = computed(() => selected.value?.planId)

  const message = useAnswer(
    () =>
      petId.value === undefined || selectedId.value === undefined
        ? undefined
        : { petId: petId.value, planId: selectedId.value },
    asked => getPlan(asked.petId, asked.planId),
  )
  // Another phone may have changed them meanwhile.
  onPageShow(() => void (list.loading.value || list.load()))

  const failure = computed(() => petStore.failure ?? list.failure.value ?? message.failure.value)
  // A failure ends the loading, even if a later step never got to ask.
  const loading = computed(() => !failure.value && (!petStore.loaded || list.loading.value || message.loading.value))
  async function retry() {
    // Repeats the earliest step that failed, since the later ones depend on it.
    if (petStore.failure) await petStore.refresh()
    else await (list.failure.value ? list : message).load()
  }

  return { pet, list, plans, chosen, selected, message, loading, failure, retry }
}
