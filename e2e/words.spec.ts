import type { Page } from '@playwright/test'
import type { ParsedRecord } from '../api/sentences'
import type { TestHost } from '../host/testing'
import { startWithCats } from './entering'
import { button, expect, says, test } from './fixtures'

/** What zor makes of words, where a test needs it exactly so. */
const reads = (host: TestHost, what: string, answer: object) =>
  host.faults.add({ path: `/voveruzore_cat/${what}`, answer: { body: { code: 200, status: 'SUCCESS', ...answer } } })

async function turnTo(page: Page, mode: string) {
  await button(page, 'zor').tap()
  await button(page, '全能管家').tap()
  await page.getByRole('menuitemradio', { name: mode }).tap()
}
async function say(page: Page, mode: string, text: string) {
  await turnTo(page, mode)
  await page.getByPlaceholder('发送消息或者按住说话').fill(text)
  await button(page, '发送').tap()
}
const records = (page: Page) => page.getByRole('dialog', { name: '确认录入内容' }).getByRole('article')
const rows = (page: Page) => page.locator('.record-row')
const yesterday = (host: TestHost) => {
  const date = new Date(host.now - 86_400_000).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' })
  return { date, dateymd: date.replaceAll('-', ''), at: (time: string) => Date.parse(`${date}T${time}+08:00`) / 1000 }
}

test('a sentence becomes records: one is removed, one corrected, and the log holds what the panel said', async ({
  page,
  host,
}) => {
  const { userid, petids } = await startWithCats(page, host)
  const { dateymd } = yesterday(host)
  await say(page, '智能录入', '昨天早上八点布丁吃了5g鸡肉冻干，年糕刷了牙、剪了指甲，还拉肚子了')
  await expect(records(page)).toHaveCount(4)
  await button(page, '移除清洁护理').first().tap()
  await button(page, '确认删除').tap()
  await expect(records(page)).toHaveCount(3)
  await records(page).filter({ hasText: '剪指甲' }).tap()
  await page.getByPlaceholder(/指甲修剪情况/).fill('只剪了前爪')
  await button(page, '保存').tap()
  await expect(records(page)).toHaveCount(2)

  // Closed while they are written, the app has the panel there again, and what had arrived stands once.
  host.faults.add({ path: '/daily_data/pupuniao_input', loseAnswer: true })
  await button(page, /^确认录入/).tap()
  await expect.poll(() => host.db.all("SELECT 1 FROM record WHERE kind = 'pupuniao'")).toHaveLength(1)
  await page.reload()
  host.faults.clear()
  await button(page, 'zor').tap()
  await button(page, '确认录入(2)').tap()
  await expect(page.getByText('录入完成！已成功保存 3 条记录')).toBeVisible()
  await button(page, /^清洁护理/).tap()
  await expect(rows(page)).toHaveText([/尿便记录.*腹泻.* 08:00/, /剪指甲.*只剪了前爪/])
  const days = { petid: petids[0]!, start_date: dateymd, end_date: dateymd, search_params: {} }
  const { eat, cleaningcare } = await host.post('/daily_data/get_date_msg', days, userid)
  expect(eat!.msg_text_list).toMatchObject([{ msgtext: ['零食', '冻干', ['鸡肉'], '适中', '鸡肉冻干', 5, 'g', ''] }])
  expect(cleaningcare!.cleaning_care_type_list).toEqual([])
})

