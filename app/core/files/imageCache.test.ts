/*
 * Runs the picture cache against a device and a network held in memory. The disk map outlives each
 * simulated start, while resetting the modules empties what the cache holds in its own variables.
 * So a test can tell a picture read back from the device from one fetched again, by the recorded
 * requests.
 */
import { beforeEach, expect, test, vi } from 'vitest'

const disk = vi.hoisted(() => new Map<string, Blob>())
const fetched = vi.hoisted(() => vi.fn<(url: string) => void>())
vi.mock('../../platform/files/keptFiles', () => ({
  keptFiles: {
    possible: true,
    addresses: async () => [...disk.keys()],
    read: async (address: string) => disk.get(address),
    write: async (address: string, file: Blob) => void disk.set(address, file),
    remove: async (address: string) => disk.delete(address),
  },
}))
vi.mock('../../platform/requests', () => ({
  httpRequest: async ({ url }: { url: string }) => {
    fetched(url)
    return { status: url.endsWith('gone.png') ? 404 : 200, data: new Blob(['GIF8']) }
  },
}))

/** The app after a start, with what it had stored. */
async function start() {
  // The access times are read before the reset and set again after it, so that the new modules
  // know the files left on disk. Without them the first load would clear those files away as
  // leftovers.
  const { storage: before } = await import('../../platform/storage')
  const shown = before.get('image_cache_access')
  vi.resetModules()
  const { storage } = await import('../../platform/storage')
  storage.set('image_cache_access', shown)
  const { globalData } = await import('../requests/globalData')
  globalData.cdn_prefix = 'https://cdn.example/files'
  return import('./imageCache')
}
beforeEach(async () => {
  disk.clear()
  fetched.mockClear()
  ;(await import('../../platform/storage')).storage.clear()
})

test('a picture comes from the network once, and from the device ever after', async () => {
  const address = 'https://cdn.example/files/shops/a.png'
  let { getImageUrl, preloadImages } = await start()
  // Both calls queue a load for the same address; the second joins the first, which is why one
  // request is counted below.
  expect([getImageUrl('/shops/a.png'), getImageUrl(address)]).toEqual([address, address])
  await vi.waitFor(() => expect(getImageUrl(address)).toMatch(/^blob:/))
  ;({ getImageUrl, preloadImages } = await start())
  // Nothing that a phone without a network would ask for in vain.
  expect(getImageUrl('shops/a.png')).toMatch(/^data:/)
  await preloadImages([address])
  expect(getImageUrl('shops/a.png')).toMatch(/^blob:/)
  expect(fetched).toHaveBeenCalledOnce()
  expect([getImageUrl(''), getImageUrl('static/images/icon.png')]).toEqual([
    '/static/images/noImage.jpg',
    '/static/images/icon.png',
  ])
})

test('one that can’t be had is tried three times, and then left alone for a while', async () => {
  const { preloadImages, isImageCached } = await start()
  // Each round waits for the last, as calls made together would share one attempt. After three
  // failures the next calls return without a request, since the pause of a minute isn't over.
  for (let times = 0; times < 5; times++) await preloadImages(['gone.png'])
  expect([fetched.mock.calls.length, isImageCached('gone.png')]).toEqual([3, false])
})

test('the oldest make room, and what nobody sees for a week goes', async () => {
  const { preloadImages, getCacheStats } = await start()
  // One above the limit of 200: the 201st takes 1 + 10 of the oldest away, which leaves 190.
  await preloadImages(Array.from({ length: 201 }, (_, place) => `${place}.png`))
  expect([getCacheStats().count, disk.size]).toEqual([190, 190])

  // Eight days are past the seven that a picture is kept. Tidying happens once per start, so the
  // clock must move before the new one.
  vi.useFakeTimers({ now: Date.now() + 8 * 86_400_000 })
  await (await start()).preloadImages(['new.png'])
  vi.useRealTimers()
  expect([...disk.keys()]).toEqual(['https://cdn.example/files/new.png'])
})
