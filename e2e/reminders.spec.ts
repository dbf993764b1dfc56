import type { Page } from '@playwright/test'
import type { BodyOf } from '../api'
import type { TestHost } from '../host/testing'
import { chooseTime, startWithCats } from './entering'
import { button, drag, expect, says, startWith, test } from './fixtures'

const LIST = '/package_reminder/pages/remind-list/remind-list'
const MINUTE = 60_000
/** The guide opens by itself on the first visit alone. */
const visited = { remind_task_support_guide_shown_v1: '1' }

const row = (page: Page, text: string) => page.locator('.remind-row').filter({ hasText: text })
const tab = (page: Page, name: string) => page.getByRole('tab', { name }).tap()
const records = (host: TestHost) => host.db.all('SELECT name FROM record')

type Rule = Pick<BodyOf<'/daily_data/remind_task/insert'>, 'trigger_type' | 'cron_expr' | 'end_ts'>
const inAMinute = (host: TestHost): Rule => ({ trigger_type: 'once', end_ts: Math.ceil(host.now / 1000) + 60 })
const remind = (host: TestHost, userid: string, petid: number, rule: Rule) =>
  host.post(
    '/daily_data/remind_task/insert',
    { petid, target: { edit_fc: 'cleaning_care', cleaning_care_type_list: { 洗澡: '' } }, ...rule },
    userid,
  )

async function complete(page: Page, text: string) {
  await row(page, text).tap()
  await button(page, '确认记录').tap()
}

test('a bath that is due shows on home; one tap writes it down and it is done', async ({ page, host }) => {
  const { userid, petids } = await startWithCats(page, host, visited)
  await remind(host, userid, petids[0]!, inAMinute(host))
  host.pass(2 * MINUTE)
  await page.reload()
  await expect(page.getByRole('img', { name: '有逾期提醒' })).toBeVisible()

  await button(page, /提醒$/).tap()
  await complete(page, '未完成')
  await says(page, '已完成')
  await expect(row(page, '洗澡')).toBeHidden()
  await tab(page, '今日已完成')
  await expect(row(page, '完成：')).toContainText('洗澡')

  await button(page, '返回').tap()
  await expect(page.getByRole('img', { name: '有逾期提醒' })).toBeHidden()
  await button(page, '日志').tap()
  await expect(page.locator('.record-row')).toContainText('洗澡')
})

test('who gives what was given already reads it first, and may write that down, too', async ({
  page,
  host,
  browser,
}) => {
  const { userid, petids } = await startWithCats(page, host, visited)
  // Since yesterday, and last two hours ago.
  const hour = new Date(host.now + 6 * 60 * MINUTE).getUTCHours()
  host.pass(-24 * 60 * MINUTE)
  await remind(host, userid, petids[0]!, { trigger_type: 'cron', cron_expr: `0 ${hour} * * *` })
  host.pass(24 * 60 * MINUTE)
  const other = await browser.newPage({ baseURL: host.url, hasTouch: true, serviceWorkers: 'block' })
  await startWith(other, { userid, ...visited })
  for (const phone of [page, other]) {
    await phone.goto(LIST)
    await row(phone, '未完成').tap()
  }
  await button(page, '确认记录').tap()
  await says(page, '已完成')
  await button(other, '确认记录').tap()
  await says(other, '该提醒已完成或有改动')
  expect(records(host)).toHaveLength(1)
  await button(other, '确认记录').tap()
  await says(other, '已记录，提醒照旧')

  await expect(row(page, '洗澡')).not.toContainText('未完成')
  await row(page, '洗澡').tap()
  await says(page, '今日已完成')
  await other.close()
})

test('whoever did it early is asked before they do it again, and nobody about a reminder that they just made', async ({
  page,
  host,
}) => {
  const evening = Date.parse('2026-12-31T23:00:00+08:00')
  await page.clock.install({ time: evening })
  host.pass(evening - host.now - 22 * 60 * MINUTE)
  const { userid, petids } = await startWithCats(page, host, visited)
  const at = (hour: number) => ({ trigger_type: 'cron', cron_expr: `0 ${hour} * * *` }) as const
  const look = { petid: petids[0]!, target: { edit_fc: 'pupuniao' }, ...at(1) } as const
  await host.post('/daily_data/remind_task/insert', look, userid)
  host.pass(22 * 60 * MINUTE)
  await remind(host, userid, petids[0]!, at(22))
  await page.goto(LIST)
  await complete(page, '洗澡')
  await says(page, '已记录，提醒照旧')
  await complete(page, '尿便')
  await says(page, '已完成')

  host.pass(70 * MINUTE)
  await page.clock.fastForward(70 * MINUTE)
  await page.reload()
  await complete(page, '尿便')
  await says(page, '该提醒已完成或有改动')
  expect(records(host)).toHaveLength(2)
})