/** Each kind, with all that it can say. */
const kinds = (record_ts: number, dateymd: string): Omit<ParsedRecord, 'petid'>[][] => [
  [
    { input_type: 'eat', record_ts, msg_json: ['零食', '冻干', ['鸡肉'], '少量', '鸡肉冻干', 5, 'g', '抢着吃'] },
    { input_type: 'drink', record_ts, msg_json: ['羊奶', '少', '舒化奶', 60, 'ml', '加热过'] },
    { input_type: 'health', record_ts, msg_json: ['肠胃保健', '益生菌', '小橘', 1, '包', '拌饭'] },
    { input_type: 'medication', record_ts, msg_json: ['抗生素', '多西环素', '片剂', 2, '片', '饭后'] },
    { input_type: 'playplay', record_ts, playtype: '逗猫玩具', playname: '逗猫棒' },
    { input_type: 'weight', record_ts, weight: 4.3 },
  ],
  [
    {
      input_type: 'treatment',
      record_ts,
      hospitalname: '诊所',
      doctorconclusion: '肠胃炎',
      doctortreatment: '多喝水',
      cat_health_indicators: { 血常规: { 白细胞: '正常' } },
    },
    { input_type: 'pupuniao', record_ts, urinevolume: '较多', pupu: '偏软', notes: '没埋' },
    { input_type: 'cleaningcare', dateymd, cleaning_care_type_list: { 刷牙: '很乖' } },
    { input_type: 'cleaningdisinf', dateymd, cleaning_disinf_type_list: { 换猫砂: '整盆' } },
    { input_type: 'insectrepellent', dateymd, irtype_list: ['内驱', '外驱'] },
    { input_type: 'vaccinum', dateymd, irtype_list: ['猫三联', '狂犬疫苗'] },
  ],
]

for (const half of [0, 1])
  test(`what goes through its form is written as what is confirmed, with every remark (${half + 1})`, async ({
    page,
    host,
  }) => {
    const { userid, petids } = await startWithCats(page, host)
    const { dateymd, at } = yesterday(host)
    const given = kinds(at('08:10'), dateymd)[half]!
    reads(host, 'parse_text2input', {
      edit_msg_list: petids.flatMap(petid => given.map(record => ({ petid, ...record }))),
    })
    await say(page, '智能录入', '昨天……')
    for (let left = 12; left > 6; left--) {
      await expect(records(page)).toHaveCount(left)
      // The last form has slid away.
      await expect(page.locator('.page-view')).toHaveCount(1)
      await records(page).first().tap()
      await button(page, /^(保存|确认记录)$/).tap()
    }
    await expect(records(page)).toHaveCount(6)
    await button(page, /^确认录入/).tap()
    await expect(page.getByText('录入完成！已成功保存 12 条记录')).toBeVisible()

    const diaries = await Promise.all(
      petids.map(async petid => {
        const days = { petid, start_date: dateymd, end_date: dateymd, search_params: {} }
        const blocks = await host.post('/daily_data/get_date_msg', days, userid)
        return JSON.stringify(blocks, (key, value: unknown) => (/ts_id|update_time/.test(key) ? undefined : value), 1)
      }),
    )
    expect(diaries[0]).toBe(diaries[1])
    const said = [
      ['抢着吃', '加热过', '拌饭', '饭后', '逗猫棒', '4.3'],
      ['诊所', '肠胃炎', '多喝水', '没埋', '很乖', '整盆', '外驱', '狂犬疫苗'],
    ]
    for (const text of said[half]!) expect(diaries[0]).toContain(text)
  })

test('what is opened below many others comes into sight above the field', async ({ page, host }) => {
  const { userid, petids } = await startWithCats(page, host)
  const { dateymd, at } = yesterday(host)
  const petid = petids[1]!
  const drink = { petid, input_type: 'drink' as const, msg_json: ['水', '适中', '', 60, 'ml', ''] }
  await host.post('/daily_data/single_eat_and_drink', { ...drink, record_ts: at('08:10') }, userid)
  const day = { petid, start_date: dateymd, end_date: dateymd, search_params: { drink: {} } }
  reads(host, 'parse_text2search', { req_params: Array.from({ length: 8 }, () => day) })
  await say(page, '智能查询', '喝水')
  await button(page, /宠物：年糕/)
    .last()
    .tap()
  const isAbove = async () => {
    const [row, field] = await Promise.all([rows(page).boundingBox(), button(page, 'zar').boundingBox()])
    return row!.y + row!.height < field!.y
  }
  await expect.poll(isAbove).toBe(true)
})

