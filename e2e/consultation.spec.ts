import type { Page } from '@playwright/test'
import { button, drag, expect, startWith, test } from './fixtures'

test.use({
  household: true,
  hostOptions: {
    async *model(messages) {
      yield `先观察：${JSON.stringify(messages.at(-1)!.content)}`
    },
  },
})
const mine = (page: Page) => page.locator('.mine .bubble')
const row = (page: Page, name: string) => page.getByRole('dialog', { name: '问诊记录' }).getByText(name)

async function ask(page: Page, text: string) {
  await page.getByPlaceholder('发送消息或者按住说话').fill(text)
  await button(page, '发送').tap()
  await expect(page.locator('.zor .bubble').last()).toContainText(text)
  await expect(button(page, '停止')).toBeHidden()
}

test('two consultations, one with a report that can be read; the open one comes back when it can’t be deleted', async ({
  page,
  host,
}) => {
  await startWith(page, { userid: host.signUp() })
  await expect(page.getByText('喵~戳戳我')).toBeVisible()
  await button(page, 'AI问诊').tap()
  await expect(page.getByText('喵~戳戳我')).toBeHidden()

  await page.getByRole('radio', { name: '布丁' }).tap()
  await button(page, '下一步').tap()
  await page.getByRole('tab', { name: '生成报告' }).tap()
  await button(page, '生成报告').tap()
  await expect(page.getByRole('radio', { name: '健康报告 PDF' })).toBeChecked()
  // What a browser does with it then is its own matter: some show it in a tab, which would lie over the app.
  page.once('popup', tab => void tab.close())
  const file = page.waitForResponse(answer => answer.headers()['content-type'] === 'application/pdf')
  await button(page, '预览').tap()
  const report = await page.request.fetch((await file).request())
  expect((await report.text()).slice(0, 5)).toBe('%PDF-')
  await button(page, '开始问诊').tap()
  await expect(page.getByText(/^布丁 · 参考报告 \d{4}-/)).toBeVisible()
  await ask(page, '左眼流泪')

  await button(page, '新建问诊').tap()
  await page.getByRole('radio', { name: '年糕' }).tap()
  await button(page, '下一步').tap()
  await button(page, '跳过').tap()
  await ask(page, '不爱喝水')

  await button(page, '问诊记录').tap()
  await row(page, '左眼流泪').tap()
  await expect(mine(page)).toHaveText(['左眼流泪'])

  let refuse!: () => void
  const until = new Promise<void>(resolve => (refuse = resolve))
  const answer = { body: { code: 500, error_code: 500, msg: '稍后再试' } }
  host.faults.add({ path: '/voveruzore_cat/delete_consultation', until, answer })
  await button(page, '问诊记录').tap()
  await drag(page, row(page, '左眼流泪'), -100, 0)
  await button(page, '删除').last().tap()
  await page.getByRole('dialog', { name: '删除记录' }).getByText('删除', { exact: true }).tap()
  await expect(row(page, '左眼流泪')).toBeHidden()
  await button(page, '返回').tap()
  await expect(mine(page)).toHaveText(['不爱喝水'])
  refuse()
  await expect(mine(page)).toHaveText(['左眼流泪'])
})
