import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Refreshed } from '../../api/account'
import { jpeg, testHost, type TestHost } from '../testing'
import { deleteDueAccounts } from './accounts'
import { roomFor } from './line'

const phonenumber = '13800138000'
const MINUTE = 60_000

let host: TestHost
beforeEach(async () => void (host = await testHost()))
afterEach(() => host.close())

const send = () => host.post('/account_sys/phonenumber_sendcode', { using_type: 10, phonenumber })
const check = (ver_code: string) => host.post('/account_sys/verify_phonenumber_vercode', { phonenumber, ver_code })
const wrong = () => (host.codes.latest(phonenumber) === '000000' ? '000001' : '000000')
const knows = async (token: string) => (await host.post('/account_sys/get_basic_msg_of_user', {}, token)).code === 200

/** Shows that the number is theirs; answers the proof. */
async function prove() {
  host.pass(MINUTE)
  await send()
  return (await check(host.codes.latest(phonenumber)!)).verify_success_token
}
const signUp = async () =>
  host.post('/account_sys/regist_login_account', { phonenumber, verify_success_token: await prove() })
const signIn = (password: string) => host.post('/account_sys/app/get_token', { phonenumber, password })

test('a number signs up with the code from the terminal, and later finds the same account', async () => {
  expect(await send()).toMatchObject({ code: 200, status: 'SUCCESS' })
  const code = /^13800138000 .*(\d{6})$/.exec(host.said[0]!)![1]!
  const { verify_success_token } = await check(code)
  const reply = await host.post('/account_sys/regist_login_account', { phonenumber, verify_success_token })
  expect(reply).toMatchObject({ code: 200, has_pwd: 0 })

  const again = await signUp()
  expect(again.token).not.toBe(reply.token)
  const ids = [reply, again].map(
    async ({ token }) => (await host.post('/account_sys/get_basic_msg_of_user', {}, token)).unique_random_id,
  )
  expect(await ids[0]).toBe(await ids[1])
})

test('a code works for five minutes and five tries, for its own number, and again if the answer got lost', async () => {
  expect((await check('123456')).msg).toBe('请先获取验证码')
  await send()
  expect((await send()).msg).toBe('验证码已发送，请60秒后再试')
  const code = host.codes.latest(phonenumber)!
  for (let i = 0; i < 5; i++) expect((await check(wrong())).msg).toBe('验证码错误')
  expect((await check(code)).msg).toBe('验证码错误次数过多，请重新获取')

  host.pass(MINUTE)
  await send()
  host.pass(5 * MINUTE)
  expect((await check(host.codes.latest(phonenumber)!)).msg).toBe('验证码已过期，请重新获取')

  await send()
  const used = host.codes.latest(phonenumber)!
  await check(used)
  const { verify_success_token } = await check(used)
  const register = () => host.post('/account_sys/regist_login_account', { phonenumber, verify_success_token })
  expect([(await register()).code, (await register()).code]).toEqual([200, 200])
  host.pass(3 * MINUTE)
  expect([(await check(used)).code, (await register()).code]).toEqual([400, 400])
  const foreign = { phonenumber: '13900139000', verify_success_token }
  expect((await host.post('/account_sys/regist_login_account', foreign)).msg).toBe('验证已过期，请重新获取验证码')

  const late = await prove()
  host.pass(11 * MINUTE)
  expect((await host.post('/account_sys/regist_login_account', { phonenumber, verify_success_token: late })).code).toBe(
    400,
  )
})

