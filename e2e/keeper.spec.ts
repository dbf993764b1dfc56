import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { cards, keepEntry, startWithCats } from './entering'
import { button, drag, expect, listen, says, signUpWithCats, startWith, test } from './fixtures'

const picture = 'app/public/static/images/cat_happy.png'
const days = { gram_weight: -1, production_date: -1, overdue_date: -1, expiration_preday: -1, remind_date: -1 }
const tins = { itemname: '罐头', itembigclass: '食物', itemclass: '罐头', stock_amount: 2, price: 900, ...days }

/** Somebody who looks at the family of 13800138000, and has an account of their own. */
const startVisit = (page: Page, host: TestHost) =>
  startWith(page, {
    userid: host.visitFamily('13800138000', '13900139000'),
    mainAccountToken: host.signUp('13900139000'),
    familyContext: { family_id: 1, family_name: '我的家庭', role: 'member' },
  })

test('a visitor leaves while medicines are saved and goes home: all are written, under the family', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  const pills = { itemname: '消炎片', itembigclass: '药品', itemclass: '抗生素', stock_amount: 2, price: 900, ...days }
  await host.post('/item_inv_pro/insert_item_inv', { item_json: pills }, userid)
  await startVisit(page, host)
  await button(page, '用药').tap()
  for (let index = 0; index < 3; index++) {
    await button(page, '+ 添加用药项目').tap()
    for (const label of [/^药物 /, /^具体药物 /]) {
      await button(page, label).tap()
      await button(page, '确认').tap()
    }
    await keepEntry(page)
  }
  await expect(cards(page)).toHaveCount(3)
  host.faults.add({ path: '/daily_data/single_eat_and_drink', delay: 3000 })
  await button(page, '保存').tap()
  await button(page, '返回').tap()
  await button(page, '确认退出').tap()
  await button(page, '我的').tap()
  await page.getByText('回主账号').tap()
  await says(page, '已成功保存到记录中')
  expect(host.db.all("SELECT id FROM record WHERE kind = 'medication'")).toHaveLength(3)
})

test('a visitor uses the last of a tin and goes home: it is used up, under the family', async ({ page, host }) => {
  const { userid } = await signUpWithCats(host, '布丁')
  const { item_data } = await host.post('/item_inv_pro/insert_item_inv', { item_json: tins }, userid)
  const use = { remind_date: -1, use_count: 1, use_up: 0 } as const
  await host.post('/item_inv_pro/start_use_items', { use_item_ids: { [item_data.item_id]: use } }, userid)
  const hears = await listen(page)
  await startVisit(page, host)
  await button(page, '囤货').tap()
  host.faults.add({ path: '/item_inv_pro/get_usings_of_itemid', delay: 3000 })
  await drag(page, page.locator('.item-card'), -120, 4)
  await button(page, '用完 罐头').tap()
  await button(page, '我的').tap()
  await page.getByText('回主账号').tap()
  await hears('已用完')
})

/** Each form with the page below it, how it is opened there, a field with what is typed, and where that is sent. */
const forms: Record<string, [from: string, opener: string, field: string, typed: string, sent: string]> = {
  这笔账: [
    '/package_accounting/pages/accounting/accounting',
    '记一笔',
    '0.00',
    '12.5',
    '/ledger_sys/insert_new_record',
  ],
  体重: ['/package_daily_data_forms/weight/weight', '记录体重', '请输入体重', '4.5', '/account_sys/update_pet_weight'],
  宠物资料: ['/pages/pet-manage/pet-manage', '添加宠物', '请输入宠物名', '团子', '/account_sys/regist_pet'],
  提醒: [
    '/package_reminder/pages/remind-list/remind-list',
    '新增提醒',
    '想提醒自己什么',
    '饭后',
    '/daily_data/remind_task/insert',
  ],
  设置: ['/', 'zor设置', '请输入昵称', '铲屎官', '/voveruzore_cat/set_custom_settings'],
  个人信息: ['/', '编辑个人信息', '请输入2-12个字符', '布丁妈妈', '/account_sys/reg_basic_msg_of_user'],
  反馈: [
    '/package_accounting/pages/vuzurezo/vuzurezo',
    '提交反馈',
    '请详细描述',
    '打不开',
    '/voveruzore_cat/assistant/feedback',
  ],
}

/** The next one is refused, but not before the test says so. */
function refuseLater(host: TestHost, path: string) {
  let refuse = () => {}
  const until = new Promise<void>(resolve => (refuse = resolve))
  host.faults.add({ path, times: 1, until, answer: { body: { code: 500, error_msg: '不行' } } })
  return refuse
}
async function attachPicture(page: Page) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, '添加附件').tap()
  await button(page, '图片').tap()
  await (await chooser).setFiles(picture)
  await expect(page.getByText('1/9')).toBeVisible()
  await expect(page.getByText('上传中')).toBeHidden()
}

