import { startWithCats } from './entering'
import { button, expect, test } from './fixtures'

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
