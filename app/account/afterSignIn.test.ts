/*
 * Takes a host's sign-in reply through to the opened app, once with a reply that succeeds and then
 * with replies that must be turned down. The first test signs out and comes back with a new token,
 * to see that what was stored under the old credential follows. The others compare the credential
 * before and after.
 */
import { expect, test, vi } from 'vitest'
import { signOut } from '../core/session/accounts'
import { getHasPwdForUser } from '../core/profile/hasPwd'
import { credential } from '../core/session/session'
import { anyStorage, storage } from '../platform/storage'
import { useTestApp } from '../testing'
import { applyLoginSuccessFromResponseData } from './afterSignIn'

/**
 * Vitest lifts the mock above the imports, so its function has to be hoisted too. It answers true
 * because entering the app throws on false.
 */
const reLaunch = vi.hoisted(() => vi.fn<(url: string) => Promise<boolean>>(async () => true))
vi.mock('../platform/pages', () => ({ reLaunch, openPages: { value: [] } }))

const app = useTestApp()

test('a reply in a list signs in, and whoever comes back by another way finds their things', async () => {
  anyStorage.set(`newbie_guide_v1_${credential()}`, 'done')
  storage.set('im_user_phone_number', '13800138000')
  signOut()
  const token = app.host.signUp()

  // Nothing is passed as sent, so the phone number has to be asked from the host with the new
  // token.
  await applyLoginSuccessFromResponseData([{ code: 200, token, has_pwd: 1, clear_del_acc_record: 1 }])

  expect(credential()).toBe(token)
  expect(getHasPwdForUser(token)).toBe(1)
  expect(anyStorage.get(`newbie_guide_v1_${token}`)).toBe('done')
  expect(app.toasts).toEqual(['账号注销已取消登记'])
  expect(reLaunch).toHaveBeenCalledOnce()
})

// The last case has a token, but its code is text and not the number 200. Without a message of its
// own it falls back to the general one.
test.each([
  ['登录响应无效', 'OK'],
  ['登录凭证为空', { code: 200, status: 'SUCCESS' }],
  ['账号已停用', [{ code: 403, status: 'FAILED', msg: '账号已停用' }]],
  ['登录失败', { code: '200', token: 'x' }],
])('%s: the old session stays', async (text, reply) => {
  const before = credential()
  await expect(applyLoginSuccessFromResponseData(reply)).rejects.toThrow(text)
  expect(credential()).toBe(before)
})
