/*
 * Checks that what led somebody here reaches the host and is then forgotten on the device.
 * Promotions and advertisements go with a sign-in, a promotion seen later is told by a watcher,
 * and the install is asked about on a timetable. Each test lets something fail first, to see that
 * nothing is lost by it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { apiRequest } from '../../core/requests/client'
import { switchAccount } from '../../core/session/session'
import { phone } from '../../platform/phone'
import { storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { applyLoginSuccessFromResponseData } from '../afterSignIn'
import { getPendingChannelCode, reportChannelCode, savePendingChannelCode } from './channelCode'
import { getPendingTencentClickId, mergeRegistLoginAttributionPayload, savePendingTencentClickId } from './clickId'
import { findIn } from './findIn'
import { startInstallTrace } from './installTrace'

// The rest of the module stays real, because findIn parses links with it.
vi.mock('../../platform/pages', async original => ({
  ...(await original<object>()),
  reLaunch: vi.fn<() => Promise<boolean>>(async () => true),
}))

const app = useTestApp()
const phonenumber = '13900139000'
/**
 * Read straight from the host's database, so it shows what was stored and not what was sent.
 */
const origins = () => app.host.db.get('SELECT channel_code, click_id FROM account WHERE phonenumber = ?', phonenumber)

/**
 * Signs up with a code as a person would. The payload is handed on as what was sent, too, since
 * pending values are cleared by comparing them with it.
 */
async function signUp() {
  await app.host.post('/account_sys/phonenumber_sendcode', { phonenumber })
  const ver_code = app.host.codes.latest(phonenumber)!
  const proof = await app.host.post('/account_sys/verify_phonenumber_vercode', { phonenumber, ver_code })
  const data = mergeRegistLoginAttributionPayload({ phonenumber, ...proof })
  const answer = await apiRequest({ url: '/account_sys/regist_login_account', method: 'POST', data })
  await applyLoginSuccessFromResponseData(answer, data)
}

test('what led somebody here goes with the sign-in that succeeds: the last promotion, the first advertisement', async () => {
  switchAccount()
  // The second round overwrites the promotion but not the advertisement, which leaves "last" and
  // "first".
  for (const each of ['first', 'last']) {
    savePendingChannelCode(each)
    savePendingTencentClickId(each)
  }
  // The first attempt fails at the final step, so both values must still be pending for the
  // second.
  app.host.faults.add({ path: '/account_sys/regist_login_account', answer: { status: 502, body: '' }, times: 1 })
  await expect(signUp()).rejects.toThrow()
  app.host.pass(60_000)
  await signUp()
  expect(origins()).toEqual({ channel_code: 'last', click_id: 'first' })
  expect([getPendingChannelCode(), getPendingTencentClickId()]).toEqual(['', ''])
})

test('a promotion seen while signed in is told by itself, once the host can be reached', async () => {
  // The watcher tells nothing until it has both an account and a phone number.
  storage.set('im_user_phone_number', phonenumber)
  switchAccount(app.host.signUp(phonenumber))
  app.host.faults.add({
    path: '/account_sys/channel_review',
    answer: { body: { code: 400, status: 'FAILED' } },
    times: 1,
  })
  // The warning marks the end of the refused attempt; after it the promotion must still be
  // pending.
  const warn = vi.spyOn(console, 'warn')
  savePendingChannelCode('fair')
  const stop = reportChannelCode()
  await vi.waitFor(() => expect(warn).toHaveBeenCalled())
  // The second watcher runs at once when it is made, and that run is the new attempt.
  stop()
  expect(getPendingChannelCode()).toBe('fair')
  reportChannelCode()
  await vi.waitFor(() => expect(getPendingChannelCode()).toBe(''))
  expect(origins()).toMatchObject({ channel_code: 'fair' })
})

test('what led to the install is asked for until it is known, or two minutes long, and never again', async () => {
  vi.useFakeTimers()
  const getInstallTrace = vi.fn<() => Promise<unknown>>(async () => ({}))
  phone.installTrace = { startInit: async () => {}, registerWakeupTrace: async () => '', getInstallTrace }
  const start = () => startInstallTrace((_, data) => findIn(data, 'feed_id') !== '')

  // The failure at 3 seconds counts as no answer, and the one at 6 seconds has the id. That makes
  // two calls, and none of the later delays is used.
  getInstallTrace.mockRejectedValueOnce(new Error('not yet'))
  getInstallTrace.mockResolvedValueOnce({ pr: 'feed_id=42' })
  void start()
  await vi.advanceTimersByTimeAsync(200_000)
  expect(getInstallTrace).toHaveBeenCalledTimes(2)
  // Forgets that the install was traced. From now on the answers are empty, so all six delays are
  // used up: 2 + 6 = 8 calls.
  storage.clear()
  void start()
  await vi.advanceTimersByTimeAsync(200_000)
  expect(getInstallTrace).toHaveBeenCalledTimes(8)
  // The stored mark ends this before any delay, so it can be awaited without moving the clock.
  await start()
  expect(getInstallTrace).toHaveBeenCalledTimes(8)
})
afterEach(() => vi.useRealTimers())
