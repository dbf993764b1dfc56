import { afterAll, beforeAll, expect, test } from 'vitest'
import { testHousehold, type TestHost } from '../../testing'

let host: TestHost
let userid: string
beforeAll(async () => {
  host = await testHousehold()
  userid = host.signUp()
  const entries = [
    ['20260105', '食品', '猫粮', 100],
    ['20260209', '食品', '猫粮', 80],
    ['20260210', '食品', '罐头', 30],
    ['20260211', '用品', '猫砂', 50],
    ['20260212', '医疗', '布丁看牙', 300],
    ['20260213', '医疗', '年糕疫苗', 90],
  ] as const
  for (const [day, category, remark, yuan] of entries) {
    const record_ts = Date.parse(`${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}T12:00+08:00`) / 1000
    const entry = { record_ts, type: 2, category, remark, amount: yuan * 100 } as const
    await host.post('/ledger_sys/insert_new_record', { insert_record_list: [entry] }, userid)
  }
})
afterAll(() => host.close())

test.each([
  ['今年二月猫粮花了多少', /“猫粮”算，2月一共80元；下面是整个食品/],
  ['今年一月和二月比哪个月猫粮花得多', /一共180元：.*一月100元，二月80元/],
  ['今年二月猫粮花得多还是猫砂花得多', /猫粮80元，猫砂50元/],
  ['今年二月看病花了多少，疫苗不算', /不算“疫苗”，.*一共300元；下面是整个医疗/],
  ['今年二月看病花了多少，布丁和年糕分开算', /布丁300元，年糕90元/],
  ['上次洗牙多少钱来着', /没有找到/],
  ['上次看病花了多少', /昨天：布丁体检，260.00元/],
  ['布丁上次看牙是哪天', /2月12日：布丁看牙，300.00元/],
  ['今年二月最贵的一笔是什么', /2月12日的布丁看牙，300.00元/],
  ['今年一月和二月哪个月花得多', /^2月花得多，多450元：1月100元，2月550元/],
  ['今年二月买了几次猫粮，花了多少', /2月记了1笔，一共80元/],
  ['今年平均每个月花多少', /记了账的5个月平均每个月1070.38元/],
  ['今年二月小黑看病花了多少', undefined],
  ['布丁养了这么久到现在看病花了多少', /到现在一共/],
  ['今年二月看病和猫粮各花了多少', /医疗390元，猫粮80元/],
  ['今年二月医疗占多少', /花了390元，占全部550元的71%/],
  ['今年二月除了看病还花了多少', /不算“看病”，2月一共160元/],
  ['今年打疫苗花了多少', /“疫苗”算，/],
  ['2月12号之后花了多少', undefined],
  ['今年睇医生使咗几多', undefined],
  ['今年二月哪天花得最多', /2月花得最多的是2月12日，300元/],
  // An empty book has no remarks to speak of.
  ['去年猫粮花了多少', undefined],
  ['今年一月布丁看病花了多少', /备注里没有“布丁”/],
])('%s', async (user_input_text, expected) => {
  const { resp_text } = await host.post('/voveruzore_cat/parse_text2ledger', { user_input_text }, userid)
  if (expected) expect(resp_text).toMatch(expected)
  else expect(resp_text).toBeUndefined()
})
