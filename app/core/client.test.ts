import { afterEach, beforeEach, expect, test } from 'vitest'
import { testHost, type TestHost } from '../../host/testing'
import { storage } from '../platform/storage'
import { apiPost } from './client'
import { globalData } from './globalData'
import { switchAccount } from './session'

let host: TestHost
beforeEach(async () => {
  host = await testHost()
  globalData.host_http = host.url
  switchAccount(host.signUp())
})
afterEach(async () => {
  storage.clear()
  await host.close()
})

test('asks as whoever is signed in', async () => {
  const { petid_msg } = await apiPost('/account_sys/get_all_regist_pet', {})
  expect(petid_msg).toEqual({})
})
