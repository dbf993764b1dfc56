/*
 * Two browser tests of the bookkeeping chat, run against a test host whose answers can be made to
 * fail through `host.faults`. A sentence typed into the chat becomes ledger entries, and the tests
 * compare what the page shows with the rows in the host's database. They go through sending again,
 * editing, deleting, reloading and a failed monthly sum. A fault stays in force until it is
 * cleared or its `times` are used up, so its place among the steps matters.
 */
import type { Page } from '@playwright/test'
import { button, drag, expect, says, signUpWithCats, startWith, test } from './fixtures'

const READ = '/voveruzore_cat/parse_text2ledger'

async function openZor(page: Page) {
  await button(page, 'zor').tap()
  await button(page, '全能管家').tap()
  await page.getByRole('menuitemradio', { name: /记账管理/ }).tap()
}
async function tell(page: Page, text: string) {
  await page.getByPlaceholder(/发送消息/).fill(text)
  await button(page, '发送').tap()
}
const entry = (page: Page, name: RegExp) => page.locator('.zor').getByRole('button', { name })

test('what is told to zor is in the book, once, however slow the network; what changes there changes here', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid })
  await openZor(page)
  // The browser itself sends it again when a connection breaks, and then the person does.
  host.faults.add({ path: READ, loseAnswer: true })
  // The host has handled this message although its answer was lost, so the rows may already be
  // there when the person sends it again.
  await tell(page, '餐盒66，纯净水30')
  await expect(button(page, '重新发送')).toBeVisible()
  host.faults.clear()
  await button(page, '重新发送').tap()
  await expect(entry(page, /纯净水/)).toContainText('-30.00')
  const amounts = () => host.db.all<{ amount: number }>('SELECT amount FROM ledger_entry ORDER BY id')
  // Amounts are kept in hundredths: 66 becomes 6600 and 30 becomes 3000. Two rows and no more
  // prove that the repeated message was not booked twice.
  expect(amounts().map(({ amount }) => amount)).toEqual([6600, 3000])

  await entry(page, /餐盒/).tap()
  await page.getByPlaceholder('0.00').fill('68')
  await button(page, '保存').tap()
  await expect(entry(page, /餐盒/)).toContainText('-68.00')
  await drag(page, entry(page, /纯净水/), -150, 0)
  await page.locator('.entry-row', { hasText: '纯净水' }).getByRole('button', { name: '删除' }).tap()
  await page.getByRole('dialog', { name: '删除记录' }).getByRole('button', { name: '删除' }).tap()
  await expect(page.locator('.gone')).toContainText('纯净水')
  // The edit changed the existing row to 6800 instead of adding one, and the deleted 3000 has left
  // the table.
  expect(amounts()).toEqual([{ amount: 6800 }])

  await page.reload()
  await openZor(page)
  await expect(page.locator('.gone')).toContainText('纯净水')

  // On another phone, the last one goes, too.
  await button(page, '收起').tap()
  const { result_data } = await host.post('/ledger_sys/search_record', { search_params: {} }, userid)
  await host.post('/ledger_sys/del_record', { del_datalist: result_data }, userid)
  await button(page, 'zor').tap()
  // The first entry was deleted in the chat, the second straight at the host, so the chat has to
  // learn of the second by asking.
  await expect(page.locator('.gone')).toHaveCount(2)
})

test('a sum that can’t be had says so, never zero, and comes with the next try', async ({ page, host }) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid })
  await openZor(page)
  await tell(page, '猫粮239')
  await expect(entry(page, /猫粮/)).toBeVisible()
  host.faults.add({ path: '/ledger_sys/search_month_stat', answer: { status: 500, body: '' }, times: 1 })
  await tell(page, '这个月花了多少？')
  await says(page, '加载失败')
  // A sum that failed must not be shown as nothing spent. The fault holds for one request, so the
  // tap below gets the real 239.00.
  await expect(page.getByText('0.00')).toHaveCount(0)
  await button(page, '点击查看查询结果').tap()
  await expect(page.getByText('¥ 239.00').first()).toBeVisible()
  await button(page, /^食品 100/).tap()
  await expect(page.getByRole('dialog').getByText('本期支出合计')).toBeVisible()
})
