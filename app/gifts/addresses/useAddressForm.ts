import { computed, onUnmounted, reactive, ref } from 'vue'
import { generateRequestId } from '../../core/requests/globalData'
import { openForm } from '../../core/writing/keptForm'
import { sentAs } from '../../core/writing/sentAs'
import { validateAddressData, type AddressForm } from './address'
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
export function useAddressForm(addressId?: number) {
  let open = true
  onUnmounted(() => (open = false))
  const kept = openForm<{ form: AddressForm; entryId: string }>(`address ${addressId ?? ''}`, '地址', () => open)
  const form = reactive({ ...blank, ...(addressId === undefined && kept.found?.form) })
  let wasDefault = blank.is_default
  const known = ref(addressId === undefined)
  /** Nothing can be typed before, so that nothing is written over. */
  const ready = ref(known.value)

  function fill() {
    const address = getAddressById(addressId)
    if (address) for (const name of Object.keys(blank) as 'receiver_name'[]) form[name] = address[name]
    wasDefault = form.is_default
    known.value = address !== undefined
  }

  /** Shows it as it was, then as it is. False: there is no such address any more. */
  async function load() {
    fill()
    try {
      await refreshAddressCache()
      fill()
      if (known.value) Object.assign(form, kept.found?.form)
    } catch (error) {
      // What was there a moment ago will do.
      if (!known.value) throw error
    }
    return (ready.value = known.value)
  }

  /** Sent again because an answer got lost, a new one isn't doubled. */
  const entryId = kept.found?.entryId ?? generateRequestId()
  function save() {
    const { is_default, ...fields } = form
    // Untouched, it stays with the one that another phone may have marked meanwhile.
    const changed = { ...fields, address_id: addressId, ...(is_default !== wasDefault && { is_default }) }
    const whole = addressId === undefined ? { ...form, ...sentAs(entryId) } : changed
    return kept.save({ form: { ...form }, entryId }, () => saveAddress(whole))
  }

  return { form, known, ready, complete: computed(() => !validateAddressData(form).length), load, save }
}
