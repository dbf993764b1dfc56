import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { button, expect, finger, startWith, stored, test } from './fixtures'

/** What zor says, bit by bit, each when the test wants it; the last one ends the answer. */
let says: ((bit?: string) => void)[]
async function write(...bits: (string | undefined)[]) {
  for (const bit of bits) {
    await expect.poll(() => says.length).toBeGreaterThan(0)
    says.shift()!(bit)
  }
}
async function* model(_: unknown, signal?: AbortSignal) {
  signal!.addEventListener('abort', () => says.splice(0).forEach(end => end()))
  for (;;) {
    const bit = await new Promise<string | undefined>(resolve => says.push(resolve))
    if (bit === undefined) return
    yield bit
  }
}
test.use({ household: true, hostOptions: { model } })
test.beforeEach(() => void (says = []))

const field = (page: Page) => page.getByPlaceholder('发送消息或者按住说话')
const answers = (page: Page) => page.locator('.zor .bubble')

async function openZor(page: Page, host: TestHost) {
  const userid = host.signUp()
  await startWith(page, { userid })
  await button(page, 'zor').tap()
  await expect(answers(page)).toContainText('我是zor')
  return userid
}
async function ask(page: Page, text: string) {
  await field(page).fill(text)
  await button(page, '发送').tap()
}

test('an answer is read while it is written, stopped, there after a reload, and gone with its question', async ({
  page,
  host,
}) => {
  const userid = await openZor(page, host)
  await ask(page, '猫咪不爱吃饭怎么办')
  await write('先看**精', '神**。')
  await expect(answers(page).last()).toHaveText('先看精神。')
  await expect(answers(page).last().locator('strong')).toHaveText('精神')
  await button(page, '停止').tap()
  await expect(page.getByText('已终止')).toBeVisible()

  const chooser = page.waitForEvent('filechooser')
  await button(page, '拍照或选图').tap()
  await (await chooser).setFiles('app/public/static/images/cat_happy.png')
  await field(page).fill('那喝水')
  await expect.poll(() => stored(page)).toContain('data:image')
  await page.reload()
  await button(page, 'zor').tap()
  await expect(field(page)).toHaveValue('那喝水')
  await ask(page, '那喝水呢')
  await write('多放几个', '水碗', undefined)
  await expect(button(page, '停止')).toBeHidden()
  await expect(answers(page)).toContainText(['我是zor', '先看精神。', '多放几个水碗'])

  await page.reload()
  await button(page, 'zor').tap()
  await expect(answers(page)).toContainText(['先看精神。', '多放几个水碗'])
  const photo = page.getByRole('button', { name: '查看图片' }).locator('img')
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)

  const held = await finger(page, answers(page).last())
  await page.getByRole('menuitemradio', { name: '删除' }).waitFor()
  await held.lift()
  await page.getByRole('menuitemradio', { name: '删除' }).tap()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await button(page, '删除(1)').tap()
  await button(page, '删除').tap()
  await expect(page.getByText('那喝水呢')).toBeHidden()
  await page.reload()
  await button(page, 'zor').tap()
  await expect(answers(page)).toContainText(['先看精神。'])
  const lastestdate = new Date(host.now).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).replaceAll('-', '')
  const history = '/voveruzore_cat/get_history_conversation_of_voveruzore_cat'
  expect(JSON.stringify(await host.post(history, { lastestdate }, userid))).not.toContain('那喝水呢')
})

test('a mode is changed while an answer is written: it goes on where it belongs', async ({ page, host }) => {
  await openZor(page, host)
  await ask(page, '布丁几岁了')
  await write('三')
  await button(page, '全能管家').tap()
  await page.getByRole('menuitemradio', { name: '智能查询' }).tap()
  await expect(page.getByText('布丁昨天吃了什么，喝了什么？')).toBeVisible()
  await write('岁', undefined)
  await expect(answers(page)).toHaveCount(0)
  await button(page, 'zar').tap()
  await page.getByRole('menuitemradio', { name: /思考/ }).tap()
  await expect(answers(page).last()).toHaveText('三岁')
})

test('whoever reads the newest answer sees its end, however fast it comes', async ({ page, host }) => {
  await openZor(page, host)
  for (const each of ['一', '二', '三', '四']) {
    await ask(page, `第${each}问`)
    await write(`${each}\n\n`.repeat(12), `${each}完`, undefined)
    await expect(answers(page).last().getByText(`${each}完`)).toBeInViewport({ ratio: 1 })
  }
})
