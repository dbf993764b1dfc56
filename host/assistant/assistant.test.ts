import { createServer, type IncomingMessage } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, expect, test, vi } from 'vitest'
import type { HostOptions } from '../server'
import type { Message } from '../mind/model'
import { speechServer } from '../mind/speech'
import { jpeg, testHost, type TestHost } from '../testing'

let host: TestHost
afterEach(() => host.close())

async function start(options: HostOptions = {}) {
  host = await testHost(options)
  const userid = host.signUp()
  for (const [petname, weight] of [
    ['布丁', '4.3'],
    ['年糕', '3.6'],
  ] as const)
    await host.post('/account_sys/regist_pet', { petname, gender: '女', weight, allergy: ['牛肉'] }, userid)
  return userid
}

async function send(path: string, userid: string, data: object, files: Record<string, Blob> = {}) {
  const form = new FormData()
  form.append('data', JSON.stringify({ userid, ...data }))
  for (const [name, file] of Object.entries(files)) form.append(name, file, 'speech.pcm')
  return fetch(host.url + path, { method: 'POST', headers: { 'x-user-id': userid }, body: form })
}
async function ask(userid: string, content: string, files?: Record<string, Blob>) {
  const question = { timestamp: Math.floor(host.now / 1000), now_message: { role: 'your', content } }
  const lines = await (await send('/voveruzore_cat/doctor_cat_stream_qa', userid, question, files)).text()
  return [...lines.matchAll(/^\[RESP\](.*)$/gm)].map(([, piece]) => piece)
}

test('writes word by word, and knows what was asked before', async () => {
  const userid = await start()
  const answer = await ask(userid, '布丁多重')
  expect(answer.length).toBeGreaterThan(5)
  expect(answer.join('')).toContain('布丁的档案里是4.3kg')
  expect((await ask(userid, '那年糕呢？')).join('')).toContain('年糕的档案里是3.6kg')
  // Of the food before, but not of a cat
  expect((await ask(userid, '布丁能吃蓝莓吗？')).join('')).toContain('一周一两次')
  expect((await ask(userid, '那一周能吃几次？')).join('')).toContain('一周一两次')
  expect((await ask(userid, '那只猫几岁了')).join('')).not.toContain('一周一两次')
})

test('a danger goes on for some hours, and nothing harmless becomes one by what follows', async () => {
  const userid = await start()
  const answer = async (question: string) => (await ask(userid, question)).join('')
  await answer('猫掉毛怎么办')
  expect(await answer('要紧吗')).toMatch(/^春秋换毛/)
  expect(await answer('应该没事吧')).toMatch(/^春秋换毛/)
  // A question stays a question, and is answered for what it asks.
  await answer('猫能吃苹果吗')
  expect(await answer('那葡萄呢')).toMatch(/^\*\*不能给，葡萄/)
  expect(await answer('香蕉呢')).toMatch(/^可以/)
  await answer('布丁吐了一次')
  expect(await answer('还没精神')).toMatch(/^\*\*今天就去医院/)
  await answer('猫吃了巧克力')
  expect(await answer('猫打喷嚏')).not.toContain('巧克力')
  await answer('猫吃了巧克力')
  // Also after midnight.
  host.pass(5 * 60 * 60_000)
  expect(await answer('要紧吗')).toMatch(/^\*\*现在就去医院/)
  host.pass(7 * 60 * 60_000)
  expect(await answer('要紧吗')).not.toContain('医院')
})

test('a model hears of the pets and sees the picture; its words are passed on as they come', async () => {
  let heard: Message[] = []
  const userid = await start({
    async *model(messages) {
      heard = messages
      yield '别给'
      yield '牛肉。'
    },
  })
  const picture = jpeg()
  expect(await ask(userid, '布丁能吃这个吗', { images: picture })).toEqual(['别给', '牛肉。'])
  expect(heard[0]!.content).toContain('布丁：母，4.3kg，对牛肉过敏')
  expect(heard.at(-1)!.content).toEqual([
    { type: 'image_url', image_url: { url: 'data:image/jpeg;base64,/9j/wAAICAABAAE=' } },
    { type: 'text', text: '布丁能吃这个吗' },
  ])
})

test('a model says nothing of what can’t wait or is poison, and the list answers where it fails', async () => {
  let heard = ''
  let bits: string[] = []
  const userid = await start({
    async *model([system]) {
      heard = String(system!.content)
      yield* bits
      if (bits.length < 2) throw new Error('overloaded')
    },
  })
  const answer = async (question: string) => (await ask(userid, question)).join('')
  bits = ['别担心，', '没事的。']
  expect(await answer('布丁一整天没尿了')).toMatch(/^\*\*现在就去医院[^]*别按压肚子/)
  expect(await answer('猫能吃葡萄吗')).toMatch(/^\*\*不能给，葡萄对猫有毒/)
  expect(heard).toBe('')
  expect(await answer('布丁多重')).toBe('别担心，没事的。')
  expect(heard).toContain('布丁的档案里是4.3kg')
  const nonsense = [[], ['好的'], Array<string>(80).fill('lorem '), ['布丁', ...Array<string>(40).fill('很重')]]
  for (bits of nonsense) expect(await answer('布丁多重')).toMatch(/布丁的档案里是4.3kg，最近三个月没有称过。$/)
})

