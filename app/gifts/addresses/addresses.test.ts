/*
 * Saves, marks, deletes and checks addresses, mainly through the address store and against the
 * test app's host. The store's calls change `addressList`, whose rows `shown` turns into short
 * texts to compare. What another phone or person does goes straight to `app.host.post`, so the
 * store here doesn't learn of it by itself. Validation, the text for orders and the region tree
 * are checked without the host.
 */
import { expect, test } from 'vitest'
import { patience } from '../../core/writing/keeper'
import { useTestApp } from '../../testing'
import { formatAddressText, validateAddressData } from './address'
import { addressList, deleteAddress, refreshAddressCache, saveAddress, setDefaultAddress } from './addressStore'
import { regions } from './regions'

const app = useTestApp()

const SAVE = '/market_process/address_process/update_new_address'
const home = {
  receiver_name: '林小满',
  receiver_phone: '13800138000',
  province_name: '重庆市',
  city_name: '县',
  district_name: '城口县',
  street_name: '',
  detail_address: '南大街12号',
  postal_code: '',
}
const add = (detail_address: string, is_default: 0 | 1 = 0) => saveAddress({ ...home, detail_address, is_default })
const shown = () =>
  addressList.rows.value.map(({ detail_address, is_default }) => detail_address + (is_default ? '（默认）' : ''))
/**
 * Details must differ within a test, and the row must still be listed under this one.
 */
const idOf = (detail: string) =>
  addressList.rows.value.find(({ detail_address }) => detail_address === detail)!.address_id

test('an address whose answers got lost stands once, as it was sent last', async () => {
  const { times } = patience
  // Otherwise the keeper could send the save again by itself, and the lost answer wouldn't reach
  // the caller.
  patience.times = 0
  app.host.faults.add({ path: SAVE, loseAnswer: true, times: 1 })
  await expect(saveAddress(home, 'one')).rejects.toThrow()
  // The repeated id 'one' ties this to the save whose answer was lost, so the host changes that
  // address and adds no second one.
  await saveAddress({ ...home, detail_address: '南大街14号', is_default: 1 }, 'one')
  patience.times = times
  expect(shown()).toEqual(['南大街14号（默认）'])
})

test('there is one default address, whichever way it was made', async () => {
  await add('甲', 1)
  app.host.pass(1000)
  await add('乙', 1)
  app.host.pass(1000)
  await add('丙')
  // The default comes first, the others follow from newest to oldest. The second that passes
  // between additions gives them different ages.
  expect(shown()).toEqual(['乙（默认）', '丙', '甲'])
  await setDefaultAddress(idOf('甲'))
  expect(shown()).toEqual(['甲（默认）', '丙', '乙'])
  // Another phone has just marked another one: a changed name doesn't undo that.
  await app.host.post(
    '/market_process/address_process/set_default_address',
    { address_id: idOf('丙') },
    app.host.signUp(),
  )
  // Carries no `is_default`, so 丙 stays marked although this list still took 甲 for the default.
  await saveAddress({ ...home, detail_address: '甲一', address_id: idOf('甲') })
  expect(shown()).toEqual(['丙（默认）', '乙', '甲一'])
})

test('a deletion that is refused brings back that address alone', async () => {
  await add('甲')
  app.host.pass(1000)
  await add('乙')
  let refuse!: () => void
  const until = new Promise<void>(resolve => (refuse = resolve))
  app.host.faults.add({
    path: '/market_process/address_process/del_address',
    until,
    answer: { body: { code: 500, status: 'FAILED', msg: '稍后再试' } },
  })
  // Not awaited: the host holds its answer back until `refuse` is called. The expectation is
  // attached now, so the later rejection is handled.
  const deleting = expect(deleteAddress(idOf('甲'))).rejects.toThrow('稍后再试')
  expect(shown()).toEqual(['乙'])
  app.host.pass(1000)
  await add('丙')
  expect(shown()).toEqual(['丙', '乙'])
  refuse()
  await deleting
  // 甲 returns to its place by age. Putting back the whole list from before the deletion would lose
  // 丙.
  expect(shown()).toEqual(['丙', '乙', '甲'])
})

test.each([
  ['marked', (address_id: number) => setDefaultAddress(address_id)],
  ['changed', (address_id: number) => saveAddress({ ...home, address_id })],
])('an address that another phone has deleted goes here, too, when it is %s', async (_, act) => {
  await add('甲')
  const address_id = idOf('甲')
  await app.host.post('/market_process/address_process/del_address', { address_id }, app.host.signUp())
  await expect(act(address_id)).rejects.toThrow('地址不存在')
  await expect.poll(shown).toEqual([])
})

test('nobody sees, changes or deletes the addresses of somebody else, and nobody has more than 20', async () => {
  await add('甲')
  const address_id = idOf('甲')
  const other = app.host.signUp('13900139000')
  const ask = (path: string, body: object) => app.host.post(path as typeof SAVE, body as typeof home, other)
  expect(await ask('/market_process/address_process/get_user_all_address', {})).toMatchObject({ address_list: [] })
  expect(await ask(SAVE, { ...home, address_id })).toMatchObject({ code: 404 })
  expect(await ask('/market_process/address_process/set_default_address', { address_id })).toMatchObject({ code: 404 })
  await ask('/market_process/address_process/del_address', { address_id })
  await refreshAddressCache()
  expect(shown()).toEqual(['甲'])

  // 甲 and the numbers 1 to 19 make 20, so the next one is the first to be refused.
  for (let count = 1; count < 20; count++) await add(String(count))
  await expect(add('又一个')).rejects.toThrow('最多只能添加20个地址')
})

// Each change is laid over `home`, which passes with an empty street and postal code. Blanks count
// as missing, even the wide one.
test.each([
  [{}, []],
  [{ receiver_phone: '12800138000' }, ['请输入正确的手机号码']],
  [{ receiver_phone: '13800138000 ' }, ['请输入正确的手机号码']],
  [
    { receiver_name: '　', receiver_phone: '', detail_address: ' ' },
    ['请输入收货人姓名', '请输入手机号码', '请输入详细地址'],
  ],
])('what is missing in an address is said: %o', (change, missing) =>
  expect(validateAddressData({ ...home, ...change })).toEqual(missing),
)

test('an order is sent an address without its street', () =>
  expect(formatAddressText({ ...home, street_name: '葛城街道' })).toBe('重庆市 县 城口县 南大街12号'))

test('every region leads to a district, or where there is none to a street', () => {
  const cities = regions.flatMap(({ ch }) => ch)
  const districts = cities.flatMap(({ ch }) => ch)
  // The third count mixes levels: 东莞市 has streets directly under the city.
  expect([regions, cities, districts].map(({ length }) => length)).toEqual([31, 342, 3056])
  expect(cities.find(({ n }) => n === '东莞市')!.ch[0]).toEqual({ c: '441900003', n: '东城街道' })
})
