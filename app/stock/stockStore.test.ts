/*
 * Runs the store against a test host. Most items are written straight into the host's database, so
 * the store learns of them only by a refresh or by its two methods for local changes. The tests
 * then compare the names it shows, in order, which also checks that new items go in front and
 * changed ones keep their place.
 */
import { expect, test } from 'vitest'
import type { StockFields } from '../../api/stock'
import { addStockItem, changeStockItem, removeStockItem } from '../../host/stock'
import { findSession } from '../../host/core/sessions'
import { enterFamilyMode, exitFamilyMode } from '../core/session/familyMode'
import { credential, switchAccount } from '../core/session/session'
import { anyStorage } from '../platform/storage'
import { useTestApp } from '../testing'
import { stockCategories, stockStore } from './stockStore'

const app = useTestApp()
const PULL = '/item_inv_pro/get_all_item_inv'
/**
 * Looked up at each call, from whatever credential is held then.
 */
const owner = () => findSession(app.host.db, app.host.now, credential())!.userId
const fields = (itemname: string, more: Partial<StockFields> = {}) =>
  ({ itemname, itembigclass: '食物', itemclass: '罐头', stock_amount: 1, ...more }) as StockFields
const add = (itemname: string, more?: Partial<StockFields>) =>
  addStockItem(app.host.db, owner(), app.host.now, fields(itemname, more))
const names = () => stockStore.items.map(item => item.itemname)

test('the stock comes page by page, and then only what changed', async () => {
  const items = Array.from({ length: 230 }, (_, index) => add(`罐头${index}`))
  // Two refreshes asked for at once must still leave each item in the copy once.
  await Promise.all([stockStore.refresh(), stockStore.refresh()])
  expect(names()).toHaveLength(230)
  expect(names()[0]).toBe('罐头229')

  changeStockItem(app.host.db, owner(), app.host.now, Number(items[100]!.item_id), { itemname: '换了' })
  removeStockItem(app.host.db, owner(), app.host.now, Number(items[0]!.item_id))
  add('新的')
  await stockStore.refresh()
  expect(names()).toHaveLength(230)
  // 罐头100 stood at 229 − 100 = 129 and moves to 130 behind the new one. One added and one removed
  // leave 230, and without 罐头0 the last is 罐头1.
  expect([names()[0], names()[130], names().at(-1)]).toEqual(['新的', '换了', '罐头1'])
})

test('what changes here and elsewhere at once is all there in the end', async () => {
  const held = add('猫粮')
  await stockStore.refresh()
  // Somebody else adds one before our own change, which then is the newest.
  add('别人的')
  const mine = changeStockItem(app.host.db, owner(), app.host.now, Number(held.item_id), { itemname: '我的' })!
  // The id goes in as a number here. Ids are compared as strings, so this must replace the held
  // item and not add a second.
  stockStore.updateLocalCacheWithItem({ ...mine, item_id: Number(mine.item_id) as never })
  // The other person's item is missing until the next pull, because a local change doesn't move
  // the version past it.
  expect(names()).toEqual(['我的'])
  await stockStore.refresh()
  expect(names()).toEqual(['别人的', '我的'])

  // An answer that left before a deletion doesn't bring the item back.
  changeStockItem(app.host.db, owner(), app.host.now, Number(held.item_id), { stock_amount: 2 })
  // Not awaited yet, so that the item is deleted on the host and in the copy before the result of
  // this pull is looked at.
  const still = stockStore.refresh()
  removeStockItem(app.host.db, owner(), app.host.now, Number(held.item_id))
  stockStore.removeItemsFromLocalCache([Number(held.item_id)])
  await still
  expect(names()).toEqual(['别人的'])
})

test('a change without a copy to put it in makes none, and another account’s stock never shows', async () => {
  const item = add('猫粮')
  add('罐头')
  // With no snapshot the store writes an empty record. A list of this one item would pass for the
  // whole stock.
  stockStore.updateLocalCacheWithItem(item)
  expect(names()).toEqual([])
  // Text that can't be parsed has to count as no copy, so the refresh brings both items.
  anyStorage.set('inventory_items_cache', '{broken')
  await stockStore.refresh()
  expect(names()).toEqual(['罐头', '猫粮'])

  // Holds back one pull, so that the account is switched while it is under way.
  app.host.faults.add({ path: PULL, delay: 50, times: 1 })
  const late = stockStore.refresh()
  // The copy is still there: another tab may have written it after this one switched.
  switchAccount(app.host.signUp('13900139000'))
  expect(names()).toEqual([])
  // Whether the late pull fails or not is left open; what counts is that its items don't show up.
  await late.catch(() => {})
  await stockStore.refresh()
  expect(names()).toEqual([])
})

test('a visited family shows its cupboard, and afterwards one’s own is back', async () => {
  add('自己的')
  await stockStore.refresh()
  const family = app.host.visitFamily('13900139000', '13800138000')
  const { userId } = findSession(app.host.db, app.host.now, family)!
  addStockItem(app.host.db, userId, app.host.now, fields('家里的'))
  // Entering and leaving both empty the list until the next refresh, as a snapshot counts only for
  // the opening of an account under which it was written.
  enterFamilyMode(family, { family_id: 1 })
  expect(names()).toEqual([])
  await stockStore.refresh()
  expect(names()).toEqual(['家里的'])
  exitFamilyMode()
  expect(names()).toEqual([])
  await stockStore.refresh()
  expect(names()).toEqual(['自己的'])
})

test('a picker shows each name once, under its classes', () => {
  const of = (itembigclass: string, itemclass: string, itemname: string) => ({ itembigclass, itemclass, itemname })
  const items = [of('药品', '肠胃药', '蒙脱石散'), of('食物', '罐头', '鸡肉罐'), of('保健品', '化毛', '化毛膏')]
  // Seven rows with repeats become three entries. The classes come out sorted, while names keep
  // the order in which they first appeared.
  expect(stockCategories([...items, ...items, of('食物', '罐头', '鱼罐')] as never)).toEqual([
    { itemBigClass: '保健品', itemClass: '化毛', itemNames: ['化毛膏'] },
    { itemBigClass: '食物', itemClass: '罐头', itemNames: ['鸡肉罐', '鱼罐'] },
    { itemBigClass: '药品', itemClass: '肠胃药', itemNames: ['蒙脱石散'] },
  ])
})