test('a found record is changed where it stands, and nobody turns to another pet by it', async ({ page, host }) => {
  const { userid, petids } = await startWithCats(page, host)
  const { dateymd, at } = yesterday(host)
  const petid = petids[1]!
  const given = { petid_list: [petid], irtype_list: ['猫三联'], dateymd }
  await host.post('/daily_data/vaccinum', given, userid)
  const drink = { petid, input_type: 'drink' as const, msg_json: ['水', '适中', '', 60, 'ml', ''] }
  await host.post('/daily_data/single_eat_and_drink', { ...drink, record_ts: at('08:10') }, userid)
  await say(page, '智能查询', '年糕昨天喝了什么，打疫苗了吗？')
  await button(page, /宠物：年糕/).tap()
  await rows(page).filter({ hasText: '60ml' }).tap()
  await page
    .getByRole('dialog', { name: '编辑饮水' })
    .getByPlaceholder(/详细情况/)
    .fill('加了冰')
  await button(page, '保存').tap()
  await expect(rows(page).filter({ hasText: '加了冰' })).toBeVisible()
  await rows(page).filter({ hasText: '猫三联' }).tap()
  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  await button(page, '收起').tap()
  await expect(button(page, /布丁/).first()).toBeVisible()
})

test('what was bought is put into the cupboard, one in its form and the rest at once, and found there', async ({
  page,
  host,
}) => {
  const { userid } = await startWithCats(page, host)
  await say(page, '库存管理', '10包鸡肉冻干，共880元，两袋猫砂，一袋猫粮')
  await button(page, /^鸡肉冻干/).tap()
  await button(page, '保存').tap()
  await expect(button(page, '全部入库(2)')).toBeVisible()
  await page.reload()
  await button(page, 'zor').tap()
  await button(page, '全部入库(2)').tap()
  await expect(page.getByText('库存录入完成！已成功保存 3 条')).toBeVisible()

  const { item_datas } = await host.post('/item_inv_pro/get_all_item_inv', {}, userid)
  expect(item_datas.map(({ itemname, stock_amount, price }) => [itemname, stock_amount, price])).toEqual([
    ['猫粮', 1, 0],
    ['猫砂', 2, 0],
    ['鸡肉冻干', 10, 8800],
  ])
  await page.getByPlaceholder('发送消息或者按住说话').fill('还有冻干吗')
  await button(page, '发送').tap()
  await button(page, /^鸡肉冻干 库存 10/).tap()
  await expect(page.getByText('编辑物品')).toBeVisible()
})

test('a photo that was not understood is sent again, and proposes what it shows', async ({ page, host }) => {
  await startWithCats(page, host)
  const path = '/voveruzore_cat/parse_text2storagema'
  host.faults.add({ path, times: 1, answer: { body: { code: 400, status: 'FAILED', msg: '看不清' } } })
  const shown = { itemname: '猫粮', itembigclass: '食物', itemclass: '', stock_amount: 1, price: -1 }
  reads(host, 'parse_text2storagema', { process_result: { insert: [shown] } })
  await turnTo(page, '库存管理')
  const chooser = page.waitForEvent('filechooser')
  await button(page, '拍照或选图').tap()
  await (await chooser).setFiles('app/public/static/images/cat_happy.png')
  await button(page, '重新发送').tap()
  await expect(page.getByRole('dialog', { name: '确认待入库信息' })).toContainText('猫粮')
  await expect(button(page, '重新发送')).toBeHidden()
})

test('a pet is registered from its description', async ({ page, host }) => {
  const { userid } = await startWithCats(page, host)
  await say(page, '宠物注册', '麻薯是一只布偶猫弟弟，已绝育，体重6.3kg，对牛肉过敏。')
  await expect(page.getByPlaceholder('请输入宠物名')).toHaveValue('麻薯')
  await button(page, '保存').tap()
  await says(page, '保存成功')
  const { petid_msg } = await host.post('/account_sys/get_all_regist_pet', {}, userid)
  expect(Object.values(petid_msg).at(-1)).toMatchObject({ petname: '麻薯', weight: 6.3, allergy: ['牛肉'] })
  await expect(page.getByText('可以像这样描述')).toBeVisible()
})
