import { shallowReactive } from 'vue'
import { displayUrl, keepFile } from '../../platform/files'
import { keptFiles } from '../../platform/files/keptFiles'
import { httpRequest } from '../../platform/requests'
import { storage } from '../../platform/storage'
import { cdnAddress, webAddress } from './webAddress'

declare module '../../platform/storage' {
  interface StoredValues {
    image_cache_access: Readonly<Record<string, number>>
  }
}

/**
 * Pictures that were shown once are shown again without a network. Nobody waits for them: whoever draws a picture gets
 * its address, and its file as soon as that is there.
 */
export const DEFAULT_IMAGE = '/static/images/noImage.jpg'
const EMPTY = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='
const MAX_CACHE_COUNT = 200
/** How many more go when there are too many, so that not each new one takes an old one away. */
const SPARE = 10
const CACHE_DURATION = 7 * 86_400_000
const DOWNLOAD_TIMEOUT = 30_000
const MAX_CONCURRENT_DOWNLOADS = 3
const MOST_FAILURES = 3
const PAUSE = 60_000
/** Pictures drawn in one go are noted once. */
const JUST_NOW = 5000

/** The files that were read or fetched since the app began, by their address. */
const files = shallowReactive(new Map<string, string>())
const onTheWay = new Map<string, Promise<void>>()
const failures = new Map<string, { count: number; at: number }>()

const shownAt = () => storage.get('image_cache_access') ?? {}
const forgetShown = (addresses: readonly string[]) =>
  storage.set(
    'image_cache_access',
    Object.fromEntries(Object.entries(shownAt()).filter(([address]) => !addresses.includes(address))),
  )
const noteShown = (address: string) => storage.set('image_cache_access', { ...shownAt(), [address]: Date.now() })

/** It came with the app, or lies on this device already. */
const isLocal = (picture: string) => /^(\/?static\/|_file\/|(?!https?:)[a-z]+:)/.test(picture)
const addressOf = (picture: string) => webAddress(cdnAddress(picture))

/** What to show for an address or a path on the CDN. Read while something is drawn, it follows by itself. */
export function getImageUrl(picture: string) {
  if (!picture) return DEFAULT_IMAGE
  if (isLocal(picture)) return displayUrl(picture.replace(/^static\//, '/static/'))
  const address = addressOf(picture)
  if (!address) return DEFAULT_IMAGE
  const file = files.get(address)
  // Not while something is being drawn, which would take it for its own.
  queueMicrotask(() => void (file ? seen(address) : load(address)))
  if (file) return displayUrl(file)
  // It comes at once, and without a network there is nothing to ask for.
  return keptFiles.possible && isImageCached(address) ? EMPTY : address
}

/** Fetches what isn't there yet. Ends with the last of them, and never fails. */
export async function preloadImages(pictures: readonly string[]) {
  const addresses = pictures.filter(picture => picture && !isLocal(picture)).map(addressOf)
  await Promise.all(addresses.map(address => address && load(address)))
}

export const isImageCached = (picture: string) => (addressOf(picture) ?? '') in shownAt()

export const getCacheStats = () => ({
  count: Object.keys(shownAt()).length,
  maxCount: MAX_CACHE_COUNT,
  activeDownloads: running,
  queueLength: waiting.length,
})

export async function clearAllCache() {
  storage.remove('image_cache_access')
  files.clear()
  failures.clear()
  if (keptFiles.possible) await keptFiles.clear()
}

function seen(address: string) {
  if (Date.now() - (shownAt()[address] ?? 0) > JUST_NOW) noteShown(address)
}

function load(address: string) {
  if (!keptFiles.possible || files.has(address)) return
  const { count = 0, at = 0 } = failures.get(address) ?? {}
  if (count >= MOST_FAILURES) {
    if (Date.now() - at < PAUSE) return
    failures.delete(address)
  }
  const loading = onTheWay.get(address) ?? fetchOrRead(address).finally(() => onTheWay.delete(address))
  onTheWay.set(address, loading)
  return loading
}

async function fetchOrRead(address: string) {
  try {
    await (tidied ??= tidy())
    const kept = isImageCached(address) ? await keptFiles.read(address) : undefined
    const file = kept ?? (await inTurn(() => download(address)))
    files.set(address, keepFile(file))
    noteShown(address)
    if (!kept) await makeRoom()
  } catch (error) {
    console.warn('[图片缓存]', address, error)
    if (isImageCached(address)) forgetShown([address])
    failures.set(address, { count: (failures.get(address)?.count ?? 0) + 1, at: Date.now() })
  }
}

async function download(address: string) {
  const { status, data } = await httpRequest({ url: address, asFile: true, timeout: DOWNLOAD_TIMEOUT })
  if (status !== 200 || !(data instanceof Blob)) throw new Error(`下载失败: ${status}`)
  await keptFiles.write(address, data)
  return data
}

let running = 0
const waiting: (() => void)[] = []

async function inTurn<Result>(job: () => Promise<Result>) {
  if (running === MAX_CONCURRENT_DOWNLOADS) await new Promise<void>(resolve => waiting.push(resolve))
  else running++
  try {
    return await job()
  } finally {
    const next = waiting.shift()
    if (next) next()
    else running--
  }
}

let tidied: Promise<void> | undefined

/** Once after a start: what nobody has seen for a week goes, and files that a clean-up of the storage has left. */
async function tidy() {
  const since = Date.now() - CACHE_DURATION
  await forget(Object.keys(shownAt()).filter(address => shownAt()[address]! < since))
  const left = (await keptFiles.addresses()).filter(address => !isImageCached(address))
  await Promise.all(left.map(keptFiles.remove))
}

async function makeRoom() {
  const byAge = Object.entries(shownAt()).sort(([, one], [, other]) => one - other)
  const tooMany = byAge.length - MAX_CACHE_COUNT
  if (tooMany > 0) await forget(byAge.slice(0, tooMany + SPARE).map(([address]) => address))
}

async function forget(addresses: readonly string[]) {
  if (!addresses.length) return
  forgetShown(addresses)
  await Promise.all(addresses.map(keptFiles.remove))
}
