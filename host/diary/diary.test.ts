/*
 * Posts to a test host and reads the diary back, to check repeated sending, entries for several
 * pets, ownership, paging, the limits of days and the form of each kind. Every test starts with
 * `household`, which sets the shared host and token. The helpers `drink` and `drinks` read both at
 * the moment they are called, so they work only after it and act for whoever holds the token then.
 * Where a test needs exact times or many records, it stores them with `saveRecord` and posts only
 * the reading.
 */
import { afterEach, expect, test } from 'vitest'
import type { Path, ReplyOf } from '../../api'
import type { BasicKind } from '../../api/diary'
import { testHost, type TestHost } from '../testing'
import { saveRecord, type NewRecord } from './records'

/**
 * Replaced by each test through `household` and closed after it, so no records pass from one test
 * to the next.
 */
let host: TestHost
let token: string
afterEach(() => host.close())

/** Seconds of a time in the host's zone. */
const at = (time: string, zone = '+08:00') => new Date(`${time}${zone}`).getTime() / 1000

/**
 * Registers two pets under one account. The options reach `testHost`, which lets a test choose the
 * host's time zone.
 */
async function household(options?: Parameters<typeof testHost>[0]) {
  host = await testHost(options)
  token = host.signUp()
  const { new_petid: pudding } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, token)
  const { new_petid: coal } = await host.post('/account_sys/regist_pet', { petname: '煤球', gender: '男' }, token)
  return { pudding, coal }
}

/**
 * Without an `entry_id`, the field is undefined. Notes are the sixth item of `msg_json`, and the
 * tests tell records apart by them.
 */
const drink = (petid: number, time: string, notes = '', entry_id?: string) =>
  host.post(
    '/daily_data/single_eat_and_drink',
    {
      petid,
      input_type: 'drink',
      msg_json: ['水', '适中', '', 60, 'ml', notes],
      record_ts: String(at(time)),
      entry_id,
    },
    token,
  )

/**
 * Index 5 is where `drink` puts its notes. The rows keep the order of the reply, so the
 * expectations check the order too.
 */
const notes = (reply: ReplyOf<'/daily_data/get_date_single_eat_and_drink'>) =>
  reply.msg_text_list.map(row => row.msgtext[5])

/**
 * Start and end are the same day, which covers that day whole, because the range includes its last
 * day.
 */
const drinks = async (petid: number, day = '20260520', timezone?: string) =>
  host.post(
    '/daily_data/get_date_single_eat_and_drink',
    { petid, input_type: 'drink', start_date: day, end_date: day, timezone },
    token,
  )

// The entry id, not the time or the content, decides whether something is new. Both entries here
// share one second: "a" sent twice stays one record with the later notes, while "b" becomes a
// second one.
test('an entry sent again after its answer got lost is there once, as it was sent last', async () => {
  const { pudding, coal } = await household()
  // The fault strikes once. The first call rejects although its entry may have been stored, and
  // the second goes through.
  host.faults.add({ path: '/daily_data/single_eat_and_drink', times: 1, loseAnswer: true })
  await expect(drink(pudding, '2026-05-20T08:00:00', '早上', 'a')).rejects.toThrow()
  await drink(pudding, '2026-05-20T08:00:00', '早上，喝光了', 'a')
  await drink(pudding, '2026-05-20T08:00:00', '又喝了', 'b')
  expect(notes(await drinks(pudding))).toEqual(['又喝了', '早上，喝光了'])
  // It was the other cat.
  await drink(coal, '2026-05-20T08:00:00', '又喝了', 'b')
  // Sending "b" again for the other pet moves it. It has to vanish here as well as appear there.
  expect(notes(await drinks(pudding))).toEqual(['早上，喝光了'])
  expect(notes(await drinks(coal))).toEqual(['又喝了'])
})

// One pet of another account spoils the whole batch.
test('an entry for several pets reaches all of them or none', async () => {
  const { pudding, coal } = await household()
  const stranger = host.signUp('13900139000')
  const { new_petid: theirs } = await host.post('/account_sys/regist_pet', { petname: '米粒', gender: '女' }, stranger)
  const save = (petid_list: number[]) =>
    host.post(
      '/daily_data/batch_single_eat_and_drink',
      {
        petid_list,
        input_type: 'drink',
        msg_json: ['水', '适中', '', -1, '', '一起喝'],
        record_ts: String(at('2026-05-20T08:00:00')),
      },
      token,
    )
  // The foreign pet stands last in the list, so the two before it would show a record if pets were
  // saved one by one without being undone.
  expect(await save([pudding, coal, theirs])).toMatchObject({ code: 404, status: 'FAILED' })
  expect(notes(await drinks(pudding))).toEqual([])

  // The same pet named twice in the list gets one record.
  expect(await save([pudding, coal, pudding])).toMatchObject({ code: 200 })
  expect(notes(await drinks(pudding))).toEqual(['一起喝'])
  expect(notes(await drinks(coal))).toEqual(['一起喝'])
})

