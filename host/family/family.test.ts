import { afterEach, beforeEach, expect, test } from 'vitest'
import { accountOf } from '../account/accounts'
import { testHost, type TestHost } from '../testing'
import { addFamily, addMember } from './families'

let host: TestHost
beforeEach(async () => void (host = await testHost()))
afterEach(() => host.close())

const phones = { mum: '13800138000', tree: '13900139000', gran: '13700137000' }
type Who = keyof typeof phones

/** Signs somebody in, who then has a family of their own if it gets a name. */
async function live(who: Who, family_name?: string) {
  const token = host.signUp(phones[who])
  if (family_name) await host.post('/account_sys/create_family', { family_name }, token)
  return token
}
const invite = (from: string, to: Who) =>
  host.post('/account_sys/invite_family', { invite_user_phone: phones[to] }, from)
const messages = async (token: string) => (await host.post('/account_sys/get_family_msgs', {}, token)).msg_list
const answer = (token: string, msg_id: number, process_result: 0 | 1) =>
  host.post('/account_sys/process_family_msg', { msg_id, process_result }, token)
const families = async (token: string) =>
  (await host.post('/account_sys/search_family', {}, token)).family_msg_list.map(({ family_name }) => family_name)

test('an invitation reaches a number that signs up later, and is answered once, by its owner alone', async () => {
  const [mum, gran] = [await live('mum', '布丁的家'), await live('gran', '外婆家')]
  expect(await host.post('/account_sys/create_family', { family_name: '第二个家' }, mum)).toMatchObject({
    code: 42010,
    msg: '当前用户只能创建 1 个家庭',
  })
  for (const from of [mum, mum, gran]) expect(await invite(from, 'tree')).toMatchObject({ code: 200 })

  const tree = await live('tree')
  const [fromGran, fromMum, ...others] = await messages(tree)
  expect([fromGran?.msg_dict.content, fromMum?.msg_dict.content, others]).toEqual([
    '邀请你加入「外婆家」',
    '邀请你加入「布丁的家」',
    [],
  ])
  expect(await answer(gran, fromMum!.msg_id, 1)).toMatchObject({ code: 400 })
  const joined = await Promise.all([1, 1].map(() => answer(tree, fromMum!.msg_id, 1)))
  expect(joined.map(({ code }) => code).sort()).toEqual([200, 400])
  expect(await answer(tree, fromGran!.msg_id, 0)).toMatchObject({ code: 200 })
  expect((await messages(tree)).map(({ msg_status }) => msg_status)).toEqual(['已拒绝', '已同意'])
  expect(await families(tree)).toEqual(['布丁的家'])
  expect((await invite(mum, 'tree')).msg).toBe('对方已经是家庭成员')
})

test('what ended with leaving stays ended after coming back', async () => {
  const [mum, tree] = [await live('mum', '布丁的家'), await live('tree')]
  const join = async () => {
    await invite(mum, 'tree')
    await answer(tree, (await messages(tree))[0]!.msg_id, 1)
    return (await host.post('/account_sys/login_family', { family_id: 1 }, tree)).family_token
  }
  const sees = async (token: string) => (await host.post('/account_sys/get_all_regist_pet', {}, token)).code === 200
  const first = await join()
  expect(await sees(first)).toBe(true)
  expect(await host.post('/account_sys/leave_family', { family_id: 1 }, mum)).toMatchObject({ code: 400 })
  expect(await host.post('/account_sys/leave_family', { family_id: 1 }, tree)).toMatchObject({ code: 200 })
  expect([await sees(first), await families(tree)]).toEqual([false, []])
  expect(await host.post('/account_sys/login_family', { family_id: 1 }, tree)).toMatchObject({ code: 404 })

  const second = await join()
  expect([await sees(first), await sees(second)]).toEqual([false, true])
})

test('a member manages their own name and nobody else', async () => {
  const [mum, tree] = [await live('mum', '布丁的家'), await live('tree')]
  addMember(host.db, host.now, 1, accountOf(host.db, host.now, phones.tree).id)
  const members = async () => (await host.post('/account_sys/search_family_members', { family_id: 1 }, tree)).members
  const kickout_id = (await members())[0]!.id
  const refused = await Promise.all([
    host.post('/account_sys/kickout_family_member', { family_id: 1, kickout_id }, tree),
    host.post('/account_sys/edit_family_name', { family_id: 1, new_family_name: '我的家' }, tree),
    host.post('/account_sys/kickout_family_member', { family_id: 1, kickout_id }, mum),
  ])
  expect(refused.map(({ code }) => code)).toEqual([403, 403, 400])
  await host.post('/account_sys/edit_nickname_family', { family_id: 1, new_nickname: '阿树' }, tree)
  expect((await members()).map(({ nickname_family }) => nickname_family)).toEqual(['8000（手机尾号）', '阿树'])
})

test('somebody in many families finds each once, the own one first', async () => {
  const me = accountOf(host.db, host.now, phones.mum).id
  for (let number = 0; number < 45; number++) {
    const owner = accountOf(host.db, host.now, String(13600136000 + number)).id
    addMember(host.db, host.now, addFamily(host.db, host.now, owner, `第${number}家`)!, me)
  }
  const token = await live('mum', '自己的家')
  const found: string[] = []
  for (let next_token: number | undefined; next_token !== -1;) {
    const page = await host.post('/account_sys/search_family', { next_token }, token)
    found.push(...page.family_msg_list.map(({ family_name }) => family_name))
    next_token = page.next_token
  }
  expect(found).toEqual(['自己的家', ...Array.from({ length: 45 }, (_, number) => `第${number}家`)])
})
