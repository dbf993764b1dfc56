import { computed, shallowReactive, watch } from 'vue'
import { cacheManager } from '../core/storage/cacheManager'
import { write } from '../core/writing/keeper'
import { ApiError, apiPost } from '../core/requests/client'
import { askTogether } from '../core/lists/askTogether'
import { credential, sameAccount } from '../core/session/session'
import { events } from '../platform/events'
import { appShown } from '../platform/lifecycle'
import { storage } from '../platform/storage'
import { onNetworkBack } from '../platform/system'
import { petEntry, type PetFacts, type PetListEntry } from './pet'

declare module '../platform/events' {
  interface AppEvents {
    /** A pet was deleted, or without a payload: the list is another one now. */
    petListUpdated: { action: 'delete'; petId: number } | undefined
    petDataUpdated: { petId: number; isEdit: boolean; showUpdateToast: true }
    /** A weighing was saved. */
    petWeightUpdated: { petId: number; weight: number }
    /** A form turned to another pet, which the whole app looks at from then on. */
    recordPagePetChanged: { petId: number; petname?: string }
  }
}

declare module '../platform/storage' {
  interface StoredValues {
    petList: readonly PetListEntry[]
    petId: number
    petName: string
    petGender: string
    petCanlay: number
    petWeight: number
  }
}

const state = shallowReactive({
  list: [] as readonly PetListEntry[],
  currentId: undefined as number | undefined,
  /** The last start has left them here. */
  restored: false,
})
const current = computed(() => state.list.find(pet => pet.petId === state.currentId))

/** Their deletion is on its way to the host. */
const leaving = shallowReactive(new Set<number>())

/** Takes a list as the account's: on the screens, and in the storage for the next start. */
function take(pets: readonly PetListEntry[]) {
  const list = pets.filter(pet => !leaving.has(pet.petId)).sort((one, other) => one.petId - other.petId)
  for (const { petId } of state.list) if (!list.some(pet => pet.petId === petId)) clearCaches(petId)
  state.list = list
  storage.set('petList', list)
  cacheManager.setPetListCache(list)
  for (const pet of list) cacheManager.setPetBasicInfo(pet.petId, pet)
  follow()
}

function clearCaches(petId: number) {
  cacheManager.clearPetCache(petId, true)
  storage.remove(cacheManager.generateUserKey('pet_basic_info', petId))
}

/** Finds the current pet again: the one that was chosen last, here rather than in another tab, else the first. */
function follow() {
  const chosen = state.currentId ?? Number(storage.get('petId'))
  choose(state.list.find(pet => pet.petId === chosen) ?? state.list[0])
}

/** The next start finds the current pet again by its id; its facts lie beside that, for whoever has no list. */
function choose(pet?: PetListEntry) {
  state.currentId = pet?.petId
  storage.set('petId', pet?.petId)
  storage.set('petName', pet?.petname)
  storage.set('petGender', pet?.gender)
  storage.set('petCanlay', pet?.canlay)
  storage.set('petWeight', pet?.weight)
}

async function ask() {
  if (!credential()) throw new Error('未获取到用户ID')
  return (await apiPost('/account_sys/get_all_regist_pet', {})).petid_msg
}

/** The pets of the account that is open, and the one its owner looks at. */
export const petStore = {
  /** The oldest first. */
  get list() {
    return state.list
  },
  get current() {
    return current.value
  },
  /** It is known which pets there are, or the first attempt to learn it has failed. */
  get loaded() {
    return state.restored || petStore.refresh.loaded || petStore.refresh.failure !== undefined
  },
  /** Which pets there are is certain: the host has said so, and nothing that would change it is on its way. */
  get known() {
    return petStore.loaded && !petStore.failure && !leaving.size
  },
  /** Why nobody could say yet which pets there are. */
  get failure() {
    return state.list.length || state.restored || petStore.refresh.loaded ? undefined : petStore.refresh.failure
  },

  find: (petId: number | string | undefined) => state.list.find(pet => pet.petId === Number(petId)),

  /** Shows the stored pets at once, as every new account does by itself. False: nothing is known yet. */
  restore() {
    const stored = cacheManager.getPetListCache<PetListEntry>()
    if (!credential() || !stored) return false
    state.list = stored.map(pet => petEntry(pet.petId, pet))
    state.restored = true
    follow()
    return true
  },

  refresh: askTogether(
    () => state.list,
    ask,
    pets => take(Object.entries(pets).map(([id, pet]) => petEntry(Number(id), pet))),
  ),

  select(petId: number) {
    const pet = petStore.find(petId)
    if (pet) choose(pet)
  },

  /**
   * A pet was registered or changed on the host; `fields` are what was sent. A new one becomes the current one. Never
   * fails: without an answer the pet shows what was sent, and this answers false.
   */
  async saved(petId: number, isEdit: boolean, fields: PetFacts = {}) {
    const before = petStore.find(petId)
    take([...state.list.filter(pet => pet !== before), petEntry(petId, { ...before, ...fields })])
    if (!isEdit) petStore.select(petId)
    let refreshed = true
    await petStore.refresh().catch(error => {
      console.warn('[pets]', error)
      refreshed = false
    })
    events.emit('petDataUpdated', { petId, isEdit, showUpdateToast: true })
    events.emit('petListUpdated')
    return refreshed
  },

  /** It leaves the screens at once and comes back to its place if the host refuses. */
  async remove(pet: PetListEntry) {
    const { petId } = pet
    const still = sameAccount()
    const wasCurrent = state.currentId === petId
    leaving.add(petId)
    take(state.list)
    try {
      const deleting = { showLoading: true, loadingTitle: '删除中...' }
      await write('/account_sys/delete_pet', { petid: petId }, deleting)
    } catch (error) {
      if (!still()) throw error
      // Somebody else has deleted it already.
      if (!(error instanceof ApiError && error.code === 404)) {
        leaving.delete(petId)
        take([...state.list, pet])
        if (wasCurrent) petStore.select(petId)
        throw error
      }
    }
    if (still()) petStore.forget(petId)
  },

  /** The pet is gone on the host. */
  forget(petId: number) {
    take(state.list.filter(pet => pet.petId !== petId))
    leaving.delete(petId)
    events.emit('petListUpdated', { action: 'delete', petId })
  },
}

events.on('recordPagePetChanged', ({ petId }) => petStore.select(petId))
events.on('petWeightUpdated', ({ petId, weight }) => {
  take(state.list.map(pet => (pet.petId === petId ? { ...pet, weight } : pet)))
})
onNetworkBack(() => {
  if (petStore.failure) petStore.refresh().catch(error => console.warn('[pets]', error))
})
// Taken up again, the phone shows what another one has changed, on whatever page.
watch(appShown, now => {
  if (now && credential()) petStore.refresh().catch(error => console.warn('[pets]', error))
})
events.on('accountChanged', () => {
  leaving.clear()
  Object.assign(state, { list: [], currentId: undefined, restored: false })
  petStore.restore()
})
petStore.restore()
