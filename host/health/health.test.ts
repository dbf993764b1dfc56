import { afterEach, beforeEach, expect, test } from 'vitest'
import { testHost, type TestHost } from '../testing'
import { readDiary } from './diary'
import { lookOver } from './findings'
import { hostTime } from '../core/time'

let host: TestHost
let userid: string
let petid: number
beforeEach(async () => {
  host = await testHost()
  userid = host.signUp()
  petid = (await host.post('/account_sys/regist_pet', { petname: '玥玥🐱', gender: '女' }, userid)).new_petid
})
afterEach(() => host.close())

const at = (day: string, clock = '08:00') => String(Date.parse(`2026-${day}T${clock}:00+08:00`) / 1000)
const make = (start_date: string, end_date: string) =>
  host.post('/daily_data/comp_health_report_datas', { petid, start_date, end_date }, userid)
const read = (path: string, token = userid) => fetch(host.url + path, { headers: { 'x-user-id': token } })

test('a report is a PDF that its owner and the family can read, and nobody else', async () => {
  await host.post('/account_sys/update_pet_weight', { petid, weight: 4.2, record_ts: at('04-01') }, userid)
  const { url_path, count_msg } = await make('20260301', '20260601')
  expect(count_msg).toBe('汇总了1天的1条记录')
  expect((await make('20260301', '20260601')).url_path).toBe(url_path)
  expect(await host.post('/daily_data/get_health_report_datas', { petid }, userid)).toMatchObject({
    report_datas: [{ start_date: '20260301', end_date: '20260601', url_path }],
    has_next: 0,
  })
  for (const token of [userid, host.visitFamily()]) {
    const answer = await read(url_path, token)
    expect([answer.status, answer.headers.get('content-type')]).toEqual([200, 'application/pdf'])
    expect((await answer.text()).slice(0, 5)).toBe('%PDF-')
  }
  expect((await read(url_path, host.signUp('13700137000'))).status).toBe(404)
  expect((await read(url_path, 'nobody')).status).toBe(403)
})

test.each([
  ['20260301', '20260602', '日期区间不能超过3个月'],
  ['20260302', '20260301', '日期区间不能超过3个月'],
  ['20260301', '20260302', '这段时间还没有记录，请换一个日期区间'],
])('no report from %s to %s', async (start, end, error_msg) => {
  expect(await make(start, end)).toMatchObject({ status: 'FAILED', error_msg })
})

test('what comes again within days is one thing, with its first and last day', async () => {
  const eat = (day: string, much: string, notes = '') =>
    host.post(
      '/daily_data/single_eat_and_drink',
      { petid, input_type: 'eat', msg_json: ['主食', '猫粮', [], much, '', 30, 'g', notes], record_ts: at(day) },
      userid,
    )
  const litter = (day: string, pupu: string) =>
    host.post(
      '/daily_data/pupuniao_input',
      { petid, pupu, urinevolume: '正常', notes: '', record_ts: at(day, '23:50') },
      userid,
    )
  await eat('05-01', '适中')
  await eat('05-02', '少量', '没胃口')
  await eat('05-04', '少量')
  await eat('05-10', '少量')
  await litter('05-02', '水样腹泻')
  await litter('05-03', '水样腹泻')
  const found = lookOver(readDiary({ db: host.db, time: hostTime('Asia/Shanghai') }, petid, '20260501', '20260531'))
  expect(found.food).toMatchObject({ average: 30, names: [{ name: '猫粮', times: 4, amount: 120 }] })
  expect([...found.littleEaten, ...found.oddities]).toMatchObject([
    { first: '20260502', last: '20260504', times: 2, notes: ['没胃口'] },
    { first: '20260510', last: '20260510' },
    { first: '20260502', last: '20260503', text: '大便水样腹泻' },
  ])
})
