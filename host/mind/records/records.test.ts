import { afterAll, beforeAll, expect, test } from 'vitest'
import type { Path } from '../../../api'
import { testHousehold, type TestHost } from '../../testing'

let host: TestHost
let userid: string
beforeAll(async () => {
  host = await testHousehold()
  userid = host.signUp()
})
afterAll(() => host.close())

test('a pet may be called whatever its owner likes', async () => {
  const owner = host.signUp('13700137001')
  await host.post('/account_sys/regist_pet', { petname: '球球(大*', gender: '男' }, owner)
  const ask = async (path: Path, user_input_text: string) =>
    host.post(path, { user_input_text, class_tags: {} } as never, owner)
  expect(await ask('/voveruzore_cat/parse_text2input', '球球(大*吃了40克猫粮')).toMatchObject({
    edit_msg_list: [{ input_type: 'eat' }],
  })
  expect(await ask('/voveruzore_cat/parse_text2ledger', '球球(大*洗澡120')).toMatchObject({
    process_result: { insert_new_record: { insert_record_list: [{ amount: 12000, remark: '球球(大*洗澡' }] } },
  })
  expect(await ask('/voveruzore_cat/parse_text2storagema', '给球球(大*买了两袋猫粮')).toMatchObject({
    process_result: { insert: [{ itemname: '猫粮', stock_amount: 2 }] },
  })
})

test.each([
  [
    '布丁是一只布偶猫弟弟，已绝育，生日是6月1日，体重6.3kg，对牛肉过敏，喜欢鸡肉。',
    {
      petname: '布丁',
      breed: '布偶猫',
      gender: '男',
      canlay: 1,
      birthday: '20260601',
      weight: 6.3,
      allergy: ['牛肉'],
      mainfoodpreferences: ['鸡肉'],
    },
  ],
  [
    '我家新来了一只英短，叫奶茶，三个月大，女孩，没绝育',
    { petname: '奶茶', breed: '英国短毛猫', gender: '女', canlay: 2, birthday: '20260930', weight: 0 },
  ],
  [
    '汤圆，2024年5月3日出生，公猫，去年8月绝育的，得过猫鼻支，对鸡蛋和虾过敏',
    { petname: '汤圆', sterildate: '20250801', medicalhistory: ['猫鼻支'], allergy: ['鸡蛋', '虾'] },
  ],
  ['新增雪球 垂耳兔 女孩', { petname: '雪球' }],
  ['把她的咪咪给我养了，十二岁的母猫，肾不好', { petname: '咪咪', medicalhistory: ['肾不好'] }],
  ['今天天气真好', undefined],
])('%s', async (user_input_text, expected) => {
  const { regist_msg } = await host.post('/voveruzore_cat/parse_text2regist', { user_input_text }, userid)
  if (expected) expect(regist_msg).toMatchObject(expected)
  else expect(regist_msg).toBeUndefined()
})

test.each([
  ['/voveruzore_cat/parse_text2ledger', '猫砂35，昨天洗澡80，布丁体检260，'],
  ['/voveruzore_cat/parse_text2storagema', '猫粮两袋，罐头12罐一箱98，猫砂4包，'],
  ['/voveruzore_cat/parse_text2regist', '叫团子，英短，公的，三岁，爱吃鸡肉，'],
] as const)('%s: a long list takes no minutes', async (path, piece) => {
  // The processor's time: others may be busy on the same machine.
  const begun = process.cpuUsage()
  await host.post(path, { user_input_text: piece.repeat(100).slice(0, 2000), class_tags: {} } as never, userid)
  expect(process.cpuUsage(begun).user / 1000).toBeLessThan(4000)
})
