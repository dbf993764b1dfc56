import { afterEach, beforeEach, expect, test } from 'vitest'
import type { BodyOf } from '../../api'
import { testHost, type TestHost } from '../testing'

let host: TestHost
let token: string
let petid: number
beforeEach(async () => {
  // Neither the machine's zone nor the host's own decides when it rings.
  host = await testHost({ now: '2027-12-27T21:00:00+08:00', timeZone: 'America/New_York' })
  token = host.signUp()
  petid = (await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, token)).new_petid
})
afterEach(() => host.close())

type Task = Omit<BodyOf<'/daily_data/remind_task/insert'>, 'userid'>
const task = (when: Partial<Task>): Task => ({ petid, target: { edit_fc: 'eat_msg' }, trigger_type: 'cron', ...when })
const every = (self_value: number, hour = 9): Partial<Task> => ({
  trigger_type: 'selfd',
  cron_expr: { self_type: '每隔天数', self_value, hour, minute: 0 },
})

const insert = (when: Partial<Task>) => host.post('/daily_data/remind_task/insert', task(when), token)
const list = async () => (await host.post('/daily_data/remind_task/get', {}, token)).remind_task_list!
const done = (task_uuid: string) => host.post('/daily_data/remind_task/update_record_ts', { task_uuid }, token)

const moment = (text: string) => new Date(`${text.replace(' ', 'T')}:00+08:00`).getTime()
const text = (seconds: number | string) =>
  new Date((Number(seconds) + 8 * 3600) * 1000).toISOString().slice(0, 16).replace('T', ' ')
const goTo = (time: string) => host.pass(moment(time) - host.now)
/** Whether it has rung and isn't done, and when it rings next. */
async function state() {
  const [{ tag, next_trigger_ts }] = (await list()) as [Awaited<ReturnType<typeof list>>[number]]
  return [tag, text(next_trigger_ts)]
}

test.each<[string, Partial<Task>, string[]]>([
  ['on the 31st', { cron_expr: '0 9 31 * *' }, ['2027-12-31', '2028-01-31', '2028-03-31', '2028-05-31']],
  ['on the 29th', { cron_expr: '0 9 29 * *' }, ['2027-12-29', '2028-01-29', '2028-02-29', '2028-03-29']],
  ['on 29 February', { cron_expr: '0 9 29 2 *' }, ['2028-02-29', '2032-02-29']],
  ['on Saturdays and Sundays', { cron_expr: '0 9 * * 6,0' }, ['2028-01-01', '2028-01-02', '2028-01-08']],
  ['every 3 days', every(3), ['2027-12-30', '2028-01-02', '2028-01-05']],
  ['every day', every(1), ['2027-12-28', '2027-12-29']],
  [
    'every 3 days, written as text',
    { trigger_type: 'selfd', cron_expr: JSON.stringify(every(3).cron_expr) },
    ['2027-12-30', '2028-01-02'],
  ],
])('it rings %s as a calendar has it, done or not', async (_, when, days) => {
  await insert(when)
  for (const [index, day] of days.entries()) {
    expect(await state()).toEqual([index ? 1 : 0, `${day} 09:00`])
    goTo(`${day} 09:00`)
  }
})

test('what is done is due again at its next time, however often and from wherever that is said', async () => {
  const { task_uuid } = await insert({ cron_expr: '30 23 * * *' })
  goTo('2027-12-28 00:10')
  expect(await state()).toEqual([1, '2027-12-28 23:30'])
  // Given after midnight, and said by two phones: the next one is still to come.
  await done(task_uuid!)
  await done(task_uuid!)
  expect(await state()).toEqual([0, '2027-12-28 23:30'])
  goTo('2027-12-28 23:40')
  await done(task_uuid!)
  // Given early in the evening, it is quiet at night.
  goTo('2027-12-29 18:00')
  await done(task_uuid!)
  await done(task_uuid!)
  expect(await state()).toEqual([0, '2027-12-30 23:30'])
})

test('a new remark leaves undone what is undone, another time begins anew', async () => {
  const { task_uuid } = await insert(every(3))
  goTo('2027-12-30 10:00')
  const update = (when: Partial<Task>) =>
    host.post('/daily_data/remind_task/update', { ...task(when), task_uuid: task_uuid! }, token)
  await update({ ...every(3), notes: '先泡软' })
  expect(await state()).toEqual([1, '2028-01-02 09:00'])
  await update(every(3, 20))
  expect(await state()).toEqual([0, '2028-01-02 20:00'])
})

test('a tick that comes after the reminder got another pet, kind or time is refused', async () => {
  const { task_uuid } = (await insert({ cron_expr: '0 9 * * *' })) as { task_uuid: string }
  const ring = { petid, target: { edit_fc: 'eat_msg' }, ring_ts: moment('2027-12-28 09:00') / 1000 } as const
  const wrong = [{ petid: petid + 1 }, { target: { edit_fc: 'medication' } as const }, { ring_ts: ring.ring_ts + 60 }]
  goTo('2027-12-28 09:10')
  for (const each of wrong)
    for (const path of ['delete', 'update_record_ts'] as const) {
      const answer = await host.post(
        `/daily_data/remind_task/${path}`,
        { task_uuid, ring: { ...ring, ...each } },
        token,
      )
      expect(answer).toMatchObject({ code: 409 })
    }
  expect(await state()).toEqual([1, '2027-12-29 09:00'])
  await host.post('/daily_data/remind_task/update_record_ts', { task_uuid, ring }, token)
  expect(await state()).toEqual([0, '2027-12-29 09:00'])
})

test('there are thirty-six and no thirty-seventh, and one that arrives twice is one', async () => {
  for (let index = 1; index <= 35; index++) await insert({ cron_expr: `${index} 9 * * *` })
  const send = (cron_expr: string, revision: number) => insert({ cron_expr, entry_id: 'a', revision })
  const last = await send('0 8 * * *', 1)
  expect(await send('0 7 * * *', 3)).toEqual(last)
  // Held up on its way.
  expect(await send('0 5 * * *', 2)).toEqual(last)
  expect(await insert({ cron_expr: '0 6 * * *' })).toMatchObject({ status: 'FAILED', msg: '最多可创建36个提醒' })
  const all = await list()
  expect([all.length, all.at(-1)!.cron_expr]).toEqual([36, '0 7 * * *'])
})

test('a rule that no calendar knows is refused in words', async () => {
  const answers = [
    await insert({ cron_expr: '0 9 30 2 *' }),
    await insert({ cron_expr: '0 25 * * *' }),
    await insert({ trigger_type: 'selfd', cron_expr: '{}' }),
    await insert({ trigger_type: 'once' }),
  ]
  expect(answers.map(({ msg }) => msg)).toEqual([
    '没有这样的日子，请重新选择',
    '重复方式不正确',
    '重复方式不正确',
    '请选择提醒时间',
  ])
})

test('nobody reads, changes or deletes the reminders of others', async () => {
  const { task_uuid } = (await insert(every(3))) as { task_uuid: string }
  const other = host.signUp('13900139000')
  expect((await host.post('/daily_data/remind_task/get', {}, other)).remind_task_list).toEqual([])
  await host.post('/daily_data/remind_task/delete', { task_uuid }, other)
  expect(await host.post('/daily_data/remind_task/insert', task(every(3)), other)).toMatchObject({ code: 404 })
  expect(await host.post('/daily_data/remind_task/update_record_ts', { task_uuid }, other)).toMatchObject({ code: 404 })
  expect(await list()).toHaveLength(1)
})
