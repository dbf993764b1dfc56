/*
 * Runs the push registration against a test host, with an in-memory push service in place of the
 * phone's. Push starts once for the whole file, so the tests share one registration and its stored
 * state, and each waits first until the host links the phone to the default account again. They
 * then switch accounts and wait for the host's table or the registration to catch up.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { phone } from '../../platform/phone'
import { storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { switchAccount } from '../session/session'
import { initPush, startPush } from './push'

const app = useTestApp()

/** Each registration has a name of its own. */
let living: string | undefined
let registrations = 0
const push = {
  // The name holds until `unregister` clears it; the next call then counts on, from `phone-1` to
  // `phone-2`.
  clientId: async () => (living ??= `phone-${++registrations}`),
  unregister: vi.fn<() => Promise<void>>(async () => void (living = undefined)),
  allowed: () => true,
  undecided: () => false,
  askPermission: async () => true,
  listen() {},
  notify() {},
  setBadge() {},
  clearNotices() {},
}

beforeAll(() => {
  // Must come first: `startPush` reads `phone.push.allowed` at once.
  Object.assign(phone, { system: 'android', push })
  startPush()
})
// The account before this test may still be leaving.
beforeEach(() => vi.waitFor(() => expect(owner()).toBe('13800138000')))

/** Whose messages the host sends to this phone. */
const owner = () =>
  app.host.db.get<{ phonenumber: string }>(
    'SELECT phonenumber FROM account JOIN push_client ON account_id = id WHERE push_clientid = ?',
    living ?? '',
  )?.phonenumber

test('messages follow whoever is signed in, and end with the last sign-out', async () => {
  switchAccount(app.host.signUp('13900139000'))
  await vi.waitFor(() => expect(owner()).toBe('13900139000'))
  switchAccount()
  await vi.waitFor(() => expect(living).toBeUndefined())
  switchAccount(app.host.signUp())
  await vi.waitFor(() => expect(owner()).toBe('13800138000'))
})

test.each([
  ['refused', { answer: { body: { code: 500, status: 'FAILED' } } }],
  ['never answered', { loseAnswer: true }],
])('a phone that the host %s is told again', async (_, fault) => {
  app.host.faults.add({ path: '/account_sys/store_unicloud_msg', ...fault, times: 1 })
  const warn = vi.spyOn(console, 'warn').mockClear()
  switchAccount(app.host.signUp('13900139000'))
  await vi.waitFor(() => expect(warn).toHaveBeenCalled())
  expect(storage.has('pending_push_token')).toBe(true)
  // Starts a turn right away instead of waiting out the first pause of 3000 ms.
  initPush()
  await vi.waitFor(() => expect(storage.has('pending_push_token')).toBe(false))
  expect(owner()).toBe('13900139000')
})

test('a phone that could not be unregistered is, once that works', async () => {
  // Only the first call fails. The stored id is removed after a successful `unregister`, so the
  // next turn still finds it and tries again.
  push.unregister.mockRejectedValueOnce(new Error('no network'))
  switchAccount()
  await vi.waitFor(() => expect(push.unregister).toHaveBeenCalled())
  initPush()
  await vi.waitFor(() => expect(living).toBeUndefined())
})
