import { afterEach, beforeEach, expect, test } from 'vitest'
import { findBarcode } from '../stock/barcodes'
import { testHost, type TestHost } from '../testing'
import { openExpo } from './index'

let host: TestHost
let visitor: string
beforeEach(async () => {
  host = await testHost()
  openExpo(host.db, host.now)
  visitor = host.signUp()
})
afterEach(() => host.close())

const desk = (place: 1 | 2 | 3 | 4) => host.signUp(`1370013700${place}`)
const card = () => host.post('/ad/temp_ad/get_qrcode', {}, visitor)
const stamp = (qrcode: string, at: string) => host.post('/ad/temp_ad/gf_scan_qrcode', { qrcode }, at)
const settle = (qrcode: string, at: string) => host.post('/ad/temp_ad/gf_scan_qrcode_finalgift', { qrcode }, at)

/** What the desk's scanner reads from the visitor's phone. */
async function codeOf() {
  const { qrcode_url } = await card()
  const picture = await fetch(qrcode_url)
  expect(picture.headers.get('content-type')).toBe('image/png')
  return (await findBarcode(Buffer.from(await picture.arrayBuffer()), ['QRCode']))!
}

test('a card fills from desk to desk, and each gift is given once', async () => {
  expect((await card()).qrcode_url).toBe('')
  expect((await host.post('/ad/temp_ad/gen_qrcode', {}, visitor)).code).toBe(200)
  const code = await codeOf()
  expect(code).toMatch(/^\d{8,}$/)
  const again = await host.post('/ad/temp_ad/gen_qrcode', {}, visitor)
  expect([again.code, again.error_msg]).toEqual([8100002, expect.stringContaining('已成功生成')])
  expect(await codeOf()).toBe(code)

  const [blue, green, red, yellow] = [desk(1), desk(2), desk(3), desk(4)]
  await host.post('/ad/temp_ad/update_finalcolor_position', { position: 'N1馆咖啡店旁' }, yellow)
  expect((await settle(code, yellow)).error_msg).toBe('还差3枚印章，集齐后再来')
  expect(await stamp(code, green)).toMatchObject({ get_basic_gift: 1 })
  // Two people at one desk.
  const both = await Promise.all([stamp(code, blue), stamp(code, blue)])
  expect(both.map(({ get_basic_gift, code }) => [get_basic_gift, code])).toEqual([
    [0, 200],
    [0, 200],
  ])
  expect((await card()).position).toBe('')
  await stamp(code, red)
  expect(await card()).toMatchObject({
    position: 'N1馆咖啡店旁',
    collect: { 蓝色: host.now, 绿色: host.now, 红色: host.now },
    collect_used_ts: -1,
  })

  host.db.run('UPDATE expo_stand SET gifts = 1')
  const gifts = await Promise.all([settle(code, yellow), settle(code, yellow)])
  expect(gifts.map(({ get_final_gift }) => get_final_gift)).toEqual([1, undefined])
  expect(await host.post('/ad/temp_ad/get_final_gift_left', {}, visitor)).toMatchObject({ left_count: 0 })
  expect((await card()).collect_used_ts).toBe(host.now)
  expect(await host.post('/ad/temp_ad/gf_get_color_count', {}, green)).toMatchObject({ color: '绿色', count: 1 })
  expect(await host.post('/ad/temp_ad/gf_get_color_count', {}, blue)).toMatchObject({ color: '蓝色', count: 0 })
})

test('who may do what is asked at every call', async () => {
  await host.post('/ad/temp_ad/gen_qrcode', {}, visitor)
  const code = await codeOf()
  const blue = desk(1)
  const refused = (answer: { code: number; error_msg?: string }) => [answer.code, answer.error_msg]

  expect(refused(await stamp(code, visitor))).toEqual([8100004, expect.stringContaining('非官方')])
  expect(refused(await settle(code, blue))).toEqual([400, expect.stringContaining('黄色')])
  expect(refused(await stamp(code, desk(4)))).toEqual([400, expect.stringContaining('盖章')])
  expect(refused(await stamp('99999999', blue))).toEqual([400, expect.stringContaining('没有找到')])
  host.db.run("DELETE FROM expo_official WHERE colour = '蓝色'")
  expect(refused(await stamp(code, blue))).toEqual([8100004, expect.stringContaining('非官方')])
  expect((await card()).collect).toEqual({})
})