for (const [what, [from, opener, field, typed, path]] of Object.entries(forms))
  test(`left while it saved, a form gives back what it couldn’t save: ${what}`, async ({ page, host }) => {
    await startWithCats(page, host, { remind_task_support_guide_shown_v1: '1' })
    await page.goto(from)
    const tabs: Record<string, string> = { 设置: 'zor', 个人信息: '我的' }
    if (tabs[what]) await button(page, tabs[what]).tap()
    const open = () => page.getByRole('button', { name: opener }).last().tap()
    await open()
    const choices: Record<string, string[]> = { 设置: ['风格', '情感', '回复长度', '主动性'], 宠物资料: ['性别'] }
    for (const row of choices[what] ?? []) {
      await button(page, row).tap()
      await button(page, '确认').tap()
    }
    await page.getByPlaceholder(field).fill(typed)
    if (what === '反馈') await attachPicture(page)
    const refuse = refuseLater(host, path)
    const sent = page.waitForRequest(`**${path}`)
    await button(page, /^(保存|确定|提交反馈)$/)
      .last()
      .tap()
    await sent
    await page.goBack()
    if (what === '提醒') await button(page, '确定').tap()
    await expect(page.getByPlaceholder(field)).toBeHidden()
    refuse()
    await says(page, `${what}没能保存，重新打开即可继续`)
    await open()
    await expect(page.getByPlaceholder(field)).toHaveValue(typed)
    if (what === '反馈') await expect(button(page, '删除附件')).toBeVisible()
  })

test('a pet’s picture that couldn’t be sent waits in its form, also when the app was closed meanwhile', async ({
  page,
  host,
}) => {
  await startWithCats(page, host)
  const pet = page.locator('#newbie-guide-pet-avatar')
  await pet.tap()
  const chooser = page.waitForEvent('filechooser')
  await button(page, '更换头像').tap()
  await (await chooser).setFiles(picture)
  await button(page, '完成').tap()
  const refuse = refuseLater(host, '/account_sys/upload_avatar')
  const sent = page.waitForRequest('**/upload_avatar')
  await button(page, '保存').tap()
  await sent
  await page.goBack()
  refuse()
  await says(page, '宠物资料没能保存，重新打开即可继续')
  await page.reload()
  await pet.tap()
  await expect(button(page, '更换头像').locator('img')).toHaveAttribute('src', /^blob:/)
  await button(page, '保存').tap()
  await expect(pet.locator('img')).toHaveAttribute('src', /\/cdn\/avatars\//)
})

test('whoever left zor while it read of a new cat isn’t sent to its form, and finds it there', async ({
  page,
  host,
}) => {
  await startWithCats(page, host)
  let answer = () => {}
  const until = new Promise<void>(resolve => (answer = resolve))
  host.faults.add({ path: '/voveruzore_cat/parse_text2regist', until })
  await button(page, 'zor').tap()
  await button(page, '全能管家').tap()
  await page.getByRole('menuitemradio', { name: '宠物注册' }).tap()
  await page.getByPlaceholder('发送消息或者按住说话').fill('团子是一只布偶猫弟弟，体重6.3kg')
  await button(page, '发送').tap()
  await page.goBack()
  await button(page, '吨水日记').tap()
  await button(page, '+ 添加饮水项目').tap()
  const answered = page.waitForResponse('**/parse_text2regist')
  answer()
  await (await answered).finished()
  await page.getByPlaceholder('可以记录一下详细情况哦~').fill('喝了很多')
  await keepEntry(page)
  await page.goBack()
  await button(page, '确认退出').tap()
  await button(page, 'zor').tap()
  await button(page, '打开宠物资料').tap()
  await expect(page.getByPlaceholder('请输入宠物名')).toHaveValue('团子')
})

test('whoever leaves while a photo is looked at can go on in the cupboard at once', async ({ page, host }) => {
  await startWithCats(page, host)
  await button(page, '囤货').tap()
  await button(page, '添加物品').tap()
  await page.getByRole('menuitem', { name: '拍照录入' }).tap()
  host.faults.add({ path: '/item_inv_pro/upload_file', until: new Promise(() => {}) })
  const chooser = page.waitForEvent('filechooser')
  await button(page, '开始拍照').tap()
  await (await chooser).setFiles('host/stock/photos/kibble.jpg')
  await button(page, '完成').tap()
  await says(page, '上传图片中')
  await button(page, '返回').tap()
  await button(page, '添加物品').tap()
  await expect(page.getByRole('menuitem', { name: '手动录入' })).toBeVisible()
})

test('“back” while an item is saved asks nothing any more once it is', async ({ page, host }) => {
  const { userid } = await startWithCats(page, host)
  await button(page, '囤货').tap()
  await host.post('/item_inv_pro/insert_item_inv', { item_json: tins }, userid)
  await button(page, '刷新').tap()
  await page.locator('.item-card').tap()
  await page.getByLabel('物品名称').fill('鸡肉罐头')
  const answer = host.faults.hold('/item_inv_pro/update_item')
  await button(page, '保存').tap()
  await page.goBack()
  await expect(page.getByText('正在保存，退出后会继续保存')).toBeVisible()
  answer()
  await says(page, '保存成功')
  await expect(page.locator('.item-card')).toContainText('鸡肉罐头')
  await expect(page.getByLabel('物品名称')).toBeHidden()
})