test("nobody reads or writes another's pet", async () => {
  const { pudding } = await household()
  await drink(pudding, '2026-05-20T08:00:00')
  // From here on the shared token belongs to a second account, so the calls below ask for a pet
  // that is not its own. The drink above had to be saved before this switch.
  token = host.signUp('13900139000')
  const day = { petid: pudding, start_date: '20260520', end_date: '20260520' }
  // Four ways of reading and one of writing. The last record needs no valid content beyond this,
  // since the expected answer is the refusal for the pet.
  const calls: [Path, object][] = [
    ['/daily_data/get_date_msg', { ...day, search_params: {} }],
    ['/daily_data/get_date_single_basic_type_msg', { ...day, input_type: 'drink' }],
    ['/daily_data/get_cleaning_care', day],
    ['/daily_data/check_record_data_sqlserver', { petid: pudding, date: '2026-05' }],
    [
      '/daily_data/single_eat_and_drink',
      { petid: pudding, input_type: 'drink', msg_json: ['水'], record_ts: 1779235200 },
    ],
  ]
  // The path is passed as the message of the assertion, so a failure names the call that let the
  // stranger in.
  for (const [path, body] of calls)
    expect(await host.post(path, body as never, token), path).toMatchObject({ code: 404, status: 'FAILED' })
})

// A cursor carries only a second and no id. A page that ended in the middle of a second would make
// the next one lose or repeat the rest of it, which is what equal times provoke here.
test('pages hold every record once while new ones arrive, and several share a second', async () => {
  const { pudding } = await household()
  const day = { petid: pudding, start_date: '20260520', end_date: '20260520' }
  // Both readers give their rows and their cursor the same names, so that one loop can page
  // through either kind.
  const visits = async (last_time_ts: number) => {
    const page = await host.post('/daily_data/get_date_goto_hospital', { ...day, last_time_ts }, token)
    return { ...page, rows: page.datalist, last: page.last_time_ts }
  }
  // This kind sends its cursor as text, hence the conversion in both directions.
  const meals = async (last: number) => {
    const body = { ...day, input_type: 'eat' as const, last_record_ts: String(last) }
    const page = await host.post('/daily_data/get_date_single_basic_type_msg', body, token)
    return { ...page, rows: page.msg_text_list, last: Number(page.last_record_ts) }
  }
  // The same 130 records are stored once as treatments and once as meals, because the two kinds
  // pass through different converters. Only their ids are compared, so the content may be the same
  // for both.
  for (const [kind, read] of [['treatment', visits] as const, ['eat', meals] as const]) {
    const add = (second: number) =>
      saveRecord(host.db, host.now, {
        petid: pudding,
        kind,
        at: at('2026-05-20T08:00:00') + second,
        content: ['主食'],
      } as NewRecord)
    // Three a second: no page size divides evenly.
    for (let index = 0; index < 130; index++) add(Math.floor(index / 3))

    // The update step of the loop stores a record at second 500 after each page, later than the
    // 130, which lie in seconds 0 to 43. A newer record must not push older ones onto a page
    // again. The first page is read before any of these is added.
    const seen: string[] = []
    for (let last = -1, more = 1; more; add(500)) {
      const page = await read(last)
      seen.push(...page.rows.map(row => row.ts_id))
      last = page.last
      more = page.has_next
    }
    // The length shows that nothing was lost and no late record slipped in; the size of the set
    // shows that nothing came twice.
    expect(seen).toHaveLength(130)
    expect(new Set(seen).size).toBe(130)
  }
})

test.each([
  ["the host's midnight", 'Europe/Berlin', undefined],
  ["the phone's midnight", 'Asia/Shanghai', 'Europe/Berlin'],
  ["the host's midnight for a phone nowhere", 'Europe/Berlin', 'Mars/Olympus'],
])('days are cut at %s, also where clocks change', async (_, timeZone, timezone) => {
  // Berlin skips an hour on this day, which lasts 23.
  const { pudding } = await household({ timeZone })
  // The last second before the day, its first, its last, and the first after it. Adding 24 hours
  // to the start of the day would end it at 01:00 on the 30th and count the fourth record too.
  for (const [time, zone] of [
    ['2026-03-28T23:59:59', '+01:00'],
    ['2026-03-29T00:00:00', '+01:00'],
    ['2026-03-29T23:59:59', '+02:00'],
    ['2026-03-30T00:00:00', '+02:00'],
  ] as const)
    saveRecord(host.db, host.now, {
      petid: pudding,
      kind: 'drink',
      at: at(time, zone),
      content: ['水', '', '', -1, '', time],
    })
  // Only the two inner records belong to the day, the newest first.
  expect(notes(await drinks(pudding, '20260329', timezone))).toEqual(['2026-03-29T23:59:59', '2026-03-29T00:00:00'])
  // The month is counted by `recordedDays` and not by the paged reading above, so both have to cut
  // the days alike. Days without a record do not appear in the list.
  const march = { petid: pudding, date: '2026-03', timezone }
  const month = await host.post('/daily_data/check_record_data_sqlserver', march, token)
  expect(month.record_list).toEqual([
    { dateymd: '20260328', drink: 1 },
    { dateymd: '20260329', drink: 2 },
    { dateymd: '20260330', drink: 1 },
  ])
})

