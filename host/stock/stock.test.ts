/*
 * Tests the stock by way of real requests to a host, and calls the item functions directly where a
 * test needs many items or changes in between. Each test starts on a fresh host with one user
 * signed up; host and token are shared variables that some tests replace to restart the host or to
 * become somebody else. The tests cover paged reading, a backup put back, edits that collide, the
 * way of a piece from stock to costs, odd names, and which picture addresses are read.
 */
import { mkdtemp, readFile, rename, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { StockFields } from '../../api/stock'
import { addStockItem, changeStockItem, removeStockItem } from '.'
import { findSession } from '../core/sessions'
import { testHost, type TestHost } from '../testing'

let host: TestHost
let token: string
beforeEach(async () => {
  host = await testHost()
  token = host.signUp()
})
afterEach(() => host.close())

/**
 * Looks up the token as it is now, so after another sign-up it answers the new user. A test that
 * still needs the first one must keep the id beforehand.
 */
const owner = () => findSession(host.db, host.now, token)!.userId
/**
 * Goes straight to addStockItem, past the request's own checks and defaults, so the cast covers
 * the fields left out.
 */
const item = (itemname: string) => ({ itemname, itembigclass: '食物', stock_amount: 1 }) as StockFields

/** As the form sends it. */
const form = {
  itemname: '猫粮',
  itembigclass: '食物',
  itemclass: '',
  stock_amount: 2,
  price: 12_50,
  gram_weight: -1,
  production_date: -1,
  overdue_date: -1,
  expiration_preday: -1,
  remind_date: -1,
}

/** Reads as a phone does: page after page, taking over what comes. Something may happen after the first. */
async function pull(held: Map<string, string>, item_version = '-1', meanwhile = () => {}) {
  let version = item_version
  let last_item_id = '-1'
  do {
    const page = await host.post('/item_inv_pro/get_all_item_inv', { item_version, last_item_id }, token)
    for (const { item_id, itemname, del_tag } of page.item_datas)
      if (del_tag) held.delete(item_id)
      else held.set(item_id, itemname)
    // Pages after the first bring no version, so the one from the first page is kept.
    version = page.item_version || version
    // Runs while last_item_id is still that of the first request: after page one is taken over,
    // before page two is asked for.
    if (last_item_id === '-1') meanwhile()
    last_item_id = page.last_item_id
  } while (last_item_id !== '-1')
  return version
}

// Pages hold 100 items, newest first, so page one covers indices 249 down to 150. Index 249 and
// 248 change after being read, index 3 goes before its page comes. The second pull, from the
// version of the first page, must put all of that right.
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
  // 250 items, less two removed, plus one added.
  expect(fresh.size).toBe(249)
  expect(new Map([...held].sort())).toEqual(new Map([...fresh].sort()))
})

// Counted in minutes from the first start: the version in before is of minute 0, when the backup
// is made, and lost is of minute 1. The start on the backup at minute 3 notes minute 0 as the
// newest version found, so lost falls between the two and is unknown to these data, while before
// is still good.
test('a phone from before a backup was put back reads everything anew, whatever was written since', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'tabiro-test-'))
  const [file, backup] = ['tabiro.db', 'backup.db'].map(name => join(folder, name)) as [string, string]
  const start = async (now: number) => {
    // The running host has to be closed before another opens the same folder.
    await host.close()
    host = await testHost({ folder, now })
  }
  await start(Date.parse('2026-05-20T10:00:00+08:00'))
  // The folder holds a new database, so the user from beforeEach isn't in it. Signing up before
  // the copy is made puts the account into the backup too.
  token = host.signUp()
  addStockItem(host.db, owner(), host.now, item('猫粮'))
  const before = await pull(new Map())
  await host.db.copyTo(backup)
  host.pass(60_000)
  addStockItem(host.db, owner(), host.now, item('罐头'))
  const lost = await pull(new Map())

  await start(host.now + 60_000)
  const ask = (item_version: string) => host.post('/item_inv_pro/get_all_item_inv', { item_version }, token)
  // This start found lost itself as the newest version, and a version must be above the newest one
  // found to count as lost.
  expect(await ask(lost), 'a mere restart is none of its business').toMatchObject({
    item_datas: [],
    item_version: lost,
  })

  await host.close()
  await rename(backup, file)
  await start(host.now + 60_000)
  // These raise the counter past lost, so comparing lost with the current counter would no longer
  // show that anything is amiss.
  for (const name of ['冻干', '猫砂']) addStockItem(host.db, owner(), host.now, item(name))
  expect(await ask(lost)).toMatchObject({ item_datas: [], item_version: '0' })
  expect((await ask(before)).item_datas.map(({ itemname }) => itemname)).toEqual(['猫砂', '冻干'])
  await host.close()
  await rm(folder, { recursive: true })
  // Leaves an open host for afterEach to close.
  host = await testHost()
})

