import type { Route } from '@playwright/test'
import { cards, keepEntry, startWithCats } from './entering'
import { button, expect, says, signUpWithCats, startWith, test } from './fixtures'

test('a visitor leaves while medicines are saved and goes home: all are written, under the family', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  const days = { gram_weight: -1, production_date: -1, overdue_date: -1, expiration_preday: -1, remind_date: -1 }
  const pills = { itemname: '消炎片', itembigclass: '药品', itemclass: '抗生素', stock_amount: 2, price: 900, ...days }
  await host.post('/item_inv_pro/insert_item_inv', { item_json: pills }, userid)
  await startWith(page, {
    userid: host.visitFamily('13800138000', '13900139000'),
    mainAccountToken: host.signUp('13900139000'),
    familyContext: { family_id: 1, family_name: '我的家庭', role: 'member' },
  })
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

test('a sheet that was closed while it saved gives back what it couldn’t save', async ({ page, host }) => {
  await startWithCats(page, host)
  await page.goto('/package_accounting/pages/accounting/accounting')
  await button(page, '记一笔').tap()
  await page.getByPlaceholder('0.00').fill('12.5')
  let held: Route | undefined
  await page.route('**/ledger_sys/insert_new_record', route => void (held = route), { times: 1 })
  await button(page, '确定').tap()
  await page.goBack()
  await expect(page.getByPlaceholder('0.00')).toBeHidden()
  host.faults.add({
    path: '/ledger_sys/insert_new_record',
    times: 1,
    answer: { body: { code: 500, error_msg: '不行' } },
  })
  await held!.continue()
  await says(page, '这笔账没能保存，重新打开即可继续')
  await button(page, '记一笔').tap()
  await expect(page.getByPlaceholder('0.00')).toHaveValue('12.5')
})

test('whoever left zor while it read of a new cat isn’t sent to its form, and finds it there', async ({ page, host }) => {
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
  const days = { gram_weight: -1, production_date: -1, overdue_date: -1, expiration_preday: -1, remind_date: -1 }
  const tins = { itemname: '罐头', itembigclass: '食物', itemclass: '罐头', stock_amount: 2, price: 900, ...days }
  await host.post('/item_inv_pro/insert_item_inv', { item_json: tins }, userid)
  await button(page, '刷新').tap()
  await page.locator('.item-card').tap()
  await page.getByLabel('物品名称').fill('鸡肉罐头')
  let answer = () => {}
  host.faults.add({ path: '/item_inv_pro/update_item', until: new Promise<void>(resolve => (answer = resolve)) })
  await button(page, '保存').tap()
  await page.goBack()
  await expect(page.getByText('正在保存，退出后会继续保存')).toBeVisible()
  answer()
  await says(page, '保存成功')
  await expect(page.locator('.item-card')).toContainText('鸡肉罐头')
  await expect(page.getByLabel('物品名称')).toBeHidden()
})
