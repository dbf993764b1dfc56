import { afterEach, beforeEach, expect, test } from 'vitest'
import { addStockItem, changeStockItem, removeStockItem, type StockFields } from '.'
import { findSession } from '../sessions'
import { testHost, type TestHost } from '../testing'

let host: TestHost
let token: string
beforeEach(async () => {
  host = await testHost()
  token = host.signUp()
})
afterEach(() => host.close())

const owner = () => findSession(host.db, host.now, token)!.userId
const item = (itemname: string) => ({ itemname, itembigclass: '食物', stock_amount: 1 }) as StockFields

/** Reads as a phone does: page after page, taking over what comes. Something may happen after the first. */
async function pull(held: Map<string, string>, item_version = '-1', meanwhile = () => {}) {
  let version = item_version
  let last_item_id = '-1'
  do {
    const page = await host.post('/item_inv_pro/get_all_item_inv', { item_version, last_item_id }, token)
    for (const { item_id, itemname, del_tag } of page.item_datas)
      if (del_tag) held.delete(item_id)
      else held.set(item_id, itemname)
    version = page.item_version || version
    if (last_item_id === '-1') meanwhile()
    last_item_id = page.last_item_id
  } while (last_item_id !== '-1')
  return version
}

test('a phone ends up with the same stock, whatever changes while it reads', async () => {
  const items = Array.from({ length: 250 }, (_, index) =>
    addStockItem(host.db, owner(), host.now, item(`罐头${index}`)),
  )
  const id = (index: number) => Number(items[index]!.item_id)
  const held = new Map<string, string>()

  // One already read changes, one already read and one still to come go, and a new one arrives.
  const version = await pull(held, '-1', () => {
    changeStockItem(host.db, owner(), host.now, id(249), { itemname: '冻干' })
    removeStockItem(host.db, owner(), host.now, id(248))
    removeStockItem(host.db, owner(), host.now, id(3))
    addStockItem(host.db, owner(), host.now, item('猫砂'))
  })
  await pull(held, version)

  const fresh = new Map<string, string>()
  await pull(fresh)
  expect(fresh.size).toBe(249)
  expect(new Map([...held].sort())).toEqual(new Map([...fresh].sort()))
})

test('changes elsewhere are small news, and to their owner alone', async () => {
  addStockItem(host.db, owner(), host.now, item('猫粮'))
  const version = await pull(new Map())
  const { item_id } = addStockItem(host.db, owner(), host.now, item('罐头'))
  removeStockItem(host.db, owner(), host.now, Number(item_id))
  const news = await host.post('/item_inv_pro/get_all_item_inv', { item_version: version }, token)
  expect(news.item_datas).toMatchObject([{ item_id, del_tag: 1 }])

  const mine = owner()
  token = host.signUp('13900139000')
  expect(await host.post('/item_inv_pro/get_all_item_inv', {}, token)).toMatchObject({ code: 200, item_datas: [] })
  expect(changeStockItem(host.db, owner(), host.now, 1, { itemname: '别人的' })).toBeUndefined()
  expect(removeStockItem(host.db, owner(), host.now, 1)).toBe(false)
  expect(changeStockItem(host.db, mine, host.now, 1, { stock_amount: 5 })).toMatchObject({
    itemname: '猫粮',
    stock_amount: 5,
  })
})