test('every kind comes back in its own form, and only the kinds asked for', async () => {
  const { pudding } = await household()
  // Kinds with a time of day store seconds, the others a day such as 20260520. The list below
  // mixes both on purpose.
  const noon = at('2026-05-20T12:00:00')
  const visit = { hospitalname: '', cat_health_indicators: {}, doctorconclusion: '', doctortreatment: '复查' }
  const records = [
    ...(['eat', 'drink', 'health', 'medication'] satisfies BasicKind[]).map(kind => ({
      kind,
      at: noon,
      content: [kind],
    })),
    { kind: 'treatment', at: noon, content: visit },
    { kind: 'playplay', at: noon, content: { playtype: '运动', playname: '跑酷' } },
    { kind: 'pupuniao', at: noon, content: { urinevolume: '正常', pupu: '偏软', notes: '' } },
    { kind: 'cleaningcare', at: 20260520, name: '梳毛', content: '掉毛不多', photos: ['photos/comb.png'] },
    { kind: 'cleaningcare', at: 20260520, name: '刷牙', content: '无' },
    { kind: 'cleaningdisinf', at: 20260520, name: '换猫砂', content: '无' },
    { kind: 'insectrepellent', at: 20260520, name: '外驱', content: null, photos: ['photos/drops.png'] },
    { kind: 'vaccinum', at: 20260519, name: '猫三联', content: null },
    { kind: 'weight', at: noon, name: '', content: 4.6 },
  ]
  // Saved one by one with growing ids, past the handlers that would check or reshape what is sent.
  for (const record of records) saveRecord(host.db, host.now, { petid: pudding, ...record } as NewRecord)

  // Starts a day early, since the vaccine stands on the 19th.
  const range = { petid: pudding, start_date: '20260519', end_date: '20260520' }
  const all = await host.post('/daily_data/get_date_msg', { ...range, search_params: {} }, token)
  const record_ts = String(noon)
  // Photos were not given for the records that use this row, so an empty list is expected and not
  // a missing field.
  const row = { record_ts, ts_id: expect.stringMatching(/^[1-9]/), pic_datas: [] }
  const basic = (kind: string) => ({
    msg_text_list: [{ ...row, msgtext: [kind] }],
    has_next: 0,
    last_record_ts: record_ts,
  })
  // An empty `search_params` asks for every kind. The comparison passes over fields that are not
  // listed, such as update_time, whose value depends on the host's clock.
  expect(all).toMatchObject({
    eat: basic('eat'),
    drink: basic('drink'),
    health: basic('health'),
    medication: basic('medication'),
    treatment: { datalist: [{ ...row, ...visit }], has_next: 0, last_time_ts: noon },
    playplay: { datalist: [{ ...row, playtype: '运动', playname: '跑酷' }] },
    pupuniao: {
      pupuniao_msg_list: [{ ...row, urinevolume: '正常', pupu: '偏软', notes: '' }],
      last_record_ts: record_ts,
    },
    cleaningcare: {
      cleaning_care_type_list: [{ dateymd: '20260520', 梳毛: '掉毛不多', 刷牙: '无' }],
      pic_datas_list: [{ 梳毛: [`${host.url}/cdn/photos/comb.png`], 刷牙: [] }],
      last_dateymd: 20260520,
    },
    cleaningdisinf: { cleaning_disinf_type_list: [{ dateymd: '20260520', 换猫砂: '无' }] },
    insectrepellent: {
      date_irtype_list: [['外驱', '20260520']],
      pic_data_list: [[`${host.url}/cdn/photos/drops.png`]],
      last_dateymd: 20260520,
      last_irtype: '外驱',
    },
    vaccinum: { date_irtype_list: [['猫三联', '20260519']] },
    weight: { weight_msg_list: [{ weight: 4.6, record_ts }], has_next: 0 },
  })

  // Each kind may name its cursor differently; -1 stands for the first page, as text or as a
  // number.
  const some = await host.post(
    '/daily_data/get_date_msg',
    { ...range, search_params: { weight: { last_record_ts: '-1' }, pupuniao: { last_time_ts: -1 } } },
    token,
  )
  // A kind that was not asked for must be absent altogether, not present with an empty list.
  expect(Object.keys(some).sort()).toEqual(['code', 'pupuniao', 'status', 'weight'])
})
