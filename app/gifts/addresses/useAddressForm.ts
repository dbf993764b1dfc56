import { computed, reactive, ref } from 'vue'
import { changedIn, useDraft } from '../../core/writing/draft'
import { editsOf, heldNow, showBeside } from '../../core/writing/edits'
import { usePage } from '../../platform/pages'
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

type Fields = Omit<AddressForm, 'is_default'>

/** What is written for a new address, or with an id for one that there is. */
export function useAddressForm(address_id?: number) {
  const form = reactive({ ...blank })
  /** As the fields were filled. Another phone may have changed it since. */
  let shown = blank
  const kept = useDraft<Partial<AddressForm>>({
    name: `address ${address_id ?? ''}`,
    noun: '地址',
    isOpen: usePage().isOpen,
    content: () => changedIn<AddressForm>(form, shown),
  })
  if (address_id === undefined) Object.assign(form, kept.found)
  const known = ref(address_id === undefined)
  /** Nothing can be typed before, so that nothing is written over. */
  const ready = ref(known.value)

  let change: ReturnType<typeof changesOf>
  const changesOf = (fields: Fields) =>
    editsOf<Fields, unknown>(fields, (now, before) =>
      saveAddress({ ...before, ...now, before, address_id, ...defaultChanged() }),
    )
  /** Untouched, it stays with the one that another phone may have marked meanwhile. */
  const defaultChanged = () => form.is_default !== shown.is_default && { is_default: form.is_default }

  function fill() {
    const address = getAddressById(address_id)
    known.value = address !== undefined
    if (address) take(address)
  }
  function take(address: Partial<AddressForm>) {
    const now = { ...shown }
    for (const name of Object.keys(blank) as 'receiver_name'[]) now[name] = address[name] ?? now[name]
    showBeside(form, shown, now)
    shown = now
    const { is_default: _, ...fields } = now
    change = changesOf(fields)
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

  const save = () =>
    kept.save(async entry_id => {
      if (address_id === undefined) return saveAddress({ ...form }, entry_id)
      const { is_default: _, ...fields } = form
      await change(fields).catch(error => {
        // Somebody else was faster: theirs shows beside what was changed here.
        const theirs = heldNow<Fields>(error)
        if (theirs) take(theirs)
        throw error
      })
    })

  return { form, known, ready, complete: computed(() => !validateAddressData(form).length), load, save }
}
