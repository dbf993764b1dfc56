/*
 * Checks paged pulls, kept replies and stored versions against the host of the test app. Stock is
 * added straight in the host's database, past the app's own writes, so no kept reply is cleared
 * and a stale one can be told from a fresh one by its count. Tests that move the clock fake it,
 * and the real one returns after each.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { StockFields } from '../../api/stock'
import { addStockItem } from '../../host/stock'
import { findSession } from '../../host/core/sessions'
import { credential, switchAccount } from '../core/session/session'
import { storage } from '../platform/storage'
import { useTestApp } from '../testing'
import { API_ENDPOINTS } from './constants'
import { makeRequest, forceRefresh, getAllItemsComplete } from './inventoryApi'
import { versionManager } from './versionManager'

const app = useTestApp()
const PULL = API_ENDPOINTS.GET_ALL_ITEMS
const fields = { itemname: '罐头', itembigclass: '食物', itemclass: '罐头', stock_amount: 1 } as StockFields
function add(count: number) {
  // The owner is looked up at each call, so the items go to whoever is logged in then.
  const owner = findSession(app.host.db, app.host.now, credential())!.userId
  for (let index = 0; index < count; index++) addStockItem(app.host.db, owner, app.host.now, fields)
}
afterEach(() => vi.useRealTimers())

test('a pull that was cut off says no version, or what is missing would never come', async () => {
  add(130)
  expect(await getAllItemsComplete({ maxPages: 1 })).toMatchObject({ total_count: 100, page_count: 1 })
  expect((await getAllItemsComplete({ maxPages: 1 })).item_version).toBeUndefined()
  // The version is the first page's and already covers all 130 items: they are numbered from `now`
  // to `now + 129`.
  expect(await getAllItemsComplete({ maxPages: 2 })).toMatchObject({
    total_count: 130,
    item_version: String(app.host.now + 129),
  })
})

test('an answer of the last minutes will do, for the account that it was given to', async () => {
  const count = async () => (await makeRequest(PULL, {}, { showLoading: false, useCache: true })).item_datas.length
  // Only `Date` is faked; timers that requests may wait for keep running.
  vi.useFakeTimers({ toFake: ['Date'] })
  add(1)
  expect(await count()).toBe(1)
  add(1)
  vi.advanceTimersByTime(299_999)
  expect(await count()).toBe(1)
  // At exactly 300,000 ms the reply's age is no longer below the limit, so the host is asked
  // again.
  vi.advanceTimersByTime(1)
  expect(await count()).toBe(2)
  add(1)
  expect((await forceRefresh(PULL, {}, { showLoading: false })).item_datas).toHaveLength(3)
  switchAccount(app.host.signUp('13900139000'))
  expect(await count()).toBe(0)
})

test('a version is good for thirty days', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  expect([versionManager.setVersion(12), versionManager.setVersion('-1')]).toEqual([true, false])
  vi.advanceTimersByTime(30 * 86_400_000)
  expect(versionManager.getVersion()).toBe(12)
  // Thirty days to the millisecond still count; one more drops the stored entry too.
  vi.advanceTimersByTime(1)
  expect(versionManager.getVersion()).toBe('-1')
  expect(storage.has('inventory_item_version')).toBe(false)
})

test.each([
  ['10', '9', 1],
  ['b', 'a', 1],
  ['-1', '3', -1],
  [3, '-1', 1],
  ['-1', '-1', 0],
])('version %s beside %s: %i', (one, other, order) => {
  expect(versionManager.compareVersion(one, other)).toBe(order)
})