test('in a consultation with a report a model hears of that pet and those days', async () => {
  let heard = ''
  const userid = await start({
    async *model([system]) {
      heard = String(system!.content)
      yield '<think>看看报告</think>还好。'
    },
  })
  const litter = { petid: 2, pupu: '水样腹泻', urinevolume: '正常', notes: '' }
  await host.post('/daily_data/pupuniao_input', { ...litter, record_ts: '1777680000' }, userid)
  const answer = await send('/voveruzore_cat/doctor_cat_consultation', userid, {
    petid: 2,
    now_message: { role: 'user', content: '最近怎么样' },
    hp_start_date: '20260501',
    hp_end_date: '20260510',
  })
  expect(await answer.text()).toMatch(/\[THINK\]看看报告\n[^]*\[RESP\]还好。\n/)
  expect(heard).toMatch(/年糕5月1日到5月10日有这些要留意[^]*水样腹泻/)
  expect(heard).not.toMatch(/布丁|没有记录，/)
})

test('a model reads records as well, and is only believed where they fit', async () => {
  let says = ''
  const userid = await start({
    async *model() {
      yield `好的：${says}`
    },
  })
  const read = async (user_input_text: string) =>
    (await host.post('/voveruzore_cat/parse_text2input', { user_input_text }, userid)).edit_msg_list
  const weighed = { input_type: 'weight', petid: 1, record_ts: 1779242400, weight: 4.3 }
  const ahead = { ...weighed, record_ts: 1879242400 }
  says = JSON.stringify({ records: [weighed, { ...weighed, petid: 9 }, ahead, { ...weighed, weight: 7 }] })
  expect(await read('布丁上秤了，4.3')).toEqual([{ ...weighed, record_ts: '1779242400' }])
  const alarming = { user_input_text: '布丁4.3，喝水都吐，走路晃' }
  expect(await host.post('/voveruzore_cat/parse_text2input', alarming, userid)).toMatchObject({
    edit_msg_list: [{ weight: 4.3 }],
    resp_text: expect.stringMatching(/^现在就去医院/),
  })
  says = JSON.stringify({ records: [{ ...weighed, weight: 'heavy' }] })
  expect(await read('年糕刷牙了')).toMatchObject([{ input_type: 'cleaningcare', petid: 2 }])
})

test('speech goes to whoever can hear, as sound that shows what it is', async () => {
  let userid = await start()
  const recording = new Blob([new Uint8Array(3200)])
  const recognize = async (audio: Blob) => (await send('/asr/recognize', userid, {}, { audio })).json()
  expect(await recognize(recording)).toMatchObject({ status: 'FAILED', msg: '我还听不懂语音，打字告诉我吧' })
  await host.close()

  let sent = ''
  const server = createServer(async (request: IncomingMessage, response) => {
    for await (const piece of request) sent += (piece as Buffer).toString('latin1')
    response.end(JSON.stringify({ text: ' 布丁吃了吗 ' }))
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/v1/audio/transcriptions`
  userid = await start({ speech: speechServer({ url, name: 'small' }) })
  expect(await recognize(recording)).toMatchObject({ status: 'SUCCESS', result: '布丁吃了吗' })
  // One channel of 16 kHz and 16 bits, as long as what came.
  expect(sent).toContain('WAVEfmt \x10\0\0\0\x01\0\x01\0\x80>\0\0\0}\0\0\x02\0\x10\0data\x80\x0c\0\0')
  expect(await recognize(new Blob([]))).toMatchObject({ msg: '没有录到声音，请再说一次' })
  server.close()
})

test('a question that is sent again, because its answer got lost, is asked and counted once', async () => {
  const userid = await start()
  const { petid_msg } = await host.post('/account_sys/get_all_regist_pet', {}, userid)
  const petid = Number(Object.keys(petid_msg)[0])
  const about = { entry_id: 'q1', timestamp: Math.floor(host.now / 1000) }
  const chat = { ...about, now_message: { role: 'your', content: '布丁多重' } }
  const consultation = { ...about, petid, now_message: { role: 'user', content: '布丁不吃饭' } }
  let last = ''
  for (const [path, question] of [
    ['/voveruzore_cat/doctor_cat_stream_qa', chat],
    ['/voveruzore_cat/doctor_cat_consultation', consultation],
  ] as const)
    for (let time = 0; time < 2; time++) last = await (await send(path, userid, question)).text()
  expect(last).toContain('[COMPLETE]{"askcount":2}')

  const day = { lastestdate: '20260520' }
  const said = await host.post('/voveruzore_cat/get_history_conversation_of_voveruzore_cat', day, userid)
  expect(said.before_contents).toHaveLength(2)
  const { conv_list } = await host.post('/voveruzore_cat/get_consultations', {}, userid)
  expect(conv_list).toHaveLength(1)
  const { conv_id } = conv_list[0]!
  expect(
    (await host.post('/voveruzore_cat/get_consultation_history', { conv_id }, userid)).before_contents,
  ).toHaveLength(2)
})

test('on a full disk everybody goes on reading, and hears what can’t wait', async () => {
  const userid = await start()
  host.pass(2 * 24 * 60 * 60_000)
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(host.db, 'run').mockImplementation(() => {
    throw Object.assign(new Error(), { code: 'ENOSPC' })
  })
  expect(await host.post('/account_sys/get_all_regist_pet', {}, userid)).toMatchObject({ code: 200 })
  expect((await ask(userid, '猫吃了百合怎么办')).join('')).toContain('现在就去医院')
  const pet = { petname: '年糕', gender: '女' } as const
  expect((await host.post('/account_sys/regist_pet', pet, userid)).msg).toContain('磁盘已满')
})
