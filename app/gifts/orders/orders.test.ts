/*
 * Follows a gift code from the field where it is typed to the parcel's last step. Redeeming,
 * changing the receiver and paging run against the test app's host, with codes that `give` puts
 * into its table. The code field and the timeline are plain functions, checked with values alone.
 * Addresses differ only in their district, which shows whose request the host kept.
 */
import { expect, test } from 'vitest'
import type { AddressRecord } from '../../../api/addresses'
import { patience } from '../../core/writing/keeper'
import { useTestApp } from '../../testing'
import { editCode, wholeCode } from './redeemCode'
import { redeemCode, sendElsewhere } from './redeeming'
import { timelineOf } from './trace'

const app = useTestApp()

const CODE = 'MB3T-8WXA-Q5KD-7RNE'
const home = { receiver_name: '林小满', receiver_phone: '13800138000', province_name: '浙江省', city_name: '杭州市' }
const addressAt = (district_name: string) => ({ ...home, district_name, detail_address: '1号' }) as AddressRecord
/**
 * Stored without hyphens, while the host lists orders under the grouped form, as in `CODE`.
 */
const give = (code = 'MB3T8WXAQ5KD7RNE') =>
  app.host.db.run('INSERT INTO gift_code (code, gifts) VALUES (?, ?)', code, JSON.stringify({ 喵喵帆布包: 1 }))
const ask = (as = app.host.signUp()) =>
  app.host.post(
    '/market_process/redeem_sys/get_use_user_redeem_code',
    { status: -1, last_created_at: -1, last_redeem_code: '' },
    as,
  )

test('a code is redeemed once, also when its answers got lost, and by one person', async () => {
  give()
  const { times } = patience
  patience.times = 0
  app.host.faults.add({ path: '/market_process/redeem_sys/use_redeem_code', loseAnswer: true, times: 1 })
  // The host has redeemed the code although this call fails. The next one has the same entry id,
  // 'draft', so it counts as the same redemption and its address replaces the first.
  await expect(redeemCode(CODE.toLowerCase(), addressAt('西湖区'), 'draft')).rejects.toThrow()
  // The user has looked at it once more, and it goes to the office.
  await redeemCode(CODE, addressAt('滨江区'), 'draft')
  patience.times = times
  const { redeem_code_datas } = await ask()
  expect(redeem_code_datas).toMatchObject({ [CODE]: { status: 1, address_msg: '浙江省 杭州市 滨江区 1号' } })
  // Another entry id makes it a new attempt, which is refused even to the same user.
  await expect(redeemCode(CODE, addressAt('西湖区'), 'another')).rejects.toThrow('您已经兑换过这份礼品了')

  const other = app.host.signUp('13900139000')
  const to = { receiver_name: '阿树', receiver_phone: '13900139000', address_msg: '别处' }
  const send = (path: 'use_redeem_code' | 'user_update_redeem_code' | 'get_redeem_express') =>
    app.host.post(`/market_process/redeem_sys/${path}`, { redeem_code: CODE, ...to }, other)
  expect(await send('use_redeem_code')).toMatchObject({ msg: '兑换码已被使用' })
  expect(await send('user_update_redeem_code')).toMatchObject({ code: 404 })
  expect(await send('get_redeem_express')).toMatchObject({ code: 404 })
  expect((await ask(other)).redeem_code_datas).toEqual({})
})

test('a gift goes elsewhere only while it is here', async () => {
  give()
  await redeemCode(CODE, addressAt('西湖区'), 'draft')
  expect(await sendElsewhere(CODE, addressAt('滨江区'))).toMatchObject({ address_msg: '浙江省 杭州市 滨江区 1号' })
  app.host.db.run('UPDATE gift_code SET status = 2')
  await expect(sendElsewhere(CODE, addressAt('西湖区'))).rejects.toThrow('礼品已经发货')
  // `sendElsewhere` answers with what it was given, so only the host's own list proves that the
  // refused change left 滨江区 in place.
  expect(Object.values((await ask()).redeem_code_datas)[0]!.address_msg).toContain('滨江区')
})