test('changes elsewhere are small news, and to their owner alone', async () => {
  addStockItem(host.db, owner(), host.now, item('猫粮'))
  const version = await pull(new Map())
  const { item_id } = addStockItem(host.db, owner(), host.now, item('罐头'))
  removeStockItem(host.db, owner(), host.now, Number(item_id))
  const news = await host.post('/item_inv_pro/get_all_item_inv', { item_version: version }, token)
  // An item both added and removed since the version still comes, marked as deleted; it is left
  // out only when a phone reads from the very start (-1).
  expect(news.item_datas).toMatchObject([{ item_id, del_tag: 1 }])

  const mine = owner()
  token = host.signUp('13900139000')
  expect(await host.post('/item_inv_pro/get_all_item_inv', {}, token)).toMatchObject({ code: 200, item_datas: [] })
  // Ids are counted over all owners, so 1 is the first user's item, and the new user can neither
  // change nor remove it.
  expect(changeStockItem(host.db, owner(), host.now, 1, { itemname: '别人的' })).toBeUndefined()
  expect(removeStockItem(host.db, owner(), host.now, 1)).toBe(false)
  expect(changeStockItem(host.db, mine, host.now, 1, { stock_amount: 5 })).toMatchObject({
    itemname: '猫粮',
    stock_amount: 5,
  })
})

test('an item sent twice stands once, and two who change it at once lose nothing without a word', async () => {
  const sent = { item_json: form, entry_id: 'a' }
  await host.post('/item_inv_pro/insert_item_inv', sent, token)
  const { item_data: before } = await host.post('/item_inv_pro/insert_item_inv', sent, token)
  expect(before).toMatchObject({ item_id: '1', itemclass: '默认', overdue_date: 30010101 })

  // Sends the whole item along with the copy it was based on, as a phone with an outdated view
  // would: before stays the same through all three edits.
  const change = (fields: Partial<typeof form>) =>
    host.post('/item_inv_pro/update_item', { item_json: { ...before, ...fields }, item_before: before } as never, token)
  await change({ stock_amount: 5 })
  // The second edit still says stock 2, but so does its before, which makes it no change, and the
  // 5 set meanwhile stays.
  expect(await change({ itemname: '幼猫粮' })).toMatchObject({ item_data: { itemname: '幼猫粮', stock_amount: 5 } })
  // Now 2 became 3 here while the host holds 5, so the edit is refused as a whole: the price stays
  // 1250, though nobody else touched it.
  const refused = await change({ stock_amount: 3, price: 1 })
  expect(refused).toMatchObject({ code: 409, held: { stock_amount: 5, price: 12_50 } })
  expect(refused.error_msg).toContain('库存数量')
})