test('the record is written and the host refuses the rest: that is read, and nothing is written twice', async ({
  page,
  host,
}) => {
  const { userid, petids } = await startWithCats(page, host, visited)
  await remind(host, userid, petids[0]!, inAMinute(host))
  host.faults.add({
    path: '/daily_data/remind_task/delete',
    answer: { body: { code: 500, msg: '系统繁忙' } },
    times: 1,
  })
  await page.goto(LIST)
  await complete(page, '洗澡')
  await says(page, '已记录，但删除提醒失败：系统繁忙')
  await expect(row(page, '洗澡')).toBeHidden()
  await page.reload()
  await expect(page.getByText('暂无提醒')).toBeVisible()
  await expect(button(page, '新增提醒（0/36）')).toBeVisible()
  expect(records(host)).toHaveLength(1)
})

test('closed before the answer, what was written for a reminder stands in its own sheet and settles it, once', async ({
  page,
  host,
}) => {
  const { userid, petids } = await startWithCats(page, host, visited)
  for (const notes of ['早上那片', '晚上那片']) {
    const look = { petid: petids[0]!, target: { edit_fc: 'pupuniao' }, notes, ...inAMinute(host) } as const
    await host.post('/daily_data/remind_task/insert', look, userid)
  }
  await page.goto(LIST)
  const notes = page.getByPlaceholder('可以记录一下详细情况哦~')
  await row(page, '早上那片').tap()
  await notes.fill('有点软')
  host.faults.add({ path: '/daily_data/pupuniao_input', loseAnswer: true })
  await button(page, '确认记录').tap()
  await expect.poll(() => records(host)).toHaveLength(1)
  await page.reload()
  host.faults.clear()
  await row(page, '晚上那片').tap()
  await expect(notes).toHaveValue('')
  await page.reload()
  await row(page, '早上那片').tap()
  await expect(notes).toHaveValue('有点软')
  await button(page, '确认记录').tap()
  await expect(row(page, '早上那片')).toBeHidden()
  expect(records(host)).toHaveLength(1)
})

test('a reminder says when it will ring while it is chosen; it can be changed and deleted', async ({ page, host }) => {
  await startWithCats(page, host)
  await page.goto(LIST)
  await expect(page.getByText('这里还收不到推送')).toBeVisible()
  await page.keyboard.press('Escape')
  await button(page, '新增提醒（0/36）').tap()
  const words = page.locator('.bubble')
  await page.getByRole('radio', { name: '年糕' }).tap()
  await page.getByRole('radio', { name: '清洁' }).tap()
  await button(page, '换猫砂').tap()
  await tab(page, '每周')
  await expect(words).toContainText('选一下星期几')
  await expect(button(page, '保存')).toBeDisabled()
  for (const day of ['一', '二', '三', '四', '五', '六', '日']) await button(page, day).tap()
  await chooseTime(page, '时间', '00:00')
  await expect(words).toContainText(/明天 00:00\s*以后每天都响/)
  await page.getByLabel('备注').fill('新的那袋')
  await button(page, '保存').tap()
  await expect(row(page, '换猫砂')).toContainText('年糕 · 周一二三四五六日 00:00')

  await drag(page, row(page, '换猫砂'), -200, 0)
  await button(page, '编辑').tap()
  await tab(page, '每隔几天')
  await expect(words).toContainText('明天 00:00')
  await button(page, '保存').tap()
  await expect(row(page, '新的那袋')).toContainText('每隔1天（次日）00:00')

  await drag(page, row(page, '换猫砂'), -200, 0)
  await button(page, '删除').tap()
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).tap()
  await says(page, '已删除')
  await expect(page.getByText('暂无提醒')).toBeVisible()
})

test('a sheet opened in the evening and confirmed in the morning says which of both it was for', async ({
  page,
  host,
}) => {
  const evening = Date.parse('2026-12-31T20:30:00+08:00')
  await page.clock.install({ time: evening })
  host.pass(evening - host.now - 24 * 60 * MINUTE)
  const { userid, petids } = await startWithCats(page, host, visited)
  const twice = { trigger_type: 'cron', cron_expr: '0 8,20 * * *' } as const
  const look = { petid: petids[0]!, target: { edit_fc: 'pupuniao' }, ...twice } as const
  await host.post('/daily_data/remind_task/insert', look, userid)
  const pass = async (minutes: number) => {
    host.pass(minutes * MINUTE)
    await page.clock.fastForward(minutes * MINUTE)
  }
  host.pass(24 * 60 * MINUTE)
  await page.goto(LIST)
  await row(page, '未完成').tap()
  await expect(button(page, '确认记录')).toBeVisible()
  await pass(13 * 60)
  await expect(button(page, '日期 2026.12.31')).toBeVisible()
  await button(page, '确认记录').tap()
  await page.getByText('12月31日 周四 20:00').tap()
  await says(page, '已记录，提醒照旧')
  await expect(row(page, '未完成')).toBeVisible()
})
