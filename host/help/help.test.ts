import { afterEach, beforeEach, expect, test } from 'vitest'
import { jpeg, testHost, type TestHost } from '../testing'

let host: TestHost
let userid: string
beforeEach(async () => {
  host = await testHost()
  userid = host.signUp()
})
afterEach(() => host.close())

const tickets = async (token = userid, last_token = '') =>
  host.post('/voveruzore_cat/assistant/get_u_advice', { last_token }, token)

test('a ticket sent twice stands once, is read page by page and taken back by its owner alone', async () => {
  const send = (advice_text: string, entry_id?: string, pic_url_list: string[] = []) =>
    host.post('/voveruzore_cat/assistant/feedback', { advice_text, entry_id, pic_url_list }, userid)
  await send(' 想要深色模式 ', 'a')
  await send(' 想要深色模式 ', 'a')
  expect((await tickets()).datas).toMatchObject([{ advice_text: '想要深色模式', adv_tag: '', pic_url_list: [] }])
  expect(await send('看图', 'b', ['https://elsewhere.example/a.png'])).toMatchObject({ status: 'FAILED' })

  for (let each = 0; each < 20; each++) await send(`第${each}条`)
  const first = await tickets()
  expect([first.datas.length, first.has_next]).toEqual([20, 1])
  const { datas, has_next } = await tickets(userid, first.last_token)
  expect([datas.length, has_next]).toEqual([1, 0])

  const { adv_id } = datas[0]!
  await host.post('/voveruzore_cat/assistant/delete_adv', { adv_id }, host.signUp('13700137000'))
  expect((await tickets(userid, first.last_token)).datas).toHaveLength(1)
  await host.post('/voveruzore_cat/assistant/delete_adv', { adv_id }, userid)
  expect((await tickets(userid, first.last_token)).datas).toEqual([])
})

test('feedback comes with its pictures and goes on after the last one read', async () => {
  const form = new FormData()
  form.append('data', JSON.stringify({ userid, fb_content: '看不清' }))
  for (const mark of [0, 1]) form.append(`images[${mark}]`, jpeg(String(mark)), 'a.jpg')
  const path = '/voveruzore_cat/assistant_cat_feedback_collect'
  await fetch(host.url + path, { method: 'POST', headers: { 'x-user-id': userid }, body: form })
  await host.post(path, { fb_content: '很好用' }, userid)
  const read = (last_record_id: number) =>
    host.post('/voveruzore_cat/get_feedback_record', { last_record_id }, userid).then(answer => answer.recordlist)
  const [newer, older] = await read(-1)
  expect([newer!.fb_content, older!.fb_content, older!.pic_url_list.length]).toEqual(['很好用', '看不清', 2])
  expect(await read(newer!.record_id)).toEqual([older])
  expect((await fetch(older!.pic_url_list[1]!)).status).toBe(200)
})
