/*
 * Checks how requests behave as a whole, against a test host that can be told to fail or to answer
 * late: repeating, queueing, the shared loading overlay and toasts. The table and the last test
 * call `readAnswer` and `masked` directly, without a request.
 */
import { expect, test } from 'vitest'
import { notices } from '../../platform/notices'
import { useTestApp } from '../../testing'
import { readAnswer } from './answers'
import { apiPost, apiRequest } from './client'
import { ApiInterceptorState } from './requestLine'
import { masked } from './requestLog'

const app = useTestApp()
const PETS = '/account_sys/get_all_regist_pet'
const soon = { retry: 2, retryDelay: 1 }

test('only what may arrive twice is asked again', async () => {
  // The first call may not be repeated, so it uses up one lost answer and fails; the second meets
  // the other one, asks again and succeeds. Had the first been repeated, it would have taken both.
  app.host.faults.add({ path: PETS, loseAnswer: true, times: 2 })
  await expect(apiPost(PETS, {}, { ...soon, showNativeToast: true })).rejects.toMatchObject({ kind: 'network' })
  expect(app.toasts).toEqual(['网络连接失败'])
  await expect(apiPost(PETS, {}, { ...soon, repeatable: true })).resolves.toMatchObject({ petid_msg: {} })
  expect(app.toasts).toHaveLength(1)
})

test('ten requests at a time, under one loading overlay', async () => {
  app.host.faults.add({ path: PETS, delay: 20 })
  const all = Array.from({ length: 13 }, (_, index) =>
    apiPost(PETS, {}, { showLoading: true, loadingTitle: `第${index}个` }),
  )
  // Read before any answer can come: ten of the 13 run and three wait in line. The overlay keeps
  // the title of the first.
  expect([ApiInterceptorState.getActiveRequestCount(), notices.loading]).toEqual([10, '第0个'])
  await Promise.all(all.slice(0, 10))
  expect(notices.loading).toBe('第0个')
  await Promise.all(all)
  expect([ApiInterceptorState.getActiveRequestCount(), notices.loading]).toEqual([0, undefined])
})

test('a refused order still tells which goods were the trouble', async () => {
  // The toast follows the order of `orderTexts`, not of this body, so the limit comes before the
  // missing goods; the empty list adds nothing.
  const body = { code: 62023, status: 'FAILED', not_exist_sku_ids: [7], limit_sku_ids: [8], not_enough_sku_ids: [] }
  app.host.faults.add({ path: PETS, answer: { body } })
  await expect(apiRequest({ url: PETS, method: 'POST', showNativeToast: true })).resolves.toMatchObject({
    not_exist_sku_ids: [7],
  })
  expect(app.toasts).toEqual(['部分商品超过购买限制；部分商品不存在'])
})

// Codes are compared strictly, so the string `'200'` counts as a failure, and so does an
// `error_code` of 0. A 600 means an expired session in `error_code`, but a plain refusal in
// `code`.
test.each([
  [200, { code: 200, status: 'SUCCESS' }, undefined],
  [200, 'OK', undefined],
  [200, { eat_msg: {} }, undefined],
  [200, { code: '200' }, { kind: 'refused', message: '请求失败' }],
  [200, { code: 200, status: 'FAILED', msg: '不行' }, { kind: 'refused', message: '不行' }],
  [200, { error_code: 0 }, { kind: 'refused' }],
  [200, { code: 503, error_msg: '维护中' }, { kind: 'server', message: '维护中' }],
  [200, { error_code: 600 }, { kind: 'expired' }],
  [200, { code: 600 }, { kind: 'refused' }],
  [502, '<html>Bad Gateway</html>', { kind: 'server', message: '网络连接失败' }],
  [404, '', { kind: 'server', message: '请求地址不存在' }],
  [200, '<!DOCTYPE html><title>Hotel Wi-Fi</title>', { kind: 'server', message: '网络连接失败' }],
  [200, '<!doctype html>500 Internal Server Error', { kind: 'server' }],
])('status %i with %j', (status, data, failure) => {
  if (failure) expect(() => readAnswer({ status, data })).toThrow(expect.objectContaining(failure))
  else expect(readAnswer({ status, data })).toBe(data)
})

test('secrets stay out of the log', () => {
  const secret = 'S3CRET'
  const body = { userid: secret, new_password: secret, ver_code: secret, list: [{ token: secret }], nickname: '团子' }
  // Here the secret is also a key, so masking values alone would not do.
  const gift = { receiver_phone: secret, address_msg: secret, redeem_code_datas: { [secret]: {} } }
  const text = JSON.stringify(masked({ ...body, ...gift, header: { 'x-user-id': secret } }))
  expect(text).not.toContain(secret)
  expect(text).toContain('团子')
})
