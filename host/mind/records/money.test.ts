/*
 * Runs readMoney on whole sentences with a fixed day, pets and categories, so that the results
 * don't depend on the clock. The first table checks the entries to write down, the second what is
 * looked up when a sentence asks something.
 */
import { expect, test } from 'vitest'
import { readMoney } from './money'

// A Wednesday.
const today = '20260520'
const pets = [{ petname: '布丁' }, { petname: '年糕' }]
/**
 * 其他 takes what fits nowhere else, such as 山姆 in the first row.
 */
const names = ['食品', '用品', '医疗', '洗护', '保健', '其他', '寄养']

// Each expected entry reads category, remark, yuan and day. An empty string means that the
// sentence must give no entry.
test.each([
  ['Tabiro餐盒66，纯净水一箱30，山姆花了1000', '食品 Tabiro餐盒 66 | 食品 纯净水一箱 30 | 其他 山姆 1000'],
  ['罐头128，布丁体检260', '食品 罐头 128 | 医疗 布丁体检 260'],
  ['昨天买猫砂49.8元，猫粮239', '用品 猫砂 49.8 20260519 | 食品 猫粮 239 20260519'],
  ['洗澡一百二十块', '洗护 洗澡 120'],
  ['寄养三天300', '寄养 寄养三天 300'],
  ['逗猫棒9块9', '用品 逗猫棒 9.9'],
  ['旧猫包卖了80', '用品 旧猫包 +80'],
  ['5月1日疫苗90元 益生菌57.6元', '医疗 疫苗 90 20260501 | 保健 益生菌 57.6 20260501'],
  ['买了三包猫砂，每包25.5元', '用品 三包猫砂 76.5'],
  ['三包猫砂 每包25.5', '用品 三包猫砂 76.5'],
  ['寄养两天每天50', '寄养 寄养两天 100'],
  ['两箱罐头，一共99.9', '食品 两箱罐头 99.9'],
  ['罐头30，牙膏20，一共50', '食品 罐头 30 | 洗护 牙膏 20'],
  ['猫粮1,299', '食品 猫粮 1299'],
  ['猫砂49.8*2', '用品 猫砂 99.6'],
  ['网购罐头24罐，138元，优惠了20', '食品 罐头24罐 138'],
  ['300块买了猫爬架', '用品 猫爬架 300'],
  ['昨天花了五百八给年糕看病', '医疗 年糕看病 580 20260519'],
  ['12/30 猫粮99', '食品 猫粮 99 20251230'],
  ['8:30 买猫粮99', '食品 猫粮 99'],
  ['订单号 20261230 猫粮99', '食品 猫粮 99'],
  ['猫粮 239 5月18日', '食品 猫粮 239 20260518'],
  ['猫粮239，昨天买的', '食品 猫粮 239 20260519'],
  ['上周三洗澡80驱虫60', '洗护 洗澡 80 20260513 | 医疗 驱虫 60 20260513'],
  ['罐头99，不对，是89', '食品 罐头 89'],
  ['上个月300块的那笔改成200块', ''],
  ['有没有100元以下的猫粮', ''],
  ['猫砂59.9两袋 罐头一箱108', '用品 猫砂 59.9 | 食品 罐头一箱 108'],
  ['5.18 驱虫药 138', '医疗 驱虫药 138 20260518'],
  ['洗澡一百 剪指甲二十', '洗护 洗澡 100 | 洗护 剪指甲 20'],
  ['充值洗澡卡500送50', '洗护 充值洗澡卡 500'],
  ['¥35.5 小鱼干', '食品 小鱼干 35.5'],
  ['看病四百六药一百二停车15', '医疗 看病 460 | 医疗 药 120 | 其他 停车 15'],
  ['五月六月看医生的钱加起来过三千没有', ''],
  ['饮水机199用券减20', '用品 饮水机 179'],
  ['10包鸡肉冻干', ''],
])('%s', (text, expected) => {
  // Questions and corrections come back without spending, and then count as an empty list.
  const said = readMoney(text, names, today, pets).spending ?? []
  // Amounts are in hundredths of a yuan, so 4980 shows as 49.8. Income gets a plus, and a day is
  // shown only when it isn't today.
  const shown = said.map(({ category, remark, amount, type, day }) =>
    [category, remark, (type === 1 ? '+' : '') + amount / 100, day === today ? '' : day].join(' ').trim(),
  )
  expect(shown.join(' | ')).toBe(expected)
})

// toMatchObject compares only the fields named here, so a row may leave out an end date or a type.
test.each([
  [
    '这个月养猫花了多少？',
    { search_month_stat: { search_params: { start_year_month: 202605, end_year_month: 202605 } } },
  ],
  ['上个月医疗花了多少', { search_month_stat: { search_params: { start_year_month: 202604, categories: ['医疗'] } } }],
  ['今年一共花了多少', { search_year_stat: { search_params: { start_year: 2026, end_year: 2026 } } }],
  ['这周花了多少钱', { search_week_stat: { search_params: { start_yyyymmdd: 20260518, end_yyyymmdd: 20260520 } } }],
  ['本月收入', { search_month_stat: { search_record_params: { type: 1 } } }],
  ['昨天买了什么', { search_record: { search_params: { type: 2, start_date: 20260519, end_date: 20260519 } } }],
  ['查一下四月的猫粮', { search_record: { search_params: { categories: ['食品'], start_date: 20260401 } } }],
])('%s', (text, expected) => expect(readMoney(text, names, today, pets).question).toMatchObject(expected))
