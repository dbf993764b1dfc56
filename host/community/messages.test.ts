import { afterEach, beforeEach, expect, test } from 'vitest'
import { SIGN_UP } from '../../api/activities'
import { accountOf } from '../account/accounts'
import { testHost, type TestHost } from '../testing'

let host: TestHost
beforeEach(async () => void (host = await testHost()))
afterEach(() => host.close())

function person(phonenumber: string) {
  const token = host.signUp(phonenumber)
  const { unique_random_id: id } = accountOf(host.db, host.now, phonenumber)
  return { token, id }
}
type Someone = ReturnType<typeof person>
const hear = ({ token }: Someone, checkpoint?: string) =>
  host.post('/community/update_personal_checkpoint', { checkpoint }, token)
const send = (by: Someone, to: Someone, text: string, pic_url_list: string[] = []) =>
  host.post('/community/send_dm', { unique_id: by.id, target_unique_id: to.id, text, pic_url_list }, by.token)

test('a message reaches both, and is told once to whoever goes on from a checkpoint', async () => {
  const [anna, ben] = [person('13800138000'), person('13900139000')]
  const picture = `photos/${'0'.repeat(32)}.gif`
  const { message_id } = await send(anna, ben, ' 在吗 ', [`http://elsewhere:1/cdn/${picture}`])
  const first = await hear(ben)
  const said = { text: '在吗', pic_url_list: [`${host.url}/cdn/${picture}`], message_id, user_unique_id: anna.id }
  expect(first.checkpoint_list).toMatchObject([{ receive_msg: { new_dm: said } }])
  expect((await hear(anna)).checkpoint_list).toMatchObject([{ receive_msg: { new_dm: { target_unique_id: ben.id } } }])
  expect(await hear(ben, first.checkpoint)).toMatchObject({ checkpoint_list: [], checkpoint: first.checkpoint })

  const read = () => host.post('/community/dm_read', { unique_id: ben.id, target_unique_id: anna.id }, ben.token)
  await read()
  await read()
  const then = await hear(ben, first.checkpoint)
  expect(then.checkpoint_list).toMatchObject([{ receive_msg: { dm_read: { target_unique_id: anna.id } } }])

  const refused = [
    await send({ ...anna, id: ben.id }, ben, '冒名'),
    await send(anna, ben, ' '),
    await send(anna, anna, '我'),
  ]
  refused.push(await send(anna, ben, '看', ['https://elsewhere/cat.png']))
  expect(refused.every(({ code }) => code !== 200)).toBe(true)
  expect((await hear(ben, then.checkpoint)).checkpoint_list).toEqual([])
})

test('people sign up for what is open and has room, once each', async () => {
  const now = host.now / 1000
  const add = (type: string, start: number, end: number, limit = 0) =>
    host.db.run(
      `INSERT INTO activity (activity_type, start_ts, end_ts, limit_user, others, title, text, pictures, web_page, app_page)
       VALUES (?, ?, ?, ?, 0, '活动', '', '[]', '', '')`,
      type,
      start && now + start,
      end && now + end,
      limit,
    )
  add(SIGN_UP, -10, 10, 1)
  add(SIGN_UP, 10, 20)
  add(SIGN_UP, -20, -10)
  add('线上课堂', 0, 0)
  const [anna, ben] = [person('13800138000'), person('13900139000')]
  const signUp = async ({ token }: Someone, adv_id: string) =>
    (await host.post('/activity/sign_up_activity', { adv_id }, token)).msg
  expect([await signUp(anna, '1'), await signUp(anna, '1'), await signUp(ben, '1')]).toEqual([
    undefined,
    undefined,
    '名额已满',
  ])
  const others = await Promise.all(['2', '3', '4', '5'].map(id => signUp(ben, id)))
  expect(others).toEqual(['活动尚未开始', '报名已截止', '该活动无需报名', '活动不存在或已下线'])
  const { activities } = await host.post('/activity/get_activities', {}, anna.token)
  expect(activities[0]).toMatchObject({ sign_up_user: 1, is_signed_up: 1 })
})
