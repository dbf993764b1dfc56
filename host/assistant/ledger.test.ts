import { afterAll, beforeAll, expect, test } from 'vitest'
import { testHousehold, type TestHost } from '../testing'

let host: TestHost
let userid: string
let thought = ''
beforeAll(async () => {
  host = await testHousehold({
    async *model() {
      yield thought
    },
  })
  userid = host.signUp()
})
afterAll(() => host.close())

const tell = async (user_input_text: string) => {
  const { process_result, resp_text } = await host.post(
    '/voveruzore_cat/parse_text2ledger',
    { user_input_text },
    userid,
  )
  const list = process_result?.insert_new_record?.insert_record_list ?? []
  return [...list.map(({ type, remark, amount }) => `${type === 1 ? '+' : '-'}${amount / 100} ${remark}`), resp_text]
}

test('what only a model understands is written down as it lists it', async () => {
  thought = '好的：\n- 猫粮2袋 199.5元\n收入猫包 80'
  expect(await tell('嗯，就那样呗')).toEqual(['-199.5 猫粮2袋', '+80 猫包', '记好啦，一共花了199.5元'])
  thought = '无'
  expect(await tell('嗯，就那样呗')).toEqual([undefined])
})

test('what is read here needs no model, and what was told roughly is to be looked over', async () => {
  thought = '猫粮 1'
  expect(await tell('布丁看病花了一千多')).toEqual([
    '-1000 布丁看病',
    '记好啦，一共花了1000元。这里我拿不准，看看对不对：“布丁看病花了一千多”。',
  ])
})
