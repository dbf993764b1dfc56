import { watch } from 'vue'
import { events } from '../../platform/events'
import { navigateTo, openPages, pageOpening, redirectTo, topPage } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { isLoggedIn } from '../session/session'

declare module '../../platform/storage' {
  interface StoredValues {
    /** The address of a page that a link or a notice leads to. It waits until somebody is signed in. */
    pending_page: string
  }
}

/** The one that was opened last, or is on its way. */
let last = ''

/** The home page will open it, once somebody is signed in. */
export const keepPage = (url: string) => storage.set('pending_page', url)

/** Opens it over what is open now, or after the sign-in. */
export async function openFromOutside(url: string) {
  keepPage(url)
  await openPendingPage()
}

/** For each show of the home page. */
export async function openPendingPage() {
  const url = storage.get('pending_page')
  if (!url || !isLoggedIn.value) return
  if (pageOpening.value) return void watch(pageOpening, openPendingPage, { once: true })
  storage.remove('pending_page')
  const open = topPage.value?.url === url ? redirectTo : navigateTo
  last = url
  if (!(await open(url))) last = ''
}

// The session may turn out to be over. The next one goes on there.
events.on('accountChanged', () => {
  const isThere = pageOpening.value || openPages.value.some(({ url }) => url === last)
  if (last && isThere && !isLoggedIn.value) keepPage(last)
})