test('a new password ends the old sessions', async () => {
  const { token } = await signUp()
  const post = <Body extends object>(path: '/account_sys/set_pwd' | '/account_sys/edit_pwd', body: Body, as?: string) =>
    host.post(path, body as never, as)
  expect((await post('/account_sys/set_pwd', { password: 'only letters' }, token)).msg).toBe(
    '密码必须包含字母和数字，长度8-30位',
  )
  await post('/account_sys/set_pwd', { password: 'first1234' }, token)
  expect((await post('/account_sys/set_pwd', { password: 'other1234' }, token)).code).toBe(400)
  const second = await signIn('first1234')
  expect(second).toMatchObject({ code: 200, has_pwd: 1 })

  const change = { password: 'first1234', new_password: 'second1234' }
  expect((await post('/account_sys/edit_pwd', { ...change, password: 'nonsense1' }, token)).msg).toBe('旧密码错误')
  expect(await post('/account_sys/edit_pwd', change, token)).toMatchObject({ code: 200 })
  expect(await knows(second.token)).toBe(false)
  // The one that asked may finish what it is doing.
  expect(await knows(token)).toBe(true)
  host.pass(6 * MINUTE)
  expect(await knows(token)).toBe(false)
  expect((await signIn('first1234')).msg).toBe('账号或密码错误')

  const third = await signIn('second1234')
  const verify_success_token = await prove()
  const reset = { phonenumber, verify_success_token, new_password: 'third1234' }
  expect(await host.post('/account_sys/findback_pwd', reset)).toMatchObject({ code: 200 })
  expect(await knows(third.token)).toBe(false)
  expect(await signIn('third1234')).toMatchObject({ code: 200 })
})

test('passwords are not to be guessed, not even all at once', async () => {
  const { token } = await signUp()
  await host.post('/account_sys/set_pwd', { password: 'right1234' }, token)
  const guesses = await Promise.all(Array.from({ length: 8 }, (_, i) => signIn(`guess${i}234`)))
  expect(guesses.filter(({ msg }) => msg === '账号或密码错误').length).toBeLessThanOrEqual(5)
  for (let i = 0; i < 5; i++) await signIn('wrong1234')
  expect((await signIn('right1234')).code).toBe(429)
  const byName = { account: '', phonenumber, password: 'right1234', new_password: 'other1234' }
  expect((await host.post('/account_sys/edit_pwd', byName)).code).toBe(429)
  host.pass(16 * MINUTE)
  expect((await signIn('right1234')).code).toBe(200)

  // Whoever can't remember it gets a new one, and in with it at once.
  for (let i = 0; i < 5; i++) await signIn('wrong1234')
  const reset = { phonenumber, verify_success_token: await prove(), new_password: 'third1234' }
  await host.post('/account_sys/findback_pwd', reset)
  expect((await signIn('third1234')).code).toBe(200)
})

test('whoever knows a number keeps nobody out, and gets nowhere from many addresses', async () => {
  const { token } = await signUp()
  await host.post('/account_sys/set_pwd', { password: 'right1234' }, token)
  host.pass(MINUTE)
  await send()
  const ask = async (from: string, path: string, body: object) => {
    const headers = { 'content-type': 'application/json', 'x-forwarded-for': from }
    const response = await fetch(host.url + path, { method: 'POST', headers, body: JSON.stringify(body) })
    return (await response.json()).code as number
  }
  const tries = async (from: string, password: string, ver_code: string) => [
    await ask(from, '/account_sys/app/get_token', { phonenumber, password }),
    await ask(from, '/account_sys/verify_phonenumber_vercode', { phonenumber, ver_code }),
  ]
  const code = host.codes.latest(phonenumber)!
  await ask('203.0.113.3', '/account_sys/phonenumber_sendcode', { phonenumber })
  for (let i = 0; i < 20; i++) await tries('203.0.113.1', 'wrong1234', wrong())
  expect(await tries('203.0.113.2', 'right1234', code)).toEqual([200, 200])
  for (let i = 0; i < 50; i++) await tries(`203.0.113.${i}`, 'wrong1234', wrong())
  expect(await tries('203.0.113.99', 'right1234', host.codes.latest(phonenumber)!)).toEqual([429, 429])

  const codes = Array.from({ length: 60 }, (_, i) =>
    ask('203.0.113.1', '/account_sys/phonenumber_sendcode', { phonenumber: `139001390${10 + i}` }),
  )
  expect((await Promise.all(codes)).filter(code => code === 200)).toHaveLength(50)
})

