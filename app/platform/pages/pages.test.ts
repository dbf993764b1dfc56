import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import {
  guardPages,
  navigateBack,
  navigateTo,
  openOverlay,
  openPages,
  pageCovered,
  pageUrl,
  parseUrl,
  pressBack,
  redirectTo,
  reLaunch,
  startPages,
} from '.'

const component = { default: defineComponent({}) }
let deliver: () => void
/** A page whose code is still being fetched until the test delivers it. */
const slow = () => new Promise<typeof component>(resolve => (deliver = () => resolve(component)))
const route = (path: string, load = async () => component) => ({ path, title: '', colours: 'grey', load })
const urls = () => openPages.value.map(page => page.url)

beforeEach(async () => {
  guardPages(() => true)
  await startPages([route('/home'), route('/a'), route('/b'), route('/slow', slow)])
  await reLaunch('/home')
})

test.each([
  ['/a', { path: '/a', query: {} }],
  ['/a?x=1&y=%E5%92%AA&x=2', { path: '/a', query: { x: '2', y: '咪' } }],
  ['/a?url=%2Fb%3Fid%3D1%26n%3D%2525', { path: '/a', query: { url: '/b?id=1&n=%25' } }],
  ['/a?token=ab==&what?&=#top', { path: '/a', query: { token: 'ab==', 'what?': '', '': '' } }],
  ['/a?share=100%&n=%E5', { path: '/a', query: { share: '100%', n: '%E5' } }],
])('%s is cut and decoded once', (url, parsed) => expect(parseUrl(url)).toEqual(parsed))

test('an address is read as it was written', () => {
  const query = { from: '', url: '/b?id=1&n=%25', readonly: 0, name: undefined }
  const url = pageUrl('/a', query)
  expect(parseUrl(url)).toEqual({ path: '/a', query: { url: query.url, readonly: '0' } })
  expect(pageUrl('/a', { id: '' })).toBe('/a')
})

test('a second tap opens nothing while the first page is on its way', async () => {
  const first = navigateTo('/slow')
  expect(await navigateTo('/slow')).toBe(false)
  deliver()
  expect(await first).toBe(true)
  expect(urls()).toEqual(['/home', '/slow'])
})

test.each([
  ['the back button', pressBack, ['/home', '/a']],
  ['a page that closes itself', navigateBack, ['/home']],
  ['another page that was tapped', () => navigateTo('/b'), ['/home', '/a', '/b']],
  ['a page that takes the place', () => redirectTo('/b'), ['/home', '/b']],
])('%s calls off a page that is on its way', async (_, act, left) => {
  await navigateTo('/a')
  const late = navigateTo('/slow')
  await act()
  deliver()
  expect(await late).toBe(false)
  expect(urls()).toEqual(left)
})

test('nothing keeps a relaunch from happening', async () => {
  await navigateTo('/a')
  const relaunch = reLaunch('/slow')
  pressBack()
  await navigateBack()
  expect(await redirectTo('/b')).toBe(false)
  expect(await navigateTo('/b')).toBe(false)
  deliver()
  expect(await relaunch).toBe(true)
  expect(urls()).toEqual(['/slow'])
})

test('pages take their overlays along, except one that must be answered', async () => {
  await navigateTo('/a')
  const close = vi.fn()
  openOverlay(close)
  const answered = openOverlay(() => false, true)
  expect(pressBack()).toBe(true)
  expect(close).not.toHaveBeenCalled()
  await reLaunch('/b')
  expect(close).toHaveBeenCalledOnce()
  expect(urls()).toEqual(['/b'])
  expect(pageCovered.value).toBe(true)
  await navigateTo('/a')
  expect(pageCovered.value, 'by the one that must be answered').toBe(true)
  answered()
  expect(pageCovered.value).toBe(false)
  expect(pressBack()).toBe(true)
  expect(pressBack()).toBe(false)
})

test('the guard is asked before every kind of opening', async () => {
  guardPages(url => !url.startsWith('/b'))
  for (const open of [navigateTo, redirectTo, reLaunch]) expect(await open('/b?id=1')).toBe(false)
  expect(urls()).toEqual(['/home'])
})
