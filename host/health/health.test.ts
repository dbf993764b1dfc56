/*
 * Tests health reports at three depths. Some go through the host's HTTP interface, from making a
 * report to reading its PDF; some store records and check what `lookOver` and `eventsOf` make of
 * them; the rest try spelling and line breaking on plain strings. Every test gets a new host with
 * one user and one pet, so records never carry over from one to another.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { testHost, type TestHost } from '../testing'
import { hostTime } from '../core/time'
import { saveRecord, type NewRecord } from '../diary/records'
import { readDiary } from './diary'
import { lookOver } from './findings'
import { eventsOf } from './events'
import { breakLines, shorten } from './lines'
import { findFonts } from './typeface'

let host: TestHost
let userid: string
let petid: number
beforeEach(async () => {
  host = await testHost()
  userid = host.signUp()
  petid = (await host.post('/account_sys/regist_pet', { petname: '玥玥🐱', gender: '女' }, userid)).new_petid
})
afterEach(() => host.close())

/**
 * Seconds since the epoch, as a string. The offset is written out, so the day meant doesn't depend
 * on the time zone of the machine that runs the tests.
 */
const at = (day: string, clock = '08:00') => String(Date.parse(`2026-${day}T${clock}:00+08:00`) / 1000)
const make = (start_date: string, end_date: string) =>
  host.post('/daily_data/comp_health_report_datas', { petid, start_date, end_date }, userid)
/**
 * Uses `fetch` directly because these answers are judged by status, content type and raw bytes.
 */
const read = (path: string, token = userid) => fetch(host.url + path, { headers: { 'x-user-id': token } })

test('a report is a PDF that its owner and the family can read, and nobody else', async () => {
  await host.post('/account_sys/update_pet_weight', { petid, weight: 4.2, record_ts: at('04-01') }, userid)
  // The longest range allowed: 1 June is exactly three months after 1 March. The first refused
  // case below ends one day later.
  const { url_path, count_msg } = await make('20260301', '20260601')
  expect(count_msg).toBe('汇总了1天的1条记录')
  // Asking again for the same range must find the stored report and not add a second one, which
  // the list below confirms by holding a single entry.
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
  // A user who is signed up but has no claim to the pet gets 404, as if there were no such report;
  // a token that belongs to nobody gets 403.
  expect((await read(url_path, host.signUp('13700137000'))).status).toBe(404)
  expect((await read(url_path, 'nobody')).status).toBe(403)
})

// The first two ranges are refused for their dates alone, before the diary is read. The third is
// valid and fails only because the new pet has no records.
test.each([
  ['20260301', '20260602', '日期区间不能超过3个月'],
  ['20260302', '20260301', '日期区间不能超过3个月'],
  ['20260301', '20260302', '这段时间还没有记录，请换一个日期区间'],
])('no report from %s to %s', async (start, end, error_msg) => {
  expect(await make(start, end)).toMatchObject({ status: 'FAILED', error_msg })
})

test('what comes again within days is one thing, with its first and last day', async () => {
  // The content is read by position: sort, class, an unused list, how much, item name, quantity,
  // unit, notes. Values in another order would end up in the wrong field.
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
  // Two days after the last small meal still counts as the same spell; the one on 10 May is six
  // days later and begins another.
  await eat('05-04', '少量')
  await eat('05-10', '少量')
  await litter('05-02', '水样腹泻')
  await litter('05-03', '水样腹泻')
  const found = lookOver(readDiary({ db: host.db, time: hostTime('Asia/Shanghai') }, petid, '20260501', '20260531'))
  // Four days with 30 g each: 120 g in all, and an average over the measured days of 30.
  expect(found.food).toMatchObject({ average: 30, names: [{ name: '猫粮', times: 4, amount: 120 }] })
  expect([...found.littleEaten, ...found.oddities]).toMatchObject([
    { first: '20260502', last: '20260504', times: 2, notes: ['没胃口'] },
    { first: '20260510', last: '20260510' },
    { first: '20260502', last: '20260503', text: '大便水样腹泻' },
  ])
})

test('a report opens whatever was typed on a phone', async () => {
  // Holds emoji built from several code points, accented Latin, a line break, Thai, and at its end
  // half of a surrogate pair, which is no character by itself.
  const notes = '❤️✅❗⭐✨☀️1️⃣🐈‍⬛🤦‍♀️🇨🇳‰āōłž\nไทย\ud83d'
  await host.post('/account_sys/update_pet_basic_msg', { petid, petname: '⭐️❤️', allergy: ['＂牛肉＂'] }, userid)
  const litter = { petid, pupu: '偏软', urinevolume: '正常', notes, record_ts: at('05-02') }
  await host.post('/daily_data/pupuniao_input', litter, userid)
  // Making the report only stores its range. Reading it is what draws the PDF, so this request is
  // the one that puts the fonts to the test.
  const answer = await read((await make('20260501', '20260520')).url_path)
  expect([answer.status, answer.headers.get('content-type')]).toEqual([200, 'application/pdf'])
})

test.each([
  ['左甲状腺素钠 50μg', '左甲状腺素钠 50µg'],
  ['IRIS Ⅲ期，0.5㎖', 'IRIS III期，0.5ml'],
  ['α干扰素 넥스가드 Žłutý', 'α干扰素 넥스가드 Žłutý'],
  ['1️⃣ 糯米❤️ 🐈‍⬛乖', '1 糯米 乖'],
  // What can't be written shows that it is there.
  ['ไทย', '□□□'],
])('%s is spelt %s', async (text, spelt) => {
  expect((await findFonts(text)).spell(text)).toBe(spelt)
})

