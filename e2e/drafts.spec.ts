import type { Page } from '@playwright/test'
import type { BodyOf } from '../api'
import { chooseRegion, startWithCats } from './entering'
import { button, expect, listen, says, signUpWithCats, startWith, stored, test } from './fixtures'

const discover = '/package_discover/pages/discover'

interface Form {
  /** Where it is opened, and how. */
  at: string
  open?: (page: Page) => Promise<unknown>
  /** What else has to be there before it can be sent. */
  fill?: (page: Page) => Promise<unknown>
  /** The field that is corrected, with what is typed at first, then, and at last. */
  field: (page: Page) => ReturnType<Page['getByLabel']>
  says: [string, string, string]
  send: string
  path: string
  /** All of them on the host. */
  held: string
}

const opener = (name: string) => (page: Page) => page.getByRole('button', { name }).last().tap()
async function pick(page: Page, row: string) {
  await button(page, row).tap()
  await button(page, '确认').tap()
}

const feed = {
  title: '晒太阳',
  text: '周六',
  tags: [],
  pic_url_list: [`photos/${'0'.repeat(32)}.gif`],
  visibility_type: '公开可见' as const,
  author_unique_id: 'friend',
} satisfies BodyOf<'/community/push_feed'>

/** Each form that makes something. */
const forms: Record<string, Form> = {
  动态: {
    at: `${discover}/feed-publish`,
    async fill(page) {
      await page.getByRole('tab', { name: '文字封面' }).tap()
      await page.getByLabel('正文').fill('一共四只脚')
    },
    field: page => page.getByLabel('标题'),
    says: ['脚印', '雪地脚印', '雪地里的脚印'],
    send: '发布',
    path: '/community/push_feed',
    held: "SELECT title FROM feed WHERE text = '一共四只脚'",
  },
  评论: {
    at: `${discover}/feed-detail?feed_id=1`,
    field: page => page.getByLabel('评论'),
    says: ['真好', '真好看', '真的好看'],
    send: '发送',
    path: '/community/feed_comment',
    held: 'SELECT text FROM feed_comment',
  },
  私信: {
    at: `${discover}/chat?target_unique_id=friend`,
    field: page => page.getByPlaceholder('发消息…'),
    says: ['在吗', '在家吗', '周六在家吗'],
    send: '发送',
    path: '/community/send_dm',
    held: "SELECT payload ->> 'text' FROM community_event WHERE actor_id <> account_id",
  },
  健康计划: {
    at: '/package_vip/health-plan/health-plan',
    async fill(page) {
      for (const row of ['计划开始时间', '计划结束时间']) await pick(page, row)
    },
    field: page => page.getByLabel('计划名'),
    says: ['减重', '减重计划', '春天减重计划'],
    send: '创建',
    path: '/health_diy_plan/diy_plan_creation',
    held: 'SELECT plan_name FROM health_plan',
  },
  反馈: {
    at: '/package_accounting/pages/vuzurezo/vuzurezo',
    open: opener('提交反馈'),
    field: page => page.getByPlaceholder('请详细描述'),
    says: ['打不开', '日志打不开', '日志有时打不开'],
    send: '提交反馈',
    path: '/voveruzore_cat/assistant/feedback',
    held: 'SELECT advice_text FROM advice',
  },
  宠物: {
    at: '/pages/pet-manage/pet-manage',
    open: opener('添加宠物'),
    fill: page => pick(page, '性别'),
    field: page => page.getByPlaceholder('请输入宠物名'),
    says: ['团子', '小团子', '大团子'],
    send: '保存',
    path: '/account_sys/regist_pet',
    held: "SELECT petname FROM pet WHERE petname LIKE '%团子'",
  },
  地址: {
    at: '/pages/address/address-add',
    async fill(page) {
      await page.getByLabel('收货人').fill('林小满')
      await page.getByLabel('手机号码').fill('13800138000')
      await chooseRegion(page, '城口')
    },
    field: page => page.getByPlaceholder(/请输入详细地址/),
    says: ['南大街', '南大街12号', '南大街14号'],
    send: '保存地址',
    path: '/market_process/address_process/update_new_address',
    held: 'SELECT detail_address FROM address',
  },
  物品: {
    at: '/',
    async open(page) {
      await button(page, '囤货').tap()
      await button(page, '添加物品').tap()
      await page.getByRole('menuitem', { name: '手动录入' }).tap()
    },
    field: page => page.getByLabel('物品名称'),
    says: ['猫粮', '幼猫粮', '室内猫粮'],
    send: '保存',
    path: '/item_inv_pro/insert_item_inv',
    held: "SELECT item ->> 'itemname' FROM stock_item WHERE NOT deleted",
  },
  提醒: {
    at: '/package_reminder/pages/remind-list/remind-list',
    open: opener('新增提醒'),
    field: page => page.getByPlaceholder('想提醒自己什么'),
    says: ['饭后', '晚饭后', '早饭后'],
    send: '保存',
    path: '/daily_data/remind_task/insert',
    held: 'SELECT notes FROM reminder',
  },
  记账: {
    at: '/package_accounting/pages/accounting/accounting',
    open: opener('记一笔'),
    field: page => page.getByPlaceholder('0.00'),
    says: ['12', '12.5', '13.5'],
    send: '确定',
    path: '/ledger_sys/insert_new_record',
    held: "SELECT printf('%g', amount / 100.0) FROM ledger_entry",
  },
  体重: {
    at: '/package_daily_data_forms/weight/weight',
    open: opener('记录体重'),
    field: page => page.getByPlaceholder('请输入体重'),
    says: ['4.5', '4.6', '4.7'],
    send: '保存',
    path: '/account_sys/update_pet_weight',
    held: "SELECT content FROM record WHERE kind = 'weight'",
  },
  日记: {
    at: '/',
    open: page => page.getByRole('button', { name: '尿便日记', exact: true }).tap(),
    async fill(page) {
      for (const row of ['尿量', '噗噗']) await pick(page, row)
    },
    field: page => page.getByPlaceholder('可以记录一下详细情况哦~'),
    says: ['软', '有点软', '今天有点软'],
    send: '保存',
    path: '/daily_data/pupuniao_input',
    held: "SELECT content ->> 'notes' FROM record WHERE kind = 'pupuniao'",
  },
}