test('pieces go from the cupboard into use and end in the month’s costs; only what is all gone can be deleted', async () => {
  const { item_data } = await host.post('/item_inv_pro/insert_item_inv', { item_json: form }, token)
  const id = item_data.item_id
  // Opens one piece of the item at each call; 77 is an id that doesn't exist.
  const use = () => host.post('/item_inv_pro/start_use_items', { use_item_ids: { [id]: {}, 77: {} } }, token)
  const remove = () => host.post('/item_inv_pro/del_item_inv', { del_item_ids: [id, '77'] }, token)
  expect(await remove()).toMatchObject({ stock_not_empty: [id], not_exists: ['77'] })
  expect(await use()).toMatchObject({ item_datas: [{ stock_amount: 1, using_amount: 1 }], not_exists: ['77'] })
  await use()
  // Both pieces are in use by now, so none is left to open.
  expect(await use()).toMatchObject({ item_datas: [], no_enough_stock: [id] })
  expect(await remove()).toMatchObject({ using_amount_not_empty: [id] })

  const uses = await host.post('/item_inv_pro/get_usings_of_itemid', { item_id: id }, token)
  const using_id_list = uses.result_data_list.map(each => each.using_id)
  const stranger = host.signUp('13900139000')
  // Must have no effect, as the pieces belong to somebody else.
  await host.post('/item_inv_pro/use_over', { using_id_list }, stranger)
  await host.post('/item_inv_pro/use_over', { using_id_list: using_id_list.slice(1) }, token)
  // The last second of May where the host is.
  host.pass(new Date('2026-05-31T23:59:59+08:00').getTime() - host.now)
  // Names both pieces again, though one was finished earlier. That one keeps its first end, or the
  // costs of May 31 below would be 2500, not 1250.
  await host.post('/item_inv_pro/use_over', { using_id_list }, token)
  expect(await remove()).toMatchObject({ del_success: [id] })

  const costs = (date: string) => host.post('/item_inv_pro/get_monthly_cost_msg', { date }, token)
  // Any day stands for its month: both pieces at 1250 make 2500. June has none, though one piece
  // ended a second before it began.
  expect((await costs('20260520')).itemclass_itemname_costsum).toEqual({ 默认: { 猫粮: 25_00 } })
  expect((await costs('20260601')).itemname_costsum).toEqual({})
  const day = await host.post('/item_inv_pro/get_daily_cost_msg', { date: '20260531' }, token)
  expect(day.itemname_costsum).toEqual({ 猫粮: 12_50 })
})

test('a thing may have any name, also one that every object knows', async () => {
  for (const itemname of ['__proto__', 'constructor']) {
    const item_json = { ...form, itemname, itembigclass: itemname, itemclass: itemname }
    const { item_data } = await host.post('/item_inv_pro/insert_item_inv', { item_json }, token)
    // With use_up the piece is finished as it is opened, so the statistics count it at once.
    await host.post('/item_inv_pro/start_use_items', { use_item_ids: { [item_data.item_id]: { use_up: 1 } } }, token)
  }
  const { stat_dict } = await host.post('/item_inv_pro/monthly_using_over_stat', { date: '202605' }, token)
  expect(stat_dict.itemclass.map(([name]) => name).sort()).toEqual(['__proto__', 'constructor'])
  // Had a sum been written through "__proto__", it would show on every plain object, this one
  // included.
  expect({}).not.toHaveProperty('cost_sum')
  // Asking for a class makes the host build its list of classes, whose keys are these same names.
  const scan = { barcode: '6972845100136', need_autoclass: 1 } as const
  expect(await host.post('/item_inv_pro/scan_bar_code', scan, token)).toMatchObject({ code: 200 })
})

test('a picture is read only where it lies on this host', async () => {
  const bytes = await readFile(new URL('photos/kibble.jpg', import.meta.url))
  const parse = (pic_url: string) => host.post('/voveruzore_cat/parse_pic2item', { pic_url }, token)
  const photos = new FormData()
  photos.append('images', new Blob([bytes]), 'kibble.jpg')
  const headers = { 'x-user-id': token }
  const sent = await fetch(`${host.url}/item_inv_pro/upload_file`, { method: 'POST', headers, body: photos })
  const { cdn_url_list } = (await sent.json()) as { cdn_url_list: string[] }
  // The refusal for a picture without a barcode shows that the address was accepted and the
  // picture read; its wording is the one used when there is no model.
  expect((await parse(cdn_url_list[0]!)).error_msg).toContain('没有条形码')
  // In turn: another path on this host, a path that climbs out of the photos folder, and a photo
  // at another address.
  for (const elsewhere of [`${host.url}/account_sys/x`, 'photos/../../tabiro.db', 'http://127.0.0.1/cdn/photos/1.jpg'])
    expect((await parse(elsewhere)).error_msg).toBe('图片地址无效')
})
