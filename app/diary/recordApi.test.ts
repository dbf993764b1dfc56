/*
 * Checks the diary's reads against a test host: how a failed answer becomes a `RecordApiError`,
 * which questions are refused before they are sent, how records look as lists, and how pages are
 * walked and kept. Each test gets a new pet. A fault in `app.host.faults` changes what the host
 * answers on a path, so it is added before the call it is meant for.
 */
import { beforeEach, expect, test } from 'vitest'
import { writeOneOfEach } from '../../host/diary/oneOfEach'
import { saveRecord } from '../../host/diary/records'
import { credential, switchAccount } from '../core/session/session'
import { petStore } from '../pets/petStore'
import { useTestApp } from '../testing'
import { getDateRecords } from './diaryData'
import { RECORD_TYPE_LIST } from './kinds'
import { recordApi } from './recordApi'
import { toTuple } from './recordTuples'
import { getCacheStats } from './unused/cacheStats'
import { getCalendarMarks, getSingleTypeRecords } from './unused/reads'
import { recordHasPhotos } from './unused/recordFormats'

const app = useTestApp()
const noon = Date.parse('2026-05-20T12:00:00+08:00') / 1000
const day = { start: 20260520, end: '20260520' }
let petId: number
// Requests that name no pet go to `petStore.current`, so the store has to learn of the new pet
// before a test asks.
beforeEach(async () => {
  petId = await app.newPet('布丁')
  await petStore.refresh()
})

// A BUSINESS_ERROR takes its message from `msg`, else `error_msg`, else the general text; 429 has
// a fixed text that replaces the host's.
test.each([
  [{ status: 502, body: '' }, 'HTTP_ERROR', 'HTTP错误: 502'],
  [{ body: { code: 429, msg: '慢一点' } }, 'RATE_LIMIT', '请求过于频繁，请稍后再试'],
  [{ body: { code: 201, error_msg: '没有权限' } }, 'BUSINESS_ERROR', '没有权限'],
  // As a hotel's network does before one has signed in there.
  [{ body: '<html>Welcome</html>' }, 'BUSINESS_ERROR', '请求失败'],
  [{ body: { code: 500, error_code: 600 } }, 'AUTH_ERROR', '登录已过期，请重新登录'],
  [{ body: { code: 600 } }, 'AUTH_ERROR', '登录已过期，请重新登录'],
])('an answer %j fails as %s', async (answer, code, message) => {
  app.host.faults.add({ path: '/daily_data/get_date_msg', answer })
  await expect(recordApi.getDateMsg(day, { weight: {} })).rejects.toMatchObject({ code, message })
  // A session that is over has to clear the credential too, and the other failures must leave it.
  expect(credential() === '').toBe(code === 'AUTH_ERROR')
})

test('where no answer comes, nobody takes the general text for the host’s own', async () => {
  app.host.faults.add({ path: '/daily_data/get_date_msg', loseAnswer: true })
  // `wordless` survives because `RecordApiError` gets the message unchanged; with another text it
  // would be false.
  await expect(recordApi.getDateMsg(day, { weight: {} })).rejects.toMatchObject({
    code: 'NETWORK_ERROR',
    wordless: true,
  })
})

test('what can’t be asked is not sent', async () => {
  // If a question did go out, this answer would turn it into an HTTP_ERROR and the expectations
  // below would fail.
  app.host.faults.add({ path: '/daily_data/get_date_quchong', answer: { status: 500, body: '' } })
  const invalid = (message: string) => ({ code: 'INVALID_PARAM', message: expect.stringContaining(message) })
  const ask = (start: string, end: string, cursor = {}) => recordApi.getDateQuchong({ start, end }, cursor)
  await expect(ask('2026-05-20', '20260520')).rejects.toMatchObject(invalid('开始日期格式错误'))
  await expect(ask('20260520', '20261301')).rejects.toMatchObject(invalid('结束日期无效'))
  await expect(ask('20260521', '20260520')).rejects.toMatchObject(invalid('开始日期不能晚于结束日期'))
  // The day stays at its default -1 while the name is given, which makes half a cursor.
  await expect(ask('20260520', '20260520', { last_irtype: '外驱' })).rejects.toMatchObject(invalid('必须同时有含义'))
  switchAccount()
  // Days are checked before the session, so valid ones are needed to get as far as this error.
  await expect(ask('20260520', '20260520')).rejects.toMatchObject({ code: 'MISSING_USERID' })
})

