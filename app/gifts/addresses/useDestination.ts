import { computed, shallowRef } from 'vue'
import type { AddressRecord } from '../../../api/addresses'
import { getAddressById, refreshAddressCache } from './addressStore'

/**
 * Where a parcel will go: what the user chose, else what is proposed. It follows its address when that is changed or
 * deleted meanwhile. Opening it asks for the addresses.
 */
export function useDestination(proposed: () => AddressRecord | undefined) {
  const chosen = shallowRef<number>()
  return {
    address: computed({
      get: () => getAddressById(chosen.value) ?? proposed(),
      set: address => (chosen.value = address?.address_id),
    }),
    open: () => void refreshAddressCache().catch(error => console.warn('[addresses]', (error as Error).message)),
    forget: () => (chosen.value = undefined),
  }
}
