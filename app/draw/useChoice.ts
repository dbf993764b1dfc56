import { computed, ref, shallowRef } from 'vue'
import { today } from '../core/values/today'
import { petLabels, petOfLabel, type PetListEntry } from '../pets/pet'
import { petStore } from '../pets/petStore'
import { stockStore } from '../stock/stockStore'
import { filterGachaCandidateItems } from './candidates'
import { loadCandidateIds, saveCandidateIds } from './drawStorage'

/** For whom, and what of: what was ticked the last time, for the pet that the app looks at, until others are chosen. */
export function useChoice() {
  const chosenIds = shallowRef<readonly number[]>()
  const pets = computed(() =>
    chosenIds.value
      ? petStore.list.filter(({ petId }) => chosenIds.value!.includes(petId))
      : petStore.current
        ? [petStore.current]
        : [],
  )
  const labels = computed(() => petLabels(petStore.list))
  const labelOf = (pet: PetListEntry) => labels.value[petStore.list.indexOf(pet)]!

  const ticked = ref(loadCandidateIds())
  const items = computed(() => filterGachaCandidateItems(stockStore.items, Number(today.value.replaceAll('-', ''))))
  const foods = computed(() => items.value.filter(({ item_id }) => ticked.value.includes(String(item_id))))

  return {
    pets,
    labels,
    selectedLabels: computed(() => pets.value.map(labelOf)),
    petSelectionLabel: computed(() =>
      pets.value.length > 1 ? `已选 ${pets.value.length} 只` : pets.value[0] ? labelOf(pets.value[0]) : '请选择宠物',
    ),
    choosePets(chosen: readonly string[]) {
      chosenIds.value = chosen.flatMap(label => petOfLabel(petStore.list, label)?.petId ?? [])
    },

    items,
    foods,
    selectedIds: computed(() => foods.value.map(({ item_id }) => String(item_id))),
    tick(ids: readonly string[]) {
      ticked.value = [...ids]
      saveCandidateIds(ids)
    },

    /** Shows what is known, and asks. What is used up by now is no longer ticked. */
    async refresh() {
      petStore.refresh().catch(error => console.warn('[draw]', error))
      await stockStore.fetchItems()
      ticked.value = foods.value.map(({ item_id }) => String(item_id))
      saveCandidateIds(ticked.value)
    },
  }
}