test('whoever floods the line for passwords waits behind the others', async () => {
  const inTurn = roomFor(1, 5)
  const done: string[] = []
  const ask = (who: string) =>
    inTurn(who, async () => {
      await new Promise(setImmediate)
      done.push(who)
    }).catch(({ code }) => code)
  const answers = await Promise.all([...Array.from({ length: 9 }, () => ask('flood')), ask('mum'), ask('dad')])
  expect(done).toEqual(['flood', 'mum', 'dad', 'flood', 'flood', 'flood'])
  expect(answers.filter(code => code === 429).length).toBe(5)
})

test('no page from elsewhere has passwords checked', async () => {
  const from = async (origin: string) => {
    const response = await fetch(`${host.url}/account_sys/app/get_token`, {
      method: 'POST',
      headers: { 'content-type': 'application/json', origin },
      body: JSON.stringify({ phonenumber, password: 'guess1234' }),
    })
    return (await response.json()).code
  }
  const origins = ['https://example.com', 'null', host.url, 'capacitor://localhost']
  expect(await Promise.all(origins.map(from))).toEqual([403, 403, 400, 400])
})

test('a credential that is replaced works until a while after the new one has arrived', async () => {
  const token = host.signUp()
  const refresh = (old: string) => host.post('/account_sys/update_token_of_qy_pet', { token: old }, old)
  expect((await refresh(token)).token).toBe(token)
  host.settings.rotateCredential = true
  const next = (await refresh(token)).token
  expect(next).not.toBe(token)
  host.pass(11 * MINUTE)
  expect([await knows(token), await knows(next), await knows(token)]).toEqual([true, true, true])
  host.pass(11 * MINUTE)
  expect([await knows(token), await knows(next)]).toEqual([false, true])
})

test('a credential ends when nobody has used it for half a year', async () => {
  const [used, unused] = [host.signUp(), host.signUp()]
  for (let month = 0; month < 7; month++) {
    host.pass(30 * 24 * 60 * MINUTE)
    expect(await knows(used)).toBe(true)
  }
  expect(await knows(unused)).toBe(false)
})

test('an invitation binds once, and never to oneself', async () => {
  const [me, friend] = [host.signUp(phonenumber), host.signUp('13900139000')]
  const { invite_code } = await host.post('/account_sys/get_invitation_msg', {}, friend)
  const sign = async (code: string, as = me) =>
    (await host.post('/account_sys/sign_invite_code', { invite_code: code }, as)).msg
  expect(await sign('tabiro666')).toBe('邀请码不存在')
  expect(await sign(invite_code, friend)).toBe('不能填写自己的邀请码')
  expect(await sign(` ${invite_code.toLowerCase()} `)).toBeUndefined()
  expect(await sign(invite_code)).toBe('您已经填写过邀请码')
  expect(await host.post('/account_sys/get_invitation_msg', {}, friend)).toMatchObject({ used_count: 1 })
  expect(await host.post('/account_sys/get_invitation_msg', {}, me)).toMatchObject({ used_invite_code: invite_code })
})

test('outside services sign in only where they are set up, and lead to one account', async () => {
  const apple = { identity_token: 'from Apple' }
  expect((await host.post('/account_sys/regist_login_account_ios', apple)).msg).toBe(
    '暂未开通 Apple 登录，请使用验证码登录',
  )
  await host.close()
  host = await testHost({
    witnesses: { apple: async token => (token === 'from Apple' ? 'apple user' : undefined) },
  })
  const { tmp_apple_token } = (await host.post('/account_sys/regist_login_account_ios', apple)) as {
    tmp_apple_token: string
  }
  const body = { phonenumber, verify_success_token: await prove(), tmp_apple_token }
  expect(await host.post('/account_sys/regist_login_account', body)).toMatchObject({ code: 200 })
  const { token } = (await host.post('/account_sys/regist_login_account_ios', apple)) as Refreshed
  expect(await host.post('/account_sys/get_basic_msg_of_user', {}, token)).toMatchObject({ phonenumber })
  expect(await host.post('/account_sys/regist_login_account_ios', { identity_token: 'forged' })).toMatchObject({
    code: 400,
  })
})

