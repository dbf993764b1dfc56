import { computed, ref, shallowRef, watch } from 'vue'
import { convertYYYYMMDDToYYYY_MM_DD, getCurrentDate, isValidDate } from '../../core/values/dates'
import { isLoggedIn } from '../../core/session/session'
import { onNewDay } from '../../core/values/today'
import { tellFailure } from '../../core/useAction'
import { showNotice } from '../../platform/notices'
import { onPageShow, usePage } from '../../platform/pages'
import { storage } from '../../platform/storage'
import type { PetListEntry } from '../../pets/pet'
import { petStore } from '../../pets/petStore'
import { readTime } from '../recordTime'
import type { EditData } from './editData'

/**
 * For which pets and which day a form writes. The day is today's until one is chosen; `follows` says whether a form that
 * is left open over midnight may go on with the new one.
 */
export function usePetsAndDay(editData: EditData | undefined, follows: () => boolean) {
  const chosenDay = ref(startDay(editData))
  const today = ref(getCurrentDate())
  const day = computed({ get: () => chosenDay.value ?? today.value, set: chosen => (chosenDay.value = chosen) })
  const followDay = () => void (follows() && (today.value = getCurrentDate()))
  onPageShow(followDay)
  onNewDay(followDay)

  const given = editData?.petId ?? usePage().query.petId
  const petIds = shallowRef<readonly number[]>(given ? [Number(given)] : [])
  const pets = computed(() => petIds.value.flatMap(petId => petStore.find(petId) ?? []))
  // The pet of the moment, and from then on that one, whoever else is looked at meanwhile.
  watch(
    () => petStore.current,
    pet => pet && !petIds.value.length && (petIds.value = [pet.petId]),
    { immediate: true },
  )

  /** A single pet is the one that the whole app looks at from then on. Without any, the first one stays. */
  function choosePets(next: readonly PetListEntry[]) {
    petIds.value = next.length ? next.map(pet => pet.petId) : petIds.value.slice(0, 1)
    if (next.length === 1) petStore.select(next[0]!.petId)
  }

  /** A pet that was deleted on another phone would keep the others' entries from being saved, too. */
  async function leaveOutMissing() {
    await petStore.refresh().catch(error => console.warn('[pets]', error))
    petIds.value = petIds.value.filter(petId => petStore.find(petId))
  }

  return { day, chosenDay, today, followDay, petIds, pets, choosePets, leaveOutMissing }
}

/** The day of the record to correct, else the one that was chosen in the diary. */
function startDay(editData?: EditData) {
  const { date, timestamp = '' } = editData ?? {}
  const days = [date ?? readTime(timestamp)?.day, storage.get('selected_date')]
  const given = days.map(day => String(day ?? '')).find(isValidDate)
  return given && convertYYYYMMDDToYYYY_MM_DD(given)
}

/** False: nobody could say which pets there are. */
export async function loadPets() {
  try {
    if (isLoggedIn.value) await petStore.refresh()
    else showNotice({ title: '请先登录' })
    return isLoggedIn.value
  } catch (error) {
    tellFailure(error, '网络错误，获取宠物列表失败')
    return false
  }
}
