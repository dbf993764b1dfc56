import { afterEach, expect, test } from 'vitest'
import type { RecordKind } from '../../api/diary'
import type { ReportTexts } from '../../api/reports'
import { saveRecord, type NewRecord } from '../diary/records'
import { testHost, testHousehold, type TestHost } from '../testing'

let host: TestHost
afterEach(() => host.close())

const seconds = (day: number, hour: number) =>
  new Date(`2026-05-${String(day).padStart(2, '0')}T${String(hour).padStart(2, '0')}:10+08:00`).getTime() / 1000
const meal = (day: number, [sort, name, flavour]: string[], notes = '') =>
  ['eat', seconds(day, 18), [sort, name, [flavour], '适中', '', -1, '', notes]] as const
const litter = (day: number, urinevolume: string, pupu: string) =>
  ['pupuniao', seconds(day, 9), { urinevolume, pupu, notes: '' }] as const

/** A pet on a Sunday, with a diary. */
async function petWith(
  records: (readonly [RecordKind, number, unknown, string?])[],
  model?: Parameters<typeof testHost>[0],
) {
  host = await testHost({ now: '2026-05-24T10:00:00+08:00', ...model })
  const token = host.signUp()
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, token)
  for (const [kind, at, content, name] of records)
    saveRecord(host.db, host.now, { petid, kind, at, content, name } as NewRecord)
  const which = { petid, report_time_type: 'weekly' as const }
  return {
    which,
    token,
    list: () => host.post('/report_sys/get_report_date_datas', { ...which, last_date: '-1' }, token),
    read: async () =>
      (await host.post('/report_sys/get_report_llm_result', { ...which, dateymd: '20260524' }, token)).llm_result,
  }
}

test('a report counts what the diary says, also after a record was taken out', async () => {
  const snack = [...meal(23, ['零食', '冻干', '鸡肉'])] as const
  const { which, token, list } = await petWith([
    // The Sunday before begins the week; today belongs to the next one.
    meal(17, ['主食', '罐头', '鸭肉']),
    snack,
    meal(24, ['主食', '罐头', '鸭肉']),
    ['playplay', seconds(20, 20), { playtype: '运动', playname: '跑酷' }],
    litter(21, '没有尿', '正常'),
    ['weight', seconds(2, 9), 4.1, ''],
  ])
  const { date_datas, has_next } = await list()
  expect(has_next).toBe(0)
  expect(date_datas.map(({ dateymd }) => dateymd)).toEqual(['20260524', '20260503'])
  expect(date_datas[0]).toMatchObject({
    basic_msg: { petname: '布丁', gender: '女', weight: 4.1 },
    eat_data: { dinner_count: 1, snack_count: 1, all_taste_weight_count: { 鸭肉: 1, 鸡肉: 1 } },
    playplay_data: { count: 1, playname_count: { 跑酷: 1 } },
    pupuniao_data: { u_count: 0, p_count: 1 },
  })

  host.db.run("DELETE FROM record WHERE kind = 'eat' AND at = ?", snack[1])
  expect((await list()).date_datas[0]!.eat_data).toMatchObject({ dinner_count: 1, snack_count: 0 })
  const month = { ...which, report_time_type: 'monthly' as const }
  expect((await host.post('/report_sys/get_report_date_datas', month, token)).date_datas).toEqual([])
  expect(await host.post('/report_sys/get_report_date_datas', which, host.signUp('13900139000'))).toMatchObject({
    status: 'FAILED',
  })
})

test('nobody knows what a pet weighed before it first stood on the scales', async () => {
  const { list } = await petWith([
    meal(6, ['主食', '罐头', '鸭肉']),
    meal(20, ['主食', '罐头', '鸭肉']),
    ['weight', seconds(20, 9), 4.1, ''],
  ])
  expect((await list()).date_datas.map(({ basic_msg }) => basic_msg.weight)).toEqual([4.1, undefined])
})

