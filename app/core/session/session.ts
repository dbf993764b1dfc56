import { computed } from 'vue'
import { events } from '../../platform/events'
import { reLaunch } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { TABBAR_PAGE } from '../ways/pageRoutes'

declare module '../../platform/events' {
  interface AppEvents {
    /** Someone signed in or out, or a family session began or ended: whatever is held in memory for the account goes. */
    accountChanged: undefined
  }
}

declare module '../../platform/storage' {
  interface StoredValues {
    userid: string
    account_opened: number
  }
}

/** Written whenever another account opens, not when its credential is renewed: so other tabs can tell. */
const OPENED = 'account_opened'

let account = 0

/** The text that proves who is signed in, "" when nobody is. In a family session it is the family's. */
export const credential = () => storage.get('userid') ?? ''

export const isLoggedIn = computed(() => credential() !== '')

export const isFamilyToken = (value: unknown) => typeof value === 'string' && value.startsWith('family:')

/** The stored credential is a family's: the person visits it as a sub-account. */
export const isFamilyMode = () => isFamilyToken(credential())

/**
 * Remembers the account of now. The answer tells later whether it is still the one, so that what was asked for one
 * account never ends up with another. A renewed credential changes nothing.
 */
export function sameAccount() {
  const then = account
  return () => account === then
}

/**
 * Tells one opening of an account from the next, in every tab and after a restart: what is stored beside it belongs to
 * the account that is open.
 */
export const accountOpened = () => storage.get(OPENED)

/** From here on another account, or without one nobody, is signed in. */
export function switchAccount(next = '') {
  store(next)
  storage.set(OPENED, Date.now())
  account++
  events.emit('accountChanged')
}

/** The same account goes on under another credential. */
export function renewCredential(next: string) {
  if (next !== credential()) store(next)
}

const store = (next: string) => storage.set('userid', next || undefined)

events.on('storedElsewhere', keys => {
  if (!keys.includes(OPENED)) return
  account++
  events.emit('accountChanged')
  void reLaunch(TABBAR_PAGE)
})
