/*
 * Checks the family guard in both roles: refusing to open a blocked page, and closing one that is
 * already open. Page functions are mocked, while the session and the notices run through the test
 * app.
 */
import { expect, test, vi } from 'vitest'
import { useTestApp } from '../../testing'
import { guardFamilyNavigation, guardFamilyPageAccess } from './familyGuard'
import { enterFamilyMode } from './familyMode'

const pages = vi.hoisted(() => ({ leavePage: vi.fn<() => void>(), topPage: { value: { route: { path: '' } } } }))
vi.mock('../../platform/pages', () => pages)

const app = useTestApp()
const settings = '/pages/settings/settings'

test('a family’s sub-account stays out of what is the owner’s, and reads why once', () => {
  const open = `${settings}?from=me`
  expect(guardFamilyNavigation(open)).toBe(true)
  enterFamilyMode('family:1', { family_id: 1 })
  expect(
    [open, 'pages/settings/settings', '/package_discover/pages/discover/feed'].some(url => guardFamilyNavigation(url)),
  ).toBe(false)
  // Blocked entries match from the start of the path, so "doctor-cat-settings" isn't caught by
  // "/pages/settings/", and an empty address becomes "/", which matches none.
  expect(
    ['/pages/doctor-cat-settings/doctor-cat-settings', '/package_accounting/pages/accounting/accounting', ''].every(
      url => guardFamilyNavigation(url),
    ),
  ).toBe(true)
  expect(app.toasts).toEqual(['家庭子账号暂不支持该功能'])
})

test('a page that is open all the same closes once, and no other in its place', () => {
  enterFamilyMode('family:1', { family_id: 1 })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  pages.topPage.value.route.path = settings
  expect([guardFamilyPageAccess(settings), guardFamilyPageAccess(settings)]).toEqual([false, false])
  vi.runAllTimers()
  expect(pages.leavePage).toHaveBeenCalledOnce()
  // The mocked top page is still the settings page, so the timer for the mailbox finds another
  // path and leaves it open.
  guardFamilyPageAccess('/pages/mailbox/mailbox')
  vi.runAllTimers()
  vi.useRealTimers()
  expect(pages.leavePage).toHaveBeenCalledOnce()
})
