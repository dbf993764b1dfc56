/*
 * Opens five lists one after another while the host refuses the request behind each, then lifts
 * the fault and taps retry. The host's own message must be shown first, and the expected text of
 * the list afterwards.
 */
import { button, expect, startWith, test } from './fixtures'

const lists = [
  ['/package_accounting/pages/vuzurezo/tickets', '/voveruzore_cat/assistant/get_u_advice', '没有更多了'],
  ['/pages/special-offers/special-offers', '/push_msg/get_push_data_for_users', '没有更多了'],
  ['/package_accounting/pages/accounting/accounting', '/ledger_sys/search_record', '没有更多了'],
  ['/pages/task/task', '/daily_data/get_available_tasks', '每日任务'],
  ['/', '/voveruzore_cat/get_consultations', '暂无问诊记录'],
] as const

test.use({ household: true })
test('a list that the host refuses says why, and comes when it is asked for again', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  for (const [address, path, row] of lists) {
    // The path is part of the message, so an alert left from the list before can't pass for this
    // one.
    const why = `${path}维护到八点`
    host.faults.add({ path, answer: { body: { code: 400, error_code: 400, msg: why } } })
    await page.goto(address)
    // The consultations have no address of their own here and are reached by taps from home.
    if (address === '/') {
      await button(page, 'AI问诊').tap()
      await page.getByLabel('新建问诊').getByLabel('返回').tap()
      await button(page, '问诊记录').tap()
    }
    await expect(page.getByRole('alert').getByText(why)).toBeVisible()
    host.faults.clear()
    await button(page, '重试').tap()
    await expect(page.getByText(row)).toBeVisible()
  }
})