test('every week of a household has a letter of its own, and says of the diary only what it holds', async () => {
  host = await testHousehold()
  const token = host.signUp()
  const texts: ReportTexts[] = []
  const pages: number[] = []
  for (const petid of [1, 2])
    for (let last_date = '-1', more = true; more;) {
      const which = { petid, report_time_type: 'weekly' as const }
      const page = await host.post('/report_sys/get_report_date_datas', { ...which, last_date }, token)
      pages.push(page.date_datas.length)
      for (const { dateymd } of page.date_datas) {
        const ask = () => host.post('/report_sys/get_report_llm_result', { ...which, dateymd }, token)
        const { llm_result } = await ask()
        expect((await ask()).llm_result).toEqual(llm_result)
        texts.push(llm_result)
      }
      last_date = page.last_date
      more = page.has_next === 1
    }
  expect(pages).toEqual([10, 3, 10, 3])
  for (const part of ['eat_drink', 'playplay', 'clean'] as const)
    expect(new Set(texts.map(text => text[part])).size, part).toBe(texts.length)

  const diary = host.db
    .all<{ content: string }>('SELECT content FROM record')
    .map(({ content }) => content)
    .join()
  const quoted = texts.flatMap(text =>
    [
      ...Object.values(text)
        .join('')
        .matchAll(/“(.+?)”/g),
    ].map(([, said]) => said!),
  )
  expect(quoted.length).toBeGreaterThan(20)
  for (const said of quoted) expect(diary).toContain(said)
})

test.each<[string, Parameters<typeof petWith>[0], keyof ReportTexts, RegExp]>([
  ['one meal', [meal(20, ['主食', '罐头', '鸡肉'])], 'eat_drink', /只有一行：周三的鸡肉罐头/],
  [
    'nothing but snacks',
    [meal(18, ['零食', '猫条', '三文鱼']), meal(20, ['零食', '冻干', '鸡肉'])],
    'eat_drink',
    /全是零食，两次/,
  ],
  [
    'two flavours',
    [17, 18, 19, 20, 21, 22].map(day => meal(day, ['主食', '罐头', day % 3 ? '鸡肉' : '鸭肉'])),
    'eat_drink',
    /鸡肉罐头.*四比二.*鸭肉罐头/,
  ],
  // Nobody jokes about an ill cat.
  [
    'a meal that came back',
    [meal(19, ['主食', '猫粮', '鸡肉'], '吃完吐了两次'), meal(20, ['主食', '猫粮', '鸡肉'])],
    'eat_drink',
    /^周二的鸡肉猫粮，我吃完吐了两次。哪天又这样，带我去看医生。$/,
  ],
  [
    'food without a name beside one that has it',
    [17, 18, 19, 20, 21, 22].map(day => meal(day, ['主食', '猫粮', day % 3 ? '鸡肉' : ''])),
    'eat_drink',
    /^(?!.*赢)/,
  ],
  [
    'no urine',
    [litter(22, '没有尿', ''), litter(23, '没有尿', '')],
    'pupuniao',
    /^周五起，我一直没有尿。.*现在就带我去。$/,
  ],
  [
    'a bad day that passed',
    [litter(20, '正常', '偏软'), litter(21, '正常', '正常')],
    'pupuniao',
    /^周三噗噗偏软。周四起，又一切正常了。$/,
  ],
  // The scales are compared with the last time, and not with a month ago.
  [
    'two weighings',
    [
      ['weight', seconds(2, 9), 4, ''],
      ['weight', seconds(18, 9), 4.6, ''],
      ['weight', seconds(22, 9), 4.5, ''],
      meal(20, ['主食', '罐头', '鸡肉']),
      meal(21, ['主食', '罐头', '鸡肉']),
    ],
    'eat_drink',
    /周五上秤，4.5公斤，比上次轻了0.1公斤/,
  ],
  [
    'a loss in small steps',
    [
      ['weight', seconds(2, 9), 4, ''],
      ['weight', seconds(18, 9), 3.85, ''],
      ['weight', seconds(22, 9), 3.7, ''],
      meal(20, ['主食', '罐头', '鸡肉']),
      meal(21, ['主食', '罐头', '鸡肉']),
    ],
    'eat_drink',
    /比之前轻了0.3公斤。这个要请医生看看/,
  ],
  // A reminder that was ticked off writes a meal without a name, and the capsule machine its own reason.
  [
    'meals that the app wrote',
    [
      meal(1, ['主食', '罐头', '鸡肉']),
      meal(19, ['主食', '猫粮', '']),
      ['eat', seconds(20, 18), ['主食', '罐头', ['鸡肉'], '适中', '鸡肉罐头', 1, '份', '爱吃鸡肉，换换口味']],
    ],
    'eat_drink',
    /^(?!.*(?:换换口味|(?:第一次|新面孔).*猫粮))/,
  ],
  // Its parts are read one after the other.
  [
    'danger that stands further back',
    [
      meal(19, ['主食', '罐头', '鸡肉']),
      meal(20, ['主食', '罐头', '鸡肉']),
      litter(22, '没有尿', ''),
      litter(23, '没有尿', ''),
    ],
    'eat_drink',
    /^周五起，我一直没有尿。.*现在就带我去。/,
  ],
  [
    'danger in a remark',
    [
      meal(19, ['主食', '罐头', '鸡肉']),
      meal(20, ['主食', '罐头', '鸡肉']),
      ['cleaningcare', 20260520, '洗完一直张着嘴喘气，站不起来', '洗澡'],
    ],
    'eat_drink',
    /^周三洗澡，.*站不起来.*现在就带我去。/,
  ],
  ['a name that every object knows', [['cleaningcare', 20260520, '', 'constructor']], 'clean', /constructor/],
])('a letter about %s', async (_, records, part, text) => {
  const { read } = await petWith(records)
  expect((await read())[part]).toMatch(text)
})

