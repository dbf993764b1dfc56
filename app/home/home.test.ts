import { expect, test } from 'vitest'
import { findSession } from '../../host/core/sessions'
import { addStockItem } from '../../host/stock'
import { credential } from '../core/session/session'
import { storage } from '../platform/storage'
import { petStore } from '../pets/petStore'
import { stockStore } from '../stock/stockStore'
import { useTestApp } from '../testing'
import { chooseRecords } from './recordTab'
import { preloadInventoryDataOnce } from './start'

const app = useTestApp()

test('the log opens for the pet that was asked for, as far as it is known', async () => {
  for (const petname of ['布丁', '豆豆']) await app.newPet(petname)
  await petStore.refresh()
  const [first, second] = petStore.list
  chooseRecords({ date: '20260504', petid: String(second!.petId) })
  expect([petStore.current, storage.get('selected_date')]).toEqual([second, '20260504'])
  chooseRecords({ petid: first!.petId + 90 })
  expect([petStore.current, storage.get('selected_petid')]).toEqual([second, first!.petId + 90])
})

test('a device without the household’s supplies fetches them, and after that leaves it to those who need them', async () => {
  const { userId } = findSession(app.host.db, app.host.now, credential())!
  const add = (itemname: string) =>
    addStockItem(app.host.db, userId, app.host.now, {
      itemname,
      itembigclass: '食物',
      itemclass: '罐头',
      stock_amount: 1,
    } as Parameters<typeof addStockItem>[3])
  for (const itemname of ['鸡肉罐头', '牛肉罐头']) {
    add(itemname)
    await preloadInventoryDataOnce()
  }
  expect(stockStore.items.map(item => item.itemname)).toEqual(['鸡肉罐头'])
})