test('a line never ends within a dose or a date, nor before a comma', () => {
  // Every character counts as 1 wide, so the rooms below are plain character counts.
  const wide = (text: string) => text.length
  // "每次" and "50.5mg，" would need 9 of the 8 places, so the dose moves down whole with its comma.
  // The date and "停药" then fill the last line exactly.
  expect(breakLines('每次50.5mg，12月31日停药', 8, wide)).toEqual(['每次', '50.5mg，', '12月31日停药'])
  expect(breakLines('Gabapentin 50 mg', 12, wide)).toEqual(['Gabapentin', '50 mg'])
  // The second clause would bring the length to 26, over the 18 allowed, so only the first stays
  // and loses its comma. Below, the sole clause is too long itself, so the cut falls between
  // units, before "50 mg".
  expect(shorten('住院两天，Gabapentin 50 mg 每天两次', 18)).toBe('住院两天…')
  expect(shorten('Gabapentin 50 mg 每天两次', 14)).toBe('Gabapentin…')
})

/**
 * These builders make records for `saveRecord`, past the HTTP handlers. An undefined `clock` falls
 * back to the 08:00 of `at`.
 */
const litter = (day: string, pupu: string, urinevolume = '', clock?: string) =>
  ({ kind: 'pupuniao', at: Number(at(day, clock)), content: { pupu, urinevolume, notes: '' } }) as const
const weight = (day: string, content: number) => ({ kind: 'weight', at: Number(at(day)), name: '', content }) as const
/**
 * Every visit carries one abnormal result, which is why the expected text ends with it in
 * brackets.
 */
const visit = (day: string, doctorconclusion: string, doctortreatment: string) =>
  ({
    kind: 'treatment',
    at: Number(at(day)),
    content: {
      hospitalname: '',
      cat_health_indicators: { 生化: { 肌酐: '高于正常值' } },
      doctorconclusion,
      doctortreatment,
    },
  }) as const
const meal = (day: string, remark: string) => ({
  kind: 'eat' as const,
  at: Number(at(day)),
  content: ['主食', '猫粮', [], '适中', '', 30, 'g', remark],
})
const noStool = (...days: string[]) => days.map(day => litter(day, '没有便'))

// Each case has a title, the records to store and the exact events expected, in order. For
// weights, 4.1 to 3.4 kg is a loss of 17.1%, and two digits before the point make it serious; 5%
// within 28 days is only odd; 7.5% over 78 days stays under the 10% that a slow loss needs.
test.each<[string, Omit<NewRecord, 'petid'>[], string[]]>([
  [
    'what has no form of its own',
    [meal('05-17', '吃完就吐了'), meal('05-18', '没有吐'), meal('05-19', '吃得很香')],
    ['odd 5月17日 主人写道：吃完就吐了'],
  ],
  [
    'the same long remark beside several meals, once and with what it tells',
    ['05-16', '05-17', '05-17'].map((day, index) =>
      meal(day, `早上起来地上有一滩黄色的水，叫它也不怎么过来，下午又吐了一次，晚上喂了温水${index}`),
    ),
    ['odd 5月16日至5月17日 主人写道：下午又吐了一次'],
  ],
  ['one day without stool', noStool('05-18'), []],
  ['two days', noStool('05-17', '05-18'), ['odd 5月17日至5月18日 连续2天没有大便']],
  ['three days', noStool('05-16', '05-17', '05-18'), ['serious 5月16日至5月18日 连续3天没有大便']],
  ['stool in the evening', [...noStool('05-17', '05-18'), litter('05-18', '正常', '', '20:00')], []],
  [
    'no urine today, above all else',
    [litter('05-19', '带血', '正常'), litter('05-20', '', '没有尿')],
    ['serious 5月20日 没有小便。现在就去医院，半夜也去急诊', 'serious 5月19日 大便带血'],
  ],
  [
    'urine since then',
    [litter('05-20', '', '没有尿'), litter('05-20', '', '正常', '09:00')],
    ['serious 5月20日 没有小便'],
  ],
  [
    'a loss of weight',
    [weight('04-20', 4.1), weight('05-18', 3.4)],
    ['serious 4月20日至5月18日 体重从4.1kg降到3.4kg，少了17.1%'],
  ],
  ['a smaller one', [weight('04-20', 4), weight('05-18', 3.8)], ['odd 4月20日至5月18日 体重从4kg降到3.8kg，少了5%']],
  ['a slow one', [weight('03-01', 4), weight('05-18', 3.7)], []],
  [
    'a visit written by hand',
    [visit('05-02', '', '诊断为膀胱炎，消炎药吃7天')],
    ['care 5月2日 就医：诊断为膀胱炎，消炎药吃7天（肌酐高于正常值）'],
  ],
])('worth knowing: %s', (_, records, told) => {
  for (const record of records) saveRecord(host.db, host.now, { petid, ...record } as NewRecord)
  // The range ends on the day that counts as today, so a record of 20 May can be told as something
  // still going on.
  const days = { first: '20260301', last: '20260520' }
  const diary = readDiary({ db: host.db, time: hostTime('Asia/Shanghai') }, petid, days.first, days.last)
  const events = eventsOf({ diary, ...days, today: '20260520' }, lookOver(diary))
  const said = events.filter(({ sort }) => sort !== 'missing').map(({ sort, date, text }) => `${sort} ${date} ${text}`)
  expect(said).toEqual(told)
  const missing = events.find(({ sort }) => sort === 'missing')!.text
  // No case records a drink, so water is always missing; food is missing only in the cases without
  // a meal.
  expect(missing).toMatch(/^没有记录：(?:吃、)?喝水/)
})
