/*
 * Follows an invitation from the opened link to the count of uses that its owner sees on the host.
 * A code is kept while nobody is signed in, then bound after the sign-in, with the tab container's
 * gate as a second chance.
 */
import { expect, test, vi } from 'vitest'
import { switchAccount } from '../core/session/session'
import { storage } from '../platform/storage'
import { useTestApp } from '../testing'
import { bindPendingInviteAfterLogin, ensureInviteGate, keepInvitation } from './invitations'

vi.mock('../platform/pages', () => ({
  reLaunch: vi.fn<() => Promise<boolean>>(async () => true),
  openPages: { value: [] },
}))

const app = useTestApp()
/**
 * Signing up the same number again leads to the same friend, so the count can be read afterwards.
 */
const friend = () => app.host.signUp('13900139000')
const uses = async () => (await app.host.post('/account_sys/get_invitation_msg', {}, friend())).used_count
const path = '/account_sys/sign_invite_code'

// The last column is the count expected in the end. A lost answer still gives 1, though the host
// had already taken the code.
test.each([
  ['taken', undefined, 1],
  ['refused', { answer: { body: { code: 400, status: 'FAILED', msg: '邀请码不存在' } } }, 0],
  ['out of reach at first', { answer: { status: 502, body: '<html>Bad Gateway</html>' }, times: 1 }, 1],
  ['taken, but the answer got lost', { loseAnswer: true, times: 1 }, 1],
])('an invitation that is %s', async (_, fault, used) => {
  const me = storage.get('userid')
  const { invite_code } = await app.host.post('/account_sys/get_invitation_msg', {}, friend())
  // A code is stored just while nobody is signed in; with an account open, keepInvitation would
  // drop it.
  switchAccount()
  keepInvitation({ path: '/qy/app', query: { invite_code } })
  switchAccount(me)
  if (fault) app.host.faults.add({ path, ...fault })

  await bindPendingInviteAfterLogin()
  // Tries again if the first call left the code waiting, and does nothing once it is gone.
  await ensureInviteGate()

  expect(storage.has('pending_invite_code')).toBe(false)
  expect(await uses()).toBe(used)
})

test('an invitation opened while signed in binds nobody', async () => {
  const { invite_code } = await app.host.post('/account_sys/get_invitation_msg', {}, friend())
  keepInvitation({ path: '/qy/app', query: { invite_code } })
  await ensureInviteGate()
  expect(await uses()).toBe(0)
})