test('a nickname changes four times in thirty days; the same one again isn’t a change', async () => {
  const { token } = await signUp()
  const rename = async (nickname: string) =>
    (await host.post('/account_sys/reg_basic_msg_of_user', { nickname, gender: 1 }, token)).msg
  for (const name of ['布丁妈', '布丁妈', '布丁爸', '布丁姐', '布丁哥']) expect(await rename(name)).toBeUndefined()
  expect(await rename('布丁姨')).toBe('30天内只能修改4次昵称，请过几天再试')
  expect(await rename('布丁哥')).toBeUndefined()
  expect(await host.post('/account_sys/get_user_msg_update_edit', {}, token)).toMatchObject({
    nickname_edit: 0,
    userpic_msg: '近7天还可以修改3次',
  })
  host.pass(30 * 24 * 60 * MINUTE)
  expect(await rename('布丁姨')).toBeUndefined()
})

test('an account goes a week after its owner asked for that, unless they come back', async () => {
  const { token } = await signUp()
  const ask = (password: string, as = token) => host.post('/account_sys/del_account_record', { password }, as)
  expect((await ask('')).msg).toBe('请先设置密码，再注销账号')
  await host.post('/account_sys/set_pwd', { password: 'geheim123' }, token)
  expect((await ask('falsch123')).msg).toBe('密码错误')
  expect((await ask('geheim123')).msg).toContain('5月27日')

  const { clear_del_acc_record, token: back } = await signIn('geheim123')
  expect(clear_del_acc_record).toBe(1)
  await ask('geheim123', back)
  const friend = host.signUp('13900139000')
  const upload = async (as: string, picture: string) => {
    const body = new FormData()
    body.append('images', jpeg(picture))
    const headers = { 'x-user-id': as }
    return (await (await fetch(`${host.url}/daily_data/upload_file`, { method: 'POST', headers, body })).json())
      .cdn_url_list[0] as string
  }
  const [mine, both] = [await upload(back, 'mine'), await upload(back, 'both')]
  expect(await upload(friend, 'both')).toBe(both)
  await host.post('/account_sys/create_family', { family_name: '阿树的家' }, friend)
  await host.post('/account_sys/invite_family', { invite_user_phone: phonenumber }, friend)

  const gone: string[] = []
  const tidy = (after: number) => deleteDueAccounts(host.db, host.now + after, files => gone.push(...files))
  tidy(7 * 24 * 60 * MINUTE - 1)
  expect(host.db.get('SELECT 1 FROM account WHERE phonenumber = ?', phonenumber)).toBeTruthy()
  tidy(7 * 24 * 60 * MINUTE)
  expect(host.db.get('SELECT 1 FROM account WHERE phonenumber = ?', phonenumber)).toBeUndefined()
  expect(gone).toEqual([mine.split('/cdn/')[1]])
  // Whoever gets that number next.
  expect(await host.post('/account_sys/get_family_msgs', {}, host.signUp(phonenumber))).toMatchObject({ msg_list: [] })
})

test('everybody is welcomed by a letter; whoever enters a friend’s code finds another, and the friend one for the first', async () => {
  const [me, friend, other] = ['13800138000', '13900139000', '13700137000'].map(number => host.signUp(number))
  const { invite_code } = await host.post('/account_sys/get_invitation_msg', {}, friend)
  const enter = async (as?: string) => (await host.post('/account_sys/sign_invite_code', { invite_code }, as)).code
  expect([await enter(me), await enter(me), await enter(friend), await enter(other)]).toEqual([200, 400, 400, 200])
  const coins = async (as?: string) =>
    (await host.post('/account_sys/get_user_mails', { last_mail_id: '-1' }, as)).mails.map(
      mail => mail.attachment?.coins,
    )
  expect([await coins(me), await coins(friend), await coins(other)]).toEqual([1, 2, 3].map(() => [300, 50]))
  expect((await host.post('/account_sys/get_invitation_msg', {}, friend)).used_count).toBe(2)
})
