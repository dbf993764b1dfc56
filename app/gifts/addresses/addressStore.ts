import { computed, shallowReactive, shallowRef } from 'vue'
import type { AddressRecord } from '../../../api/addresses'
import { generateRequestId } from '../../core/requests/globalData'
import { write, type Said } from '../../core/writing/keeper'
import { apiPost } from '../../core/requests/client'
import { askTogether } from '../../core/lists/askTogether'
import type { PagedList } from '../../core/lists/usePagedList'
import { credential, sameAccount } from '../../core/session/session'
import { events } from '../../platform/events'
import { storage } from '../../platform/storage'

declare module '../../platform/storage' {
  interface StoredValues {
    /** With the credential of whose they are. */
    address_list_cache: { userid: string; addressList: readonly AddressRecord[] }
  }
}

type Fields = Omit<Said<'/market_process/address_process/update_new_address'>, 'entry_id'>

export const MAX_ADDRESS_COUNT = 20

function readAddressCache() {
  const stored = storage.get('address_list_cache')
  return stored?.userid === credential() ? stored.addressList : []
}
/** In the host's order. */
const all = shallowRef(readAddressCache())
/** Their deletion is on its way to the host. */
const leaving = shallowReactive(new Set<number>())
const shown = computed(() => all.value.filter(({ address_id }) => !leaving.has(address_id)))

function take(addressList: readonly AddressRecord[]) {
  all.value = addressList
  storage.set('address_list_cache', { userid: credential(), addressList })
}

export const refreshAddressCache = askTogether(
  () => all.value,
  async () => (await apiPost('/market_process/address_process/get_user_all_address', {})).address_list,
  take,
)
/** The same for whoever goes on without an answer. */
const refreshQuietly = () => refreshAddressCache().catch(error => console.warn('[addresses]', (error as Error).message))

export const getAddressById = (id?: number) => shown.value.find(({ address_id }) => address_id === id)
/** Where parcels go if nothing else is said: the one that is marked, else the first. */
export const getUserDefaultAddress = () => shown.value.find(each => each.is_default) ?? shown.value[0]

/** Another phone may have deleted the address meanwhile: then it goes here, too. */
function lookAgain(failure: unknown): never {
  void refreshQuietly()
  throw failure
}

export async function setDefaultAddress(address_id: number) {
  const still = sameAccount()
  await write('/market_process/address_process/set_default_address', { address_id }).catch(lookAgain)
  if (!still()) return
  take(all.value.map(each => ({ ...each, is_default: each.address_id === address_id ? 1 : 0 })))
}

/** It leaves the screens at once and comes back to its place if the host refuses. */
export async function deleteAddress(address_id: number) {
  const still = sameAccount()
  leaving.add(address_id)
  try {
    await write('/market_process/address_process/del_address', { address_id })
    if (!still()) return
    take(all.value.filter(each => each.address_id !== address_id))
  } finally {
    leaving.delete(address_id)
  }
}

/** Adds the address of a draft, or with its id changes one. */
export async function saveAddress(fields: Fields, entry_id = generateRequestId()) {
  const still = sameAccount()
  await write('/market_process/address_process/update_new_address', { ...fields, entry_id }).catch(lookAgain)
  if (!still()) return
  // An answer on its way may not know of it.
  take([...all.value])
  // Which is the default one now, the host knows. It is saved also when that can't be had.
  await refreshQuietly()
}

/** Says why another one can't be added. */
export const limitText = () => (shown.value.length < MAX_ADDRESS_COUNT ? '' : `最多只能添加${MAX_ADDRESS_COUNT}个地址`)

/** The default one first, then the newest. */
const byUse = (one: AddressRecord, other: AddressRecord) =>
  other.is_default - one.is_default || Date.parse(other.created_at) - Date.parse(one.created_at) || 0

export const addressList: PagedList<AddressRecord> = {
  key: address => address.address_id,
  rows: computed(() => [...shown.value].sort(byUse)),
  loading: computed(() => refreshAddressCache.loading),
  failure: computed(() => refreshAddressCache.failure),
  finished: computed(() => refreshAddressCache.loaded),
  reload: refreshQuietly,
  // There is one page. After a failure it is asked for again.
  loadMore: async () => void (refreshAddressCache.failure && (await refreshQuietly())),
}

events.on('accountChanged', () => {
  leaving.clear()
  all.value = readAddressCache()
})