for (const [what, { at, open, fill, field, says, send, path, held }] of Object.entries(forms))
  test(`closed before the answer, it is there once; corrected after lost ones, too, as it was sent last: ${what}`, async ({
    page,
    host,
  }) => {
    const friend = host.signUp('13900139000')
    host.db.run("UPDATE account SET unique_random_id = 'friend' WHERE phonenumber = '13900139000'")
    await host.post('/community/push_feed', feed, friend)
    const hears = await listen(page)
    await startWithCats(page, host, { remind_task_support_guide_shown_v1: '1' })
    const onHost = () =>
      host.db
        .all<object>(held)
        .flatMap(row => Object.values(row) as unknown[])
        .map(String)
    const begin = async () => {
      // What closes just now still goes back in the browser's history, which calls off any other way.
      await expect(() => page.goto(at)).toPass()
      await open?.(page)
    }
    const submit = () => button(page, send).last().tap()
    const loseAnswers = () => host.faults.add({ path, loseAnswer: true })
    await begin()
    await fill?.(page)
    await field(page).fill(says[0])
    loseAnswers()
    await submit()
    await expect.poll(onHost).toEqual([says[0]])
    // The app is closed before it hears of that.
    await expect(() => page.goto('/static/phosphor-license.txt')).toPass()
    host.faults.clear()
    const again = page.waitForResponse(`**${path}`)
    await begin()
    // What is written in a diary stands there again; all else is finished by itself, and nobody writes it once more.
    const stands = await field(page).inputValue()
    if (stands) await submit()
    else await hears('上次写的')
    await again
    expect(onHost()).toEqual([says[0]])

    if (stands) {
      await expect(field(page)).toBeHidden()
      await begin()
    }
    await fill?.(page)
    await field(page).fill(says[1])
    loseAnswers()
    await submit()
    await expect(
      page
        .getByRole('status')
        .getByText(/失败|网络|重试/)
        .first(),
    ).toBeVisible({ timeout: 20_000 })
    host.faults.clear()
    await field(page).fill(says[2])
    await submit()
    await expect.poll(onHost).toEqual([says[0], says[2]])
  })

test('left after its answer got lost, it is found again and doesn’t become two', async ({ page, host }) => {
  const { at, open, field, path, held } = forms.体重!
  await startWithCats(page, host)
  await page.goto(at)
  await open!(page)
  await field(page).fill('4.5')
  host.faults.add({ path, loseAnswer: true })
  await button(page, '保存').last().tap()
  await says(page, '网络请求失败')
  host.faults.clear()
  await page.goBack()
  await expect(field(page)).toBeHidden()
  await open!(page)
  await expect(field(page)).toHaveValue('4.5')
  await button(page, '保存').last().tap()
  await says(page, '已保存')
  expect(host.db.all(held)).toHaveLength(1)
})

test('corrected while it is sent, it stands there corrected when the app was closed, and is still one', async ({
  page,
  host,
}) => {
  const { at, open, field, path, held } = forms.提醒!
  await startWithCats(page, host, { remind_task_support_guide_shown_v1: '1' })
  await page.goto(at)
  await open!(page)
  await field(page).fill('饭后')
  host.faults.add({ path, loseAnswer: true })
  await button(page, '保存').last().tap()
  await expect.poll(() => host.db.all(held)).toEqual([{ notes: '饭后' }])
  await field(page).fill('晚饭后')
  await expect.poll(() => stored(page)).toContain('晚饭后')
  await page.goto('/static/phosphor-license.txt')
  host.faults.clear()
  await page.goto(at)
  await says(page, '上次写的提醒已保存')
  await open!(page)
  await expect(field(page)).toHaveValue('晚饭后')
  await button(page, '保存').last().tap()
  await expect.poll(() => host.db.all(held)).toEqual([{ notes: '晚饭后' }])
})

test('what couldn’t be saved before an update stands in its form after it, and once on the host', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  const days = { production_date: -1, overdue_date: -1, expiration_preday: -1, remind_date: -1 }
  const food = {
    itemname: '猫粮',
    itembigclass: '食物',
    itemclass: '主食',
    stock_amount: 1,
    price: -1,
    gram_weight: -1,
  }
  const arrived = { item_json: { ...food, ...days }, entry_id: 'two', revision: 1 }
  await host.post('/item_inv_pro/insert_item_inv', arrived, userid)
  // As version 2.11 kept it.
  await startWith(page, {
    userid,
    [`unsaved_form_${userid}_a`]: { form: 'weight 1', content: { id: 'one', values: { weight: 4.5 } }, files: {} },
    [`unsaved_form_${userid}_b`]: { form: 'item ', content: { entryId: 'two', form: { itemname: '猫粮' } }, files: {} },
  })
  await forms.物品!.open!(page)
  await expect(forms.物品!.field(page)).toHaveValue('猫粮')
  await button(page, '保存').last().tap()
  await says(page, '添加成功')
  expect(host.db.all(forms.物品!.held)).toHaveLength(1)
  await page.goto(forms.体重!.at)
  await forms.体重!.open!(page)
  await expect(forms.体重!.field(page)).toHaveValue('4.5')
})
