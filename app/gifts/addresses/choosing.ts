import type { AddressRecord } from '../../../api/addresses'
import { navigateTo } from '../../platform/pages'

type Answer = (address?: AddressRecord) => void

let waiting: Answer | undefined

/** Lets the user choose where a parcel goes. Answers nothing when they go back without a choice. */
export function chooseAddress() {
  return new Promise<AddressRecord | undefined>(answer => {
    // A second tap, while the page is on its way.
    if (waiting) return answer(undefined)
    waiting = answer
    void navigateTo('/pages/address/address-list?select=true').then(opened => opened || takeQuestion()())
  })
}

/** For the page that opens: whom it answers. */
export function takeQuestion(): Answer {
  const answer = waiting
  waiting = undefined
  return address => answer?.(address)
}
