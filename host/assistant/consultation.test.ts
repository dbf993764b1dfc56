import { afterAll, beforeAll, expect, test } from 'vitest'
import { testHousehold, type TestHost } from '../testing'

let host: TestHost
let userid: string
/** 布丁 and 年糕, who had diarrhoea from 21 to 23 November. */
let petids: number[]
beforeAll(async () => {
  host = await testHousehold()
  userid = host.signUp()
  const { petid_msg } = await host.post('/account_sys/get_all_regist_pet', {}, userid)
  petids = Object.keys(petid_msg).map(Number)
})
afterAll(() => host.close())

async function consult(content: string, more: object = {}) {
  const response = await fetch(`${host.url}/voveruzore_cat/doctor_cat_consultation`, {
    method: 'POST',
    headers: { 'x-user-id': userid, 'content-type': 'application/json' },
    body: JSON.stringify({ userid, petid: petids[1], now_message: { role: 'user', content }, ...more }),
  })
  const lines = await response.text()
  return {
    said: [...lines.matchAll(/^\[RESP\](.*)$/gm)].map(([, piece]) => piece).join(''),
    convId: /"conv_id":"(\d+)"/.exec(lines)![1]!,
  }
}

const report = { hp_start_date: '20261115', hp_end_date: '20261130' }
const itsDays = /11月15日到11月30日/

test.each([
  ['帮我分析一下这份健康报告', itsDays, /水样腹泻/],
  ['帮我看看报告', itsDays, /水样腹泻/],
  ['这次报告里有什么要注意的', itsDays, /水样腹泻/],
  ['看了报告，它要不要去医院', itsDays, /水样腹泻/],
  ['有没有异常', itsDays, /水样腹泻/],
  ['最近怎么样', itsDays, /水样腹泻/],
  ['最近吃得怎么样', itsDays, /平均每天\d+g/],
  // Somebody who names other days means those.
  ['今天怎么样', /今天/, /^(?![^]*腹泻)/],
  // The report is about 年糕 alone.
  ['布丁最近怎么样', /布丁/, /^(?![^]*11月15日)/],
])('with a report at hand: %s', async (question, days, found) => {
  const { said } = await consult(question, report)
  expect(said).toMatch(days)
  expect(said).toMatch(found)
})

test('a consultation is about its pet, unless another is named', async () => {
  expect((await consult('对什么过敏')).said).toContain('年糕')
  expect((await consult('布丁对什么过敏')).said).toMatch(/布丁对牛肉过敏/)
  expect((await consult('布丁多重')).said).toMatch(/布丁.*4\.3kg/)
})

test('the consultation last spoken in comes first', async () => {
  const older = await consult('不爱喝水')
  const newer = await consult('掉毛')
  const firstTwo = async () =>
    (await host.post('/voveruzore_cat/get_consultations', {}, userid)).conv_list.slice(0, 2).map(conv => conv.conv_id)
  expect(await firstTwo()).toEqual([newer.convId, older.convId])
  await consult('还是没好', { conv_id: older.convId })
  expect(await firstTwo()).toEqual([older.convId, newer.convId])
})