test('a model writes from the same findings, and again only when the diary has changed', async () => {
  const asked: string[] = []
  let says = '{"eat_drink": "我吃了鸭肉。"}'
  async function* model(messages: { content: unknown }[]) {
    asked.push(String(messages.at(-1)!.content))
    yield says
  }
  const { which, read } = await petWith([meal(20, ['主食', '罐头', '鸭肉']), litter(20, '正常', '正常')], { model })
  const first = await read()
  expect(first).toMatchObject({ eat_drink: '我吃了鸭肉。', pupuniao: expect.stringContaining('正常') })
  says = 'I am sorry'
  expect(await read()).toEqual(first)
  expect(asked).toEqual([expect.stringContaining('周三的鸭肉罐头')])

  saveRecord(host.db, host.now, {
    petid: which.petid,
    kind: 'eat',
    at: seconds(21, 8),
    content: ['零食', '冻干', '', '', '', -1, '', ''],
  })
  const changed = await read()
  expect(changed.eat_drink).toMatch(/鸭肉|冻干|两次/)
  expect(changed.eat_drink).not.toBe(first.eat_drink)
  expect(asked).toHaveLength(2)
})

test('no model has a say in what can’t wait', async () => {
  async function* model() {
    yield '{"eat_drink": "我吃得很香。", "playplay": "我玩了球。", "pupuniao": "都好。"}'
  }
  const { read } = await petWith(
    [
      meal(20, ['主食', '罐头', '鸭肉']),
      ['playplay', seconds(20, 20), { playtype: '运动', playname: '捡球' }],
      litter(22, '没有尿', ''),
      litter(23, '没有尿', ''),
    ],
    { model },
  )
  expect(await read()).toEqual({
    eat_drink: expect.stringMatching(/^周五起，我一直没有尿/),
    playplay: '我玩了球。',
    pupuniao: expect.stringMatching(/^周五起，我一直没有尿/),
  })
})
