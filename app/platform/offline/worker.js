// Keeps the built app on the device, so that it starts without a network. The build writes VERSION, FILES
// and WANTED above.
//
// Each version has a cache of its own, and a start page names only files of its own version. A start takes the stored
// page and doesn't wait for the host; a new version is put in place meanwhile and takes over at the next one. The cache
// before it stays for pages that are still open. So old and new never mix.
/* global VERSION, FILES, WANTED */

const APP = `app-${VERSION}`
const PICTURES = 'pictures'
const START = '/index.html'
/** Whoever loads the page anew wants the newest one, but won't wait longer than this for it. */
const PATIENCE = 1000

/** Addresses that open the app. Everything else that a browser may open belongs to the host. */
const isPage = path => path === '/' || /^\/(pages\/|package_|qy\/)/.test(path)

self.addEventListener('install', event => event.waitUntil(install()))
self.addEventListener('activate', event => event.waitUntil(tidy()))
self.addEventListener('message', event => event.waitUntil(keepPictures(event.data)))
self.addEventListener('fetch', event => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (request.method !== 'GET' || origin !== location.origin) return
  if (request.mode === 'navigate') {
    if (isPage(pathname)) event.respondWith(startPage(request))
  } else if (pathname.startsWith('/assets/')) event.respondWith(cached(request))
  else if (isPicture(request)) event.respondWith(picture(request))
})

async function install() {
  const start = await fetch(START, { cache: 'reload' })
  // While a new version is being put in place, the host may still answer with the old start page.
  const named = (await start.clone().text()).match(/\/assets\/[^"']+/g) ?? []
  if (!named.every(file => FILES.includes(file))) throw new Error('The start page is of another version')
  const cache = await caches.open(APP)
  await cache.addAll(FILES)
  await cache.put(START, start)
  await renewPictures()
  await keepPictures(WANTED)
  await self.skipWaiting()
}

async function tidy() {
  const versions = (await caches.keys()).filter(name => name.startsWith('app-') && name !== APP)
  await Promise.all(versions.slice(0, -1).map(name => caches.delete(name)))
  await self.clients.claim()
}

/** WebKit doesn't tell; there, the page that is loaded anew is still in sight. */
async function isReload({ cache }) {
  if (cache === 'no-cache') return true
  if (/Chrome|Firefox/.test(navigator.userAgent)) return false
  const open = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  return open.some(page => page.visibilityState === 'visible')
}

async function startPage(request) {
  const stored = await (await caches.open(APP)).match(START)
  if (!stored) return fetch(request)
  if (!(await isReload(request))) return stored
  const fresh = fetch(request).then(
    answer => (answer.ok ? answer : stored),
    () => stored,
  )
  return Promise.race([fresh, new Promise(resolve => setTimeout(resolve, PATIENCE, stored))])
}

const cached = async request => (await caches.match(request, { ignoreVary: true })) ?? fetch(request)

const isPicture = ({ url, destination }) =>
  new URL(url).pathname.startsWith('/static/') && (destination === 'image' || destination === 'font')

async function picture(request) {
  const cache = await caches.open(PICTURES).catch(() => undefined)
  const stored = await cache?.match(request)
  if (stored) return stored
  const answer = await fetch(request)
  // What a full device can't keep is shown all the same.
  if (answer.ok) await cache?.put(request, answer.clone()).catch(() => {})
  return answer
}

/** A picture keeps its address when it is drawn anew, which makes a new version of the app. */
async function renewPictures() {
  const cache = await caches.open(PICTURES)
  const stored = await cache.keys()
  await Promise.allSettled(stored.map(({ url }) => cache.add(new Request(url, { cache: 'no-cache' }))))
}

/** Those that the page had loaded before this worker was there, and those it may want first without a network. */
async function keepPictures(addresses) {
  const cache = await caches.open(PICTURES)
  // What the page has shown already needs no host any more.
  const add = address => cache.add(new Request(address, { cache: 'force-cache' }))
  await Promise.allSettled(addresses.map(async address => (await cache.match(address)) ?? add(address)))
}
