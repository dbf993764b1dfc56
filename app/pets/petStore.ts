import { computed, shallowReactive } from 'vue'
import { cacheManager } from '../core/cacheManager'
import { apiPost } from '../core/client'
import { credential } from '../core/session'
import { events } from '../platform/events'
import { storage } from '../platform/storage'
import { petEntry, type PetListEntry } from './pet'

declare module '../platform/events' {
  interface AppEvents {
    /** A pet was deleted, or without a payload: the list is another one now. */
    petListUpdated: { action: 'delete'; petId: number } | undefined
    petDataUpdated: { petId: number; isEdit: boolean }
    petWeightUpdated: { petId: number; weight: number }
  }
}

const state = shallowReactive({
  list: [] as readonly PetListEntry[],
  currentId: undefined as number | undefined,
  /** The first load of this account has ended, well or not. */
  loaded: false,
})

/** Each change and each question raises it; an answer to an earlier question is dropped. */
let turn = 0

/** Takes a list as the account's: on the screens, and in the storage for the next start. */
function take(list: readonly PetListEntry[]) {
  state.list = list
  storage.set('petList', list)
  cacheManager.setPetListCache(list)
  for (const pet of list) cacheManager.setPetBasicInfo(pet.petId, pet)
  follow()
}

/** Finds the current pet again: the one that was chosen last, else the one that came first. */
function follow() {
  const chosen = Number(storage.get('petId'))
  choose(state.list.find(pet => pet.petId === chosen) ?? state.list[0])
}

/** The current pet's facts lie in the storage too, where pages without the list read them. */
function choose(pet?: PetListEntry) {
  state.currentId = pet?.petId
  storage.set('petId', pet?.petId)
  storage.set('petName', pet?.petname)
  storage.set('petGender', pet?.gender)
  storage.set('petCanlay', pet?.canlay)
  storage.set('petWeight', pet?.weight)
}

const current = computed(() => state.list.find(pet => pet.petId === state.currentId))

/** The pets of the account that is open, and the one its owner looks at. */
export const petStore = {
  get list() {
    return state.list
  },
  get current() {
    return current.value
  },
  get loaded() {
    return state.loaded
  },

  find: (petId: number | string | undefined) => state.list.find(pet => pet.petId === Number(petId)),

  /** Shows the stored pets at once. False: nothing is known yet. */
  restore() {
    const stored = cacheManager.getPetListCache<PetListEntry>()
    if (!credential() || !stored) return false
    state.list = stored.map(pet => petEntry(pet.petId, pet))
    state.loaded = true
    follow()
    return true
  },

  /** Asks the host. A failure keeps what is there. */
  async refresh() {
    const mine = ++turn
    try {
      const answer = await apiPost('/account_sys/get_all_regist_pet', {}, { showNativeToast: false })
      if (mine !== turn) return
      const rows = Object.entries(answer.petid_msg).map(([petId, pet]) => petEntry(Number(petId), pet))
      take(rows.sort((one, other) => one.petId - other.petId))
    } finally {
      if (mine === turn) state.loaded = true
    }
  },

  select(petId: number) {
    const pet = petStore.find(petId)
    if (pet) choose(pet)
  },

  /** A pet was registered or changed on the host. A new one becomes the current one. */
  async saved(petId: number, isEdit: boolean) {
    await petStore.refresh()
    if (!isEdit) petStore.select(petId)
    events.emit('petDataUpdated', { petId, isEdit })
    events.emit('petListUpdated')
  },

  /** It leaves the screens at once and comes back to its place if the host refuses. */
  async remove(pet: PetListEntry) {
    turn++
    const place = state.list.findIndex(each => each.petId === pet.petId)
    take(state.list.filter(each => each.petId !== pet.petId))
    try {
      await apiPost('/account_sys/delete_pet', { petid: pet.petId }, { showNativeToast: false })
    } catch (error) {
      if (!petStore.find(pet.petId)) take(state.list.toSpliced(place, 0, pet))
      throw error
    }
    petStore.forget(pet.petId)
  },

  /** The pet is gone on the host. */
  forget(petId: number) {
    if (petStore.find(petId)) take(state.list.filter(pet => pet.petId !== petId))
    storage.remove(cacheManager.generateUserKey('pet_basic_info', petId))
    cacheManager.clearPetCache(petId, true)
    events.emit('petListUpdated', { action: 'delete', petId })
  },

  setWeight(petId: number, weight: number) {
    turn++
    take(state.list.map(pet => (pet.petId === petId ? { ...pet, weight } : pet)))
    events.emit('petWeightUpdated', { petId, weight })
  },
}

/** The same store, for pages. */
export const usePetStore = () => petStore

events.on('accountChanged', () => {
  turn++
  Object.assign(state, { list: [], currentId: undefined, loaded: false })
})
