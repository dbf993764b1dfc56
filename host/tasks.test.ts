import { afterEach, beforeEach, expect, test } from 'vitest'
import { saveRecord } from './diary/records'
import { testHost, type TestHost } from './testing'

let host: TestHost
let token: string
// A Wednesday, shortly before midnight.
beforeEach(async () => {
  host = await testHost({ now: '2026-05-20T23:50:00+08:00' })
  token = host.signUp()
})
afterEach(() => host.close())

const list = async () => (await host.post('/daily_data/get_available_tasks', {}, token)).result_task_conf
const claim = () => host.post('/daily_data/get_all_rewards', { rewarded_list: ['100001', '400001'] }, token)

test('what was done is paid once, also to two phones at once, and begins anew with the next day', async () => {
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, token)
  const write = (kind: 'eat' | 'drink', at: string) =>
    saveRecord(host.db, host.now, {
      petid,
      kind,
      at: Date.parse(`${at}+08:00`) / 1000,
      content: ['', '', '', '', '', ''],
    })

  expect((await claim()).msg).toBe('没有可以领取的奖励')
  await host.post('/daily_data/task_user_signin', {}, token)
  await host.post('/daily_data/task_user_signin', {}, token)
  write('eat', '2026-05-19T23:59:59')
  write('drink', '2026-05-17T23:59:59')
  for (const day of [18, 18, 19, 20]) write('drink', `2026-05-${day}T08:00:00`)
  expect(await list()).toMatchObject({
    100001: { progress: 1, completed: true, rewarded: false },
    200001: { progress: 0, completed: false },
    300001: { progress: 3, target: 7 },
    400001: { progress: 4 },
  })

  write('eat', '2026-05-20T00:00:00')
  const answers = await Promise.all([claim(), claim()])
  expect(answers.map(({ msg }) => msg).sort()).toEqual(['已领取25猫饼', '没有可以领取的奖励'])
  expect(await list()).toMatchObject({ 100001: { rewarded: true }, 200001: { rewarded: true } })

  host.pass(10 * 60_000)
  expect(await list()).toMatchObject({ 100001: { progress: 0, completed: false, rewarded: false } })
})

test('a week that was full on Sunday evening is still paid on Monday, and once', async () => {
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, token)
  const content = ['', '', '', '', '', '']
  for (let day = 18; day <= 24; day++)
    saveRecord(host.db, host.now, {
      petid,
      kind: 'drink',
      content,
      at: Date.parse(`2026-05-${day}T08:00:00+08:00`) / 1000,
    })
  host.pass(5 * 24 * 3600_000)
  const { not_rewarded_list } = await host.post('/daily_data/get_available_tasks', {}, token)
  expect(not_rewarded_list).toEqual(['300001'])
  expect((await claim()).msg).toBe('已领取30猫饼')
  expect((await claim()).msg).toBe('没有可以领取的奖励')
})
