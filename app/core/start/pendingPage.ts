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

let opened = ''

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
  if (await open(url)) opened = url
}

// The session may turn out to be over. The next one goes on there.
events.on('accountChanged', () => {
  if (!isLoggedIn.value && openPages.value.some(({ url }) => url === opened)) keepPage(opened)
})
