import { showNotice } from '../../platform/notices'
import { navigateTo, pageUrl } from '../../platform/pages'

declare module '../messages' {
  interface DoctorCatMessage {
    /** What was read of a new pet, for its form. */
    newPet?: object
  }
}

let handedOver = false

/** Opens the form of a new pet with what was read, and says there what the form has no room for. */
export async function handOver(pet: object, words = '') {
  const query = { source: 'doctor-cat', prefill: JSON.stringify(pet) }
  handedOver = await navigateTo(pageUrl('/pages/pet-create/pet-create', query))
  if (!handedOver) throw new Error('跳转失败，请重试')
  if (words) showNotice({ title: words, duration: 4000 })
}

/** Whether the form was opened since this was asked last. */
export function wasHandedOver() {
  const before = handedOver
  handedOver = false
  return before
}
