import { computed, reactive, ref } from 'vue'
import { useDraft } from '../../core/writing/draft'
import { editsIn } from '../../core/writing/edits'
import { addressFaults, type AddressForm } from './address'
import { getAddressById, refreshAddressCache, saveAddress } from './addressStore'

const blank: AddressForm = {
  receiver_name: '',
  receiver_phone: '',
  province_name: '',
  city_name: '',
  district_name: '',
  street_name: '',
  detail_address: '',
  postal_code: '',
  is_default: 0,
}

/** What is written for a new address, or with an id for one that there is. */
export function useAddressForm(address_id?: number) {
  const form = reactive({ ...blank })
  const edits = editsIn<AddressForm>(form, ({ is_default, ...fields }, { is_default: was, ...before }) =>
    // Untouched, it stays with the one that another phone may have marked meanwhile.
    saveAddress({ ...fields, before, address_id, ...(is_default !== was && { is_default }) }),
  )
  const kept = useDraft<Partial<AddressForm>>({
    name: `address: ${address_id ?? ''}`,
    noun: '地址',
    content: edits.changed,
  })
  if (address_id === undefined) Object.assign(form, kept.found)
  const known = ref(address_id === undefined)
  /** Nothing can be typed before, so that nothing is written over. */
  const ready = ref(known.value)

  function fill() {
    const address = getAddressById(address_id)
    known.value = address !== undefined
    if (address) edits.take(address)
  }

  /** Shows it as it was, then as it is. False: there is no such address any more. */
  async function load() {
    fill()
    try {
      await refreshAddressCache()
      fill()
      if (known.value) Object.assign(form, kept.found)
    } catch (error) {
      // What was there a moment ago will do.
      if (!known.value) throw error
    }
    return (ready.value = known.value)
  }

  const save = () => kept.save(id => (address_id === undefined ? saveAddress({ ...form }, id) : edits.save()))

  return { form, known, ready, faults: computed(() => addressFaults(form)), load, save }
}
