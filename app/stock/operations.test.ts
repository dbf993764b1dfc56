/*
 * Opens a piece through the app while the host is made to fail, and follows the amount left in the
 * store.
 */
import { expect, test } from 'vitest'
import type { StockFields } from '../../api/stock'
import { addStockItem } from '../../host/stock'
import { findSession } from '../../host/core/sessions'
import { credential } from '../core/session/session'
import { unanswered, useTestApp } from '../testing'
import { startUsingItems } from './operations'
import { stockStore } from './stockStore'

const app = useTestApp()

test('a piece whose opening got no answer isn’t opened twice, and the next one is', async () => {
  const fields = { itemname: '罐头', itembigclass: '食物', itemclass: '', stock_amount: 5 } as StockFields
  const owner = findSession(app.host.db, app.host.now, credential())!.userId
  const { item_id } = addStockItem(app.host.db, owner, app.host.now, fields)
  await stockStore.refresh()
  const use = () => startUsingItems([item_id])
  const left = () => stockStore.find(item_id)!.stock_amount

  // The attempt fails, and so does the pull that follows it. The store therefore keeps the item's
  // old version, from which the second attempt builds the same `entry_id`.
  app.host.faults.add(unanswered('/item_inv_pro/start_use_items'))
  // Nor can the app find out what became of it.
  app.host.faults.add({ path: '/item_inv_pro/get_all_item_inv', answer: { status: 502, body: '' }, times: 1 })
  await expect(use()).rejects.toThrow()
  expect(left()).toBe(5)
  await use()
  expect(left()).toBe(4)
  // The answer before brought a new version, so this is a new opening: 4 becomes 3.
  await use()
  expect(left()).toBe(3)
})
