/*
 * Checks the answers about money from the typed question to the reply. One household is set up for
 * all cases, its expenses go in through the ledger's own route, and each question is then sent as
 * an owner would send it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { testHousehold, type TestHost } from '../../testing'

let host: TestHost
let userid: string
beforeAll(async () => {
  host = await testHousehold()
  userid = host.signUp()
  // February adds up to 550 yuan, 450 more than January; 390 of it is medical, which gives the
  // 71%. The 260.00 for 布丁体检 isn't among these entries: it rests on what `testHousehold` brings
  // along.
  const entries = [
    ['20260105', '食品', '猫粮', 100],
    ['20260209', '食品', '猫粮', 80],
    ['20260210', '食品', '罐头', 30],
    ['20260211', '用品', '猫砂', 50],
    ['20260212', '医疗', '布丁看牙', 300],
    ['20260213', '医疗', '年糕疫苗', 90],
  ] as const
  for (const [day, category, remark, yuan] of entries) {
    // Noon at +08:00 keeps an entry well inside its day; the ledger takes seconds, and amounts in
    // fen.
    const record_ts = Date.parse(`${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)}T12:00+08:00`) / 1000
    const entry = { record_ts, type: 2, category, remark, amount: yuan * 100 } as const
    await host.post('/ledger_sys/insert_new_record', { insert_record_list: [entry] }, userid)
  }
})
afterAll(() => host.close())

// `undefined` means that the reply must carry no `resp_text`.
test.each([
  ['今年二月猫粮花了多少', /“猫粮”算，2月一共花了80.00元/],
  ['今年一月和二月比哪个月猫粮花得多', /^1月花得多，多20.00元[^]*1月：100.00元\n- 2月：80.00元/],
  ['今年二月猫粮花得多还是猫砂花得多', /^猫粮花得多[^]*猫粮：80.00元\n- 猫砂：50.00元/],
  ['今年二月看病花了多少，疫苗不算', /不算“疫苗”，.*一共花了300.00元/],
  ['今年二月看病花了多少，布丁和年糕分开算', /布丁：300.00元\n- 年糕：90.00元/],
  ['上次洗牙多少钱来着', /没有“洗牙”的支出/],
  ['上次看病花了多少', /昨天：布丁体检，260.00元/],
  ['布丁上次看牙是哪天', /2月12日：布丁看牙，300.00元/],
  ['今年二月最贵的一笔是什么', /2月12日：布丁看牙，300.00元/],
  ['今年一月和二月哪个月花得多', /^2月花得多，多450.00元[^]*1月：100.00元\n- 2月：550.00元/],
  ['今年二月买了几次猫粮，花了多少', /2月一共花了80.00元，1笔/],
  ['今年平均每个月花多少', /记了账的5个月平均每个月1070.38元/],
  ['今年二月小黑看病花了多少', undefined],
  ['布丁养了这么久到现在看病花了多少', /到现在在医疗上一共花了/],
  ['今年二月看病和猫粮各花了多少', /医疗：390.00元\n- 猫粮：80.00元/],
  ['今年二月医疗占多少', /花了390.00元，占全部550.00元的71%/],
  ['今年二月除了看病还花了多少', /不算“看病”，2月一共花了160.00元/],
  ['今年打疫苗花了多少', /“疫苗”算，/],
  ['2月12号之后花了多少', undefined],
  ['今年睇医生使咗几多', undefined],
  ['今年二月哪天花得最多', /^2月12日花得最多[^]*2月12日：300.00元/],
  ['去年猫粮花了多少', /没有“猫粮”的支出/],
  ['今年一月布丁看病花了多少', /1月没有“布丁”/],
])('%s', async (user_input_text, expected) => {
  const { resp_text } = await host.post('/voveruzore_cat/parse_text2ledger', { user_input_text }, userid)
  if (expected) expect(resp_text).toMatch(expected)
  else expect(resp_text).toBeUndefined()
})