test('gifts redeemed in the same second all come, a page after the other', async () => {
  // 10 to 34 makes 25 codes, and the two digits fill each up to 16 characters.
  for (let number = 10; number < 35; number++) {
    give(`MB3T8WXAQ5KD7R${number}`)
    await redeemCode(`MB3T8WXAQ5KD7R${number}`, addressAt('西湖区'), 'draft')
  }
  const first = await ask()
  // Orders of the same second share `last_created_at`, so the code is needed as well to say where
  // the page ended.
  const { last_created_at, last_redeem_code } = first
  const next = await app.host.post(
    '/market_process/redeem_sys/get_use_user_redeem_code',
    { status: 1, last_created_at, last_redeem_code },
    app.host.signUp(),
  )
  const codes = [first, next].map(page => Object.keys(page.redeem_code_datas))
  expect(codes.map(({ length }) => length)).toEqual([20, 5])
  expect(new Set(codes.flat()).size).toBe(25)
  expect([first.has_next, next.has_next]).toEqual([1, 0])
})

// A full group gets its hyphen at once, but a mere deletion is left alone: were 'ABCD' grouped
// again, its hyphen would come back at every backspace. The pasted code in the fifth row is
// shorter than the old text too, yet isn't a remainder of it, so it is grouped.
test.each([
  ['', 'abcd', 'abcd-'],
  ['ABCD-', 'ABCD', 'ABCD'],
  ['ABCD', 'ABCDE', 'ABCD-E'],
  ['', 'ab cd/ef gh', 'abcd-efgh-'],
  ['ABCD-EFGH-IJKL-MNOP', 'mb3t8wxaq5kd7rne', 'mb3t-8wxa-q5kd-7rne'],
  ['', '兑换码：ＭＢ３Ｔ 8WXA Q5KD 7RNE。', CODE],
  ['ABCD-EFGH-IJKL-MNOP', 'ABCD-EFIJKL-MNOP', 'ABCD-EFIJKL-MNOP'],
])('the field that held “%s” makes “%s” to “%s”', (before, now, text) =>
  expect(editCode(before, now, now.length).text).toBe(text),
)

test('fifteen letters and a hyphen too many are no code', () => {
  // As long as a full code, 19 characters, but only 15 of them count.
  expect(wholeCode('ABCD--EFGH-IJKL-MNO')).toBeUndefined()
  expect(wholeCode(' abcd efgh ijkl mnop ')).toBe('abcd-efgh-ijkl-mnop')
})

test('a parcel’s steps stand in order, whether their times are seconds or milliseconds, in a list or in a text', () => {
  // Numbers below 1e12 are taken as seconds. '？' becomes 0 and so sorts last. 'SIGN' is found in
  // lower case, while a missing or unknown status gets the picture for 'accept'.
  const steps = [
    { time: 1_709_597_220, desc: '揽收' },
    { time: '1709683620000', desc: '签收', logisticsStatus: 'SIGN' },
    { time: 1_709_640_000, desc: '运输', status: 'transport' },
    { time: '？', desc: '不明', status: 'FAILED' },
  ]
  const told = timelineOf({ trace_details: steps }).map(({ desc, picture }) => [desc, /\w+(?=\.png)/.exec(picture)![0]])
  expect(told).toEqual([
    ['签收', 'sign'],
    ['运输', 'transport'],
    ['揽收', 'accept'],
    ['不明', 'accept'],
  ])
  expect(timelineOf({ trace_details: JSON.stringify(steps) })).toEqual(timelineOf({ trace_details: steps }))
  // A text that breaks off can't be parsed and gives an empty timeline instead of an error.
  expect(timelineOf({ trace_details: '{"time":' })).toEqual([])
})
