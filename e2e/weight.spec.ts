import { startWithCats } from './entering'
import { arrives, button, expect, says, test } from './fixtures'

test('a weighing goes into the curve, the numbers and the card of its pet, and no other', async ({ page, host }) => {
  const { petids } = await startWithCats(page, host)
  host.faults.add({ path: '/daily_data/get_weight_record', times: 1, delay: 2000 })
  await page.getByRole('button', { name: '体重', exact: true }).tap()
  await button(page, '记录体重').tap()
  await button(page, '保存').tap()
  await says(page, '请输入大于0的一位小数')
  await page.getByPlaceholder('请输入体重').fill('4.56')
  await expect(page.getByText('暂无体重记录'), 'the curve comes while it is typed').toBeVisible()
  await button(page, '保存').dblclick()
  await says(page, '已保存')
  await expect(page.getByText('当前体重')).toHaveText('当前体重4.6kg')
  expect(host.db.all('SELECT petid, content FROM record')).toEqual([{ petid: petids[0], content: '4.6' }])

  // The first pet's answer comes last.
  await page.getByRole('tab', { name: '近7天' }).tap()
  const answer = host.faults.hold('/daily_data/get_weight_record')
  await page.getByRole('tab', { name: '近3个月' }).tap()
  await button(page, /^布丁 /).tap()
  await page.getByRole('listbox').press('End')
  await button(page, '确认').tap()
  await expect(page.getByText('暂无体重记录')).toBeVisible()
  const late = arrives(page, '/get_weight_record')
  answer()
  await late
  await expect(page.getByText('暂无体重记录')).toBeVisible()
  await button(page, '返回').tap()
  await expect(page.getByText('4.6kg')).toHaveCount(0)
})
