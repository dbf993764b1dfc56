import { connect } from 'node:net'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { testHost, type TestHost } from './testing'

let host: TestHost
beforeEach(async () => void (host = await testHost()))
afterEach(() => host.close())

/** Sends bytes as they stand and answers all that comes back. */
const raw = (bytes: string) =>
  new Promise<string>((resolve, reject) => {
    let answer = ''
    const socket = connect(Number(new URL(host.url).port), '127.0.0.1', () => socket.write(bytes))
    socket.on('data', data => (answer += data))
    socket.on('close', () => resolve(answer))
    socket.on('error', reject)
    socket.setTimeout(500, () => socket.destroy())
  })

test('says what was wrong with input that does not fit, and goes on', async () => {
  const token = host.signUp()
  const url = `${host.url}/account_sys/get_pet_basic_msg`
  const send = async (body: BodyInit, type = 'application/json') => {
    const response = await fetch(url, { method: 'POST', headers: { 'content-type': type, 'x-user-id': token }, body })
    return (await response.json()).error_msg as string
  }
  expect(await send('{"petid":')).toBe('请求内容不是有效的 JSON')
  expect(await send('')).toBe('请求内容为空')
  expect(await send('a=b', 'text/plain')).toBe('请求内容应为 JSON 或表单')
  expect(await send(JSON.stringify({ petid: 1, more: 'x'.repeat(2_000_000) }))).toBe('请求内容太大')
  expect(await send('{"__proto__":{"petid":1}}')).toBe('宠物编号不正确')
  expect(await send('[]')).toBe('内容不完整或有误，请检查后重试')
  expect(await send('null')).toBe('宠物编号不正确')
  for (const petid of ["1' OR '1'='1", -1, 1.5, 1e300, {}, [1], true, null])
    expect(await send(JSON.stringify({ petid })), String(petid)).toBe('宠物编号不正确')
  expect(await send(JSON.stringify({ petid: 1 }))).toBe('宠物不存在或已被删除')

  const broken = [
    'nonsense\r\n\r\n',
    'GET /%E0%A4%A HTTP/1.1\r\nHost: a\r\n\r\n',
    'GET /cdn/../tabiro.db HTTP/1.1\r\nHost: a\r\n\r\n',
    'GET /cdn/..%2f..%2fetc/passwd HTTP/1.1\r\nHost: a\r\n\r\n',
    'GET /cdn/a%00b HTTP/1.1\r\nHost: a\r\n\r\n',
    'POST /daily_data/upload_file HTTP/1.1\r\nHost: a\r\nContent-Type: multipart/form-data\r\nContent-Length: 3\r\n\r\nabc',
    `POST /daily_data/upload_file HTTP/1.1\r\nHost: a\r\nx-user-id: ${token}\r\nContent-Type: multipart/form-data; boundary=x\r\nContent-Length: 900\r\n\r\n--x\r\nContent-Disposition: form-data; name="images"; filename="a.png"\r\n\r\nbroken off`,
  ]
  for (const answer of await Promise.all(broken.map(raw))) expect(answer).not.toMatch(/"SUCCESS"|"code":500/)
  // Before the file itself has come.
  expect(await raw(broken.at(-1)!.replace(token, 'nobody'))).toContain('"code":600')
  expect(await host.post('/account_sys/get_all_regist_pet', {}, token)).toMatchObject({ code: 200, petid_msg: {} })
})

test('what is refused before it has all come leaves the connection to the next', async () => {
  const { upload_presign_result: places } = await host.post(
    '/upload/upload_pic',
    { files: { 'a.png': 9 }, ppj: 'pet' },
    host.signUp(),
  )
  const rest = 'x'.repeat(900_000)
  const form = `--x\r\nContent-Disposition: form-data; name="images"; filename="a.png"\r\n\r\n${rest}`
  const uploads = [
    `POST /daily_data/upload_file HTTP/1.1\r\nHost: a\r\nContent-Type: multipart/form-data; boundary=x\r\nContent-Length: ${form.length}\r\n\r\n${form}`,
    `PUT ${places['a.png']!.presign_url} HTTP/1.1\r\nHost: a\r\nContent-Length: ${rest.length}\r\n\r\n${rest}`,
  ]
  const next = 'GET /basic_main/app/version HTTP/1.1\r\nHost: a\r\n\r\n'
  for (const upload of uploads) expect(await raw(upload + next)).toMatch(/("code":600|文件比说好的大)[^]*"app_version"/)
})

test('of bodies that never end, only the last few from one address are waited for', async () => {
  const half =
    'POST /daily_data/upload_file HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nContent-Length: 9\r\n\r\n{'
  const sockets = Array.from({ length: 60 }, () => connect(Number(new URL(host.url).port), '127.0.0.1'))
  for (const socket of sockets)
    socket
      .on('error', () => {})
      .resume()
      .write(half)
  await expect.poll(() => sockets.filter(({ closed }) => closed).length).toBe(10)
  expect(await host.post('/account_sys/get_all_regist_pet', {}, host.signUp())).toMatchObject({ code: 200 })
  for (const socket of sockets) socket.destroy()
})

test('a name that every object knows is a name like any other', async () => {
  const token = host.signUp()
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '__proto__', gender: '女' }, token)
  const care = { petid, dateymd: '20260520', cleaning_care_type_list: { constructor: '无' }, key_pic_url_list: {} }
  expect(await host.post('/daily_data/cleaning_care_input', care, token)).toMatchObject({ code: 200 })
})

test('only whoever signed in is answered, and only in their own name', async () => {
  const token = host.signUp()
  const other = host.signUp('13900139000')
  const path = '/account_sys/get_basic_msg_of_user'
  expect(await host.post(path, {})).toMatchObject({ code: 600, error_code: 600, status: 'FAILED' })
  expect(await host.post(path, {}, 'invented')).toMatchObject({ code: 600 })
  expect(await host.post(path, { userid: other } as object, token)).toMatchObject({ code: 403 })
  const answer = await host.post(path, {}, token)
  expect(answer).toMatchObject({ code: 200, status: 'SUCCESS', phonenumber: '13800138000' })
  expect(answer).not.toHaveProperty('error_code')
  host.expire(token)
  expect(await host.post(path, {}, token)).toMatchObject({ code: 600 })
})

test('the app may come from another address', async () => {
  const response = await fetch(`${host.url}/account_sys/get_all_regist_pet`, {
    method: 'OPTIONS',
    headers: { 'access-control-request-method': 'POST', 'access-control-request-headers': 'x-user-id,content-type' },
  })
  expect(response.status).toBe(204)
  expect(response.headers.get('access-control-allow-origin')).toBe('*')
  expect(response.headers.get('access-control-allow-headers')).toContain('x-user-id')
})

test('faults hit the call that a test names', async () => {
  const path = '/basic_main/app/version'
  const ask = () =>
    fetch(host.url + path).then(
      response => response.status,
      () => 'lost',
    )
  host.faults.add({ path, skip: 1, times: 1, answer: { status: 502, body: '<h1>Bad Gateway</h1>' } })
  host.faults.add({ path, skip: 2, times: 1, loseAnswer: true })
  expect([await ask(), await ask(), await ask(), await ask()]).toEqual([200, 502, 'lost', 200])
})
