/*
 * Checks how the demand for a newer app is read, shown and withdrawn, against a test host whose
 * settings and faults each test changes. Page changes are mocked, so a relaunch shows up only as a
 * call to `reLaunch`. The lock in storage links the steps of the first test: one call writes it,
 * and later ones go by it.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { modals } from '../../platform/notices'
import { reLaunch } from '../../platform/pages'
import { storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { checkAndShowForceUpdateModal, getForceUpdateDecision } from './appUpdateService'

vi.mock('../../platform/pages', () => ({
  reLaunch: vi.fn<typeof reLaunch>(async () => true),
  openPages: { value: [] },
}))
vi.mock('../../platform/phone/launchScreen', () => ({ closeLaunchScreen() {} }))

const app = useTestApp()
const fresh = { forceServerCheck: true }
/**
 * Answers the dialog and waits for one of two ends: the dialog is back (1 + 0), or the app was
 * relaunched (0 + 1).
 */
const press = async () => {
  modals[0]!.answer(true)
  await vi.waitFor(() => expect(modals.length + vi.mocked(reLaunch).mock.calls.length).toBe(1))
}

test('the dialog stays until the host no longer demands a newer app', async () => {
  app.host.settings.appVersion = 300
  expect(await checkAndShowForceUpdateModal(fresh)).toBe(false)
  app.host.settings.mustUpdate = true
  // The second call forces no check, so it takes the stored answer of the call before, when
  // nothing was demanded yet.
  expect(await Promise.all([checkAndShowForceUpdateModal(fresh), checkAndShowForceUpdateModal()])).toEqual([
    true,
    false,
  ])
  await nextTick()
  expect(modals).toHaveLength(1)
  expect(modals[0]).toMatchObject({ title: '更新提示', showCancel: false })
  await press()
  expect(await checkAndShowForceUpdateModal()).toBe(true)
  expect(modals).toHaveLength(1)

  app.host.settings.mustUpdate = false
  // With the lock in place, the loop would go by the old demand and show the dialog again instead
  // of asking the host.
  storage.remove('app_force_update_lock_v1')
  await press()
  expect(modals).toHaveLength(0)
  expect(reLaunch).toHaveBeenCalledOnce()
})

test('whoever can’t reach the host may go on', async () => {
  app.host.faults.add({ path: '/basic_main/app/version', answer: { status: 404, body: 'nothing here' } })
  expect(await checkAndShowForceUpdateModal(fresh)).toBe(false)
  expect(app.toasts).toEqual([])
})

// The first answer has its fields in `data`, the version as text; the second has them beside an
// empty `data`, under the other spelling. Both come to 300, which is above the app's 299.
test.each([{ data: { appVersion: '300', mustUpdate: 1 } }, { data: null, app_version: 300, must_update: 1 }])(
  'a demand counts wherever the answer has it: %j',
  async fields => {
    app.host.faults.add({ path: '/basic_main/app/version', answer: { body: { code: 200, ...fields } } })
    expect(await getForceUpdateDecision(fresh)).toMatchObject({ shouldForceUpdate: true, appVersion: 300 })
  },
)
