import { brokenTexts } from './brokenTexts'
import { expect, startWith, test } from './fixtures'

test('large type on a small phone is neither cut nor covered', async ({ page, host, context }) => {
  const userid = host.signUp()
  const pet = { petname: '草莓大福奶油泡芙', gender: '女', weight: '4' } as const
  const { new_petid } = await host.post('/account_sys/regist_pet', pet, userid)
  const reminder = { target: { edit_fc: 'cleaning_disinf' }, trigger_type: 'cron', cron_expr: '0 9 * * *' } as const
  await host.post('/daily_data/remind_task/insert', { petid: new_petid, ...reminder }, userid)
  await page.setViewportSize({ width: 320, height: 568 })
  const phone = await context.newCDPSession(page)
  await phone.send('Page.setFontSizes', { fontSizes: { standard: 24 } })
  await startWith(page, { userid, remind_task_support_guide_shown_v1: '1' })

  for (const [path, text] of [
    ['/', '日常记录'],
    ['/pages/settings/settings', '关于我们'],
    ['/pages/pet-manage/pet-manage', '绝育未知'],
    ['/package_daily_data/record-daily/index', '今天'],
    ['/package_daily_data_forms/drink/drink', '在吨水'],
    ['/package_vip/inventory-system/pages/item-add', '商品详情'],
    ['/package_accounting/pages/accounting/accounting', '总支出'],
    ['/package_vip/health-plan/health-plan', '内驱虫计划'],
    ['/package_reminder/pages/remind-list/remind-list', '清洁消毒'],
    ['/package_reminder/pages/remind-edit/remind-edit', '备注'],
    ['/pages/test/vn-picker-test', '选择器'],
  ]) {
    await page.goto(path!)
    await expect(page.getByText(text!).first()).toBeVisible()
    await expect.poll(() => page.evaluate(brokenTexts), path).toEqual([])
  }
})
