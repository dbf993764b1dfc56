import type { StockFields } from '../api/stock'
import { findSession } from '../host/core/sessions'
import { addStockItem } from '../host/stock'
import { startWithCats } from './entering'
import { arrives, button, expect, test } from './fixtures'

test('left open over night, a form, the account book and its sheet stand on the new day', async ({ page, host }) => {
  await page.clock.install({ time: '2026-12-31T22:00:00+08:00' })
  host.pass(Date.parse('2026-12-31T22:00:00+08:00') - host.now)
  await startWithCats(page, host)
  const night = async () => {
    host.pass(10 * 3600_000)
    await page.clock.fastForward(10 * 3600_000)
  }
  await page.goto('/package_daily_data_forms/pee-poo/pee-poo')
  await expect(button(page, '记录时间 22:00')).toBeVisible()
  await night()
  await expect(button(page, '记录时间 08:00')).toBeVisible()

  await page.clock.setSystemTime('2026-12-31T22:00:00+08:00')
  await page.goto('/package_accounting/pages/accounting/accounting')
  await button(page, '记一笔').tap()
  await expect(page.getByText('12月31日')).toBeVisible()
  await night()
  await expect(page.getByText('1月1日')).toBeVisible()
  await expect(page.getByText('2027年1月')).toBeVisible()
})

test('left open over night, the costs and the reminders tell of the new day', async ({ page, host }) => {
  const evening = Date.parse('2026-12-31T19:00:00+08:00')
  await page.clock.install({ time: evening })
  host.pass(evening - host.now)
  const { userid, petids } = await startWithCats(page, host, { remind_task_support_guide_shown_v1: '1' })
  const petid = petids[0]!
  const pass = async (hours: number) => {
    host.pass(hours * 3600_000)
    await page.clock.fastForward(hours * 3600_000)
  }
  const bath = { edit_fc: 'cleaning_care', cleaning_care_type_list: { 洗澡: '' } } as const
  const daily = { trigger_type: 'cron', cron_expr: '0 20 * * *' } as const
  await host.post('/daily_data/remind_task/insert', { petid, target: bath, ...daily }, userid)
  const tin = addStockItem(host.db, findSession(host.db, host.now, userid)!.userId, host.now, {
    itemname: '罐头',
    itembigclass: '食物',
    itemclass: '罐头',
    stock_amount: 1,
    price: 1200,
  } as StockFields)
  await host.post('/item_inv_pro/use_items', { use_items: [{ item_id: tin.item_id }] }, userid)
  const { result_data_list: using } = await host.post('/item_inv_pro/get_start_using_items', {}, userid)
  await host.post('/item_inv_pro/use_over', { using_id_list: using.map(({ using_id }) => using_id) }, userid)

  await page.goto('/package_vip/cost-msg/cost-msg')
  await page.getByRole('tab', { name: '日账单' }).tap()
  await expect(page.getByText('今日用掉 ¥ 12.00')).toBeVisible()
  await pass(10)
  await expect(page.getByText('今日用掉 ¥ 0.00')).toBeVisible()

  await page.goto('/package_reminder/pages/remind-list/remind-list')
  await page.locator('.remind-row').tap()
  await expect(button(page, '日期 2027.01.01')).toBeVisible()
  await pass(24)
  // It stays what it was opened for, but the next one is due by now.
  await expect(button(page, '日期 2027.01.01')).toBeVisible()
  const ticked = page
    .waitForResponse('**/remind_task/update_record_ts')
    .then(() => arrives(page, '/daily_data/remind_task/get'))
  await button(page, '确认记录').tap()
  await page.getByText('1月1日 周五 20:00').tap()
  await ticked
  await expect(page.getByText('下次：2027-01-02 20:00')).toBeVisible()
  await pass(16)
  await expect(page.getByText('下次：2027-01-03 20:00')).toBeVisible()
})

test('who comes back home or to the log sees what another phone has changed', async ({ page, host }) => {
  const { userid, petids } = await startWithCats(page, host)
  const petid = petids[0]!
  const play = (playname: string) =>
    host.post('/daily_data/playplay', { petid, playname, playtype: '', record_ts: Math.floor(host.now / 1000) }, userid)
  await play('纸箱')
  await button(page, '日志').tap()
  await expect(page.locator('.record-row')).toContainText('纸箱')
  await button(page, '记录').tap()
  await host.post('/account_sys/update_pet_basic_msg', { petid, petname: '小布丁' }, userid)
  await play('逗猫棒')
  await button(page, '日志').tap()
  await expect(page.locator('.record-row').filter({ hasText: '逗猫棒' })).toBeVisible()
  await button(page, '记录').tap()
  await expect(button(page, /小布丁/).first()).toBeVisible()
})
