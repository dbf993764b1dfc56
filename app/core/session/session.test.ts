/*
 * Runs the session code against the test app's host: how a family visit or a person's own session
 * ends, what late answers may still do, and what survives a renewed credential. Requests go
 * through the real sending code, so its queue and its dropping of outdated requests take part.
 * Only page changes are mocked, which lets the tests count them.
 */
import { expect, test, vi } from 'vitest'
import { reLaunch } from '../../platform/pages'
import { anyStorage, storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { signIn } from './accounts'
import { cacheManager } from '../storage/cacheManager'
import { apiPost } from '../requests/client'
import { enterFamilyMode } from './familyMode'
import { LOGIN_PAGE, TABBAR_PAGE } from '../ways/pageRoutes'
import { checkTokenAndAutoLogin } from '../profile/refreshSession'
import { credential, isLoggedIn, renewCredential } from './session'
import { fetchUserInfo, userInfo, userNickname } from '../profile/userStore'

// Answering true matters: `completeFamilySwitch` throws on false. With no open pages,
// `redirectToLogin` can't find the sign-in page and has to launch it.
vi.mock('../../platform/pages', () => ({
  reLaunch: vi.fn<typeof reLaunch>(async () => true),
  openPages: { value: [] },
}))

const app = useTestApp()
const pets = () => apiPost('/account_sys/get_all_regist_pet', {})

test('a family session that ends under many requests returns to the main account, once', async () => {
  const main = credential()
  const family = app.host.visitFamily('13900139000', '13800138000')
  enterFamilyMode(family, { family_id: 1 })
  await pets()
  app.host.expire(family)

  // More than the ten that run at a time, so some still wait in line when the session ends. The
  // first expired answer switches the account; the others are dropped or carry a credential that
  // is no longer open, so neither notice nor relaunch repeats.
  const answers = await Promise.allSettled(Array.from({ length: 14 }, pets))

  expect(answers.every(({ status }) => status === 'rejected')).toBe(true)
  expect(app.toasts).toEqual(['家庭登录已过期，已返回主账号'])
  expect(reLaunch).toHaveBeenCalledExactlyOnceWith(TABBAR_PAGE)
  expect(credential()).toBe(main)
  await expect(pets()).resolves.toMatchObject({ code: 200 })
})

test('a late answer never ends or feeds the next session', async () => {
  const { host } = app
  const first = credential()
  // The delay keeps both requests under way until the other person has signed in.
  host.faults.add({ path: '/account_sys/get_all_regist_pet', delay: 50, times: 2 })
  const late = Promise.allSettled([pets(), pets()])
  host.expire(first)
  signIn(host.signUp('13700137000'), '13700137000')

  expect(await late).toMatchObject([{ reason: { kind: 'dropped' } }, { reason: { kind: 'dropped' } }])
  expect(isLoggedIn.value).toBe(true)
  expect(app.toasts).toEqual([])
})

test('an ended session opens the sign-in page once, and the same person finds their things again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const guide = () => anyStorage.get(cacheManager.generateUserKey('newbie_guide_v1'))
  await fetchUserInfo()
  anyStorage.set(cacheManager.generateUserKey('newbie_guide_v1'), 'done')
  app.host.expire(credential())
  vi.mocked(reLaunch).mockClear()
  await Promise.allSettled([pets(), pets(), pets()])
  // Runs the 1.5 s wait between the notice and the sign-in page at once.
  vi.runAllTimers()
  vi.useRealTimers()

  expect(app.toasts).toEqual(['登录已失效，请重新登录'])
  expect(reLaunch).toHaveBeenCalledExactlyOnceWith(LOGIN_PAGE)
  // The same phone number as before: what sign-out had moved under the "signed-out" name moves on
  // to the new credential.
  signIn(app.host.signUp(), '13800138000')
  expect(guide()).toBe('done')
  // Another number clears the user data instead. `guide` only looks under the new credential, so
  // the keys themselves are searched as well.
  signIn(app.host.signUp('13700137000'), '13700137000')
  expect(guide()).toBeUndefined()
  expect(storage.keys().filter(key => key.startsWith('newbie'))).toEqual([])
})

test('a renewed credential keeps every stored thing', async () => {
  const before = credential()
  app.host.settings.rotateCredential = true
  cacheManager.setPetListCache([{ petId: 1 }])
  anyStorage.set(`record_calendar_mark:${before}:1:-1`, 'marks')

  expect(await checkTokenAndAutoLogin()).toBe(true)

  expect(credential()).not.toBe(before)
  expect(cacheManager.getPetListCache()).toEqual([{ petId: 1 }])
  expect(anyStorage.get(`record_calendar_mark:${credential()}:1:-1`)).toBe('marks')
  expect(storage.keys().some(key => key.includes(before))).toBe(false)
})

test('two tabs that renew at once lose nothing', async () => {
  const { host } = app
  host.settings.rotateCredential = true
  host.faults.add({ path: '/account_sys/update_token_of_qy_pet', delay: 20 })
  cacheManager.setPetListCache([{ petId: 1 }])
  const renewal = checkTokenAndAutoLogin()
  const theirs = host.signUp()
  // Plays the other tab while the first renewal waits for its answer. The keys have to move first,
  // since `credential()` names the old owner only until `renewCredential` runs.
  cacheManager.migrateUserScopedKeys(credential(), theirs)
  renewCredential(theirs)
  await renewal
  expect(credential()).not.toBe(theirs)
  expect(cacheManager.getPetListCache()).toEqual([{ petId: 1 }])
})

// The last column tells whether the person stays signed in: only a clear refusal ends the session,
// not a lost answer or a host in trouble.
test.each([
  ['no answer', { loseAnswer: true }, true],
  ['a proxy in trouble', { answer: { status: 502, body: '<html>Bad Gateway</html>' } }, true],
  ['a crash in the host', { answer: { body: { code: 500, error_code: 500, status: 'FAILED' } } }, true],
  ['a plain no', { answer: { body: { code: 403, status: 'FAILED', msg: '账号已停用' } } }, false],
])('renewing the session: %s', async (_, fault, stays) => {
  await fetchUserInfo()
  app.host.faults.add({ path: '/account_sys/update_token_of_qy_pet', ...fault })
  expect(await checkTokenAndAutoLogin()).toBe(stays)
  expect(Boolean(credential())).toBe(stays)
  expect(Boolean(userInfo.value.phonenumber)).toBe(stays)
  expect(userNickname.value).toBe('萌宠小主人')
})