test('records also travel as lists, each value in its place', async () => {
  writeOneOfEach(app.host, petId, noon)
  const records = await getDateRecords({ petId, start: '20260520', end: '20260520' })
  const tuples = RECORD_TYPE_LIST.map(kind => toTuple(records[kind]!.records[0]!))
  const at = String(noon)
  const id = expect.stringMatching(/^\d+$/)
  const photos = [expect.stringMatching(/\/photos\/0+.jpg$/)]
  const visit = { 血常规: { 白细胞: '正常' } }
  expect(tuples).toEqual([
    ['主食', '罐头', ['鸡肉'], '适中', '主食罐', 85, 'g', '吃得很香', at, id, id, photos],
    ['水', '少量', '', -1, '', '', '', at, id, id, photos],
    ['肠胃保健', '益生菌', '', '', -1, '', at, id, id, photos],
    ['肠胃药', '蒙脱石散', '', '', 1, '包', at, id, id, photos],
    ['就医', '诊所', ['白细胞: 正常'], '无结论', at, '多喝水', '', '', visit, id, photos],
    ['玩乐', '运动', [], '已完成', at, '跑酷', '', '', id, photos],
    ['尿便记录', '', [], '', at, '', '偏软', '正常', id, photos],
    ['洗澡', '', [''], '已完成', '20260520', '', '', '', []],
    ['换猫砂', '', ['整盆换新'], '已完成', '20260520', '', '', '', []],
    ['驱虫', '内驱', [], '已完成', '20260520', '', '', '', []],
    ['疫苗', '猫三联', [], '已完成', '20260520', '', '', '', []],
    ['体重', 4.3, '4.3 kg', '', at],
  ])
  // The place of the photos depends on the kind, index 11 for a meal and 9 for play, so the kind
  // is passed along.
  const withPhotos = RECORD_TYPE_LIST.filter((kind, index) => recordHasPhotos(tuples[index], kind))
  expect(withPhotos).toEqual(RECORD_TYPE_LIST.slice(0, 7))
})

test('pages of one kind follow each other, and the second look needs no host', async () => {
  const names = Array.from({ length: 120 }, (_, index) => `玩具${index}`)
  // One toy a day, back from noon: the last, 119 days earlier, falls on 21 January, still within
  // the days asked for.
  for (const [index, playname] of names.entries()) {
    const content = { playtype: '', playname }
    saveRecord(app.host.db, app.host.now, { petid: petId, kind: 'playplay', at: noon - index * 86_400, content })
  }
  const days = { petId, start: '20260101', end: '20260520' }
  async function readAll() {
    const seen: unknown[] = []
    for (let page = await getSingleTypeRecords('playplay', days); ;) {
      seen.push(...page.records.map(record => 'playname' in record && record.playname))
      if (!page.next) return seen
      page = await getSingleTypeRecords('playplay', days, page.next)
    }
  }
  expect(await readAll()).toEqual(names)
  expect(await getCalendarMarks(petId)).toMatchObject({ hasNext: true, lastDate: '20260501' })
  // Three entries for one walk: pages are kept one by one. Waiting for them matters, as the second
  // walk can succeed only from what is kept.
  await expect.poll(getCacheStats).toMatchObject({ singleTypeCount: 3, calendarMarkCount: 1, expiredCount: 0 })

  app.host.faults.add({ path: '/daily_data/get_date_playplay', answer: { status: 502, body: '' } })
  expect(await readAll()).toEqual(names)
})
