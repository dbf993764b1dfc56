import type { Page } from '@playwright/test'
import { expect, finger, test } from './fixtures'

// The gallery shows every component as pages use it.
test.beforeEach(async ({ page }) => {
  await page.goto('/pages/test/vn-picker-test')
})
const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

test('a toast belongs to its page, and the newest stands', async ({ page }) => {
  const toast = page.getByRole('status')
  await tap(page, '正在保存')
  await tap(page, '添加成功')
  await expect(toast.getByText('添加成功')).toBeVisible()
  await expect(toast.getByText('正在保存')).toBeHidden()

  await tap(page, '正在保存')
  await tap(page, '再开一页')
  await expect(page.locator('.qy-page')).toHaveCount(2)
  await expect(toast.getByText('正在保存')).toBeHidden()
  await page.goBack()
  await expect(page.locator('.qy-page')).toHaveCount(1)
  await expect(toast.getByText('正在保存')).toBeVisible()
  await tap(page, '保存好了')
  await expect(toast.getByText('正在保存')).toBeHidden()
})

test('a dialog opened again while it closes stays open, and "back" closes it alone', async ({ page }) => {
  const dialog = page.getByRole('dialog', { name: '删除记录' })
  await tap(page, '提问')
  await expect(dialog).toBeFocused()
  // An input method drops its syllables with the same key.
  await dialog.dispatchEvent('keydown', { key: 'Escape', isComposing: true })
  await expect(dialog).toBeVisible()
  await page.evaluate(() => {
    const button = (text: string) => [...document.querySelectorAll('button')].find(each => each.textContent === text)!
    button('取消').click()
    setTimeout(() => button('提问').click(), 50)
  })
  // It hears of nothing before it has come in for good.
  await dialog.getByRole('button', { name: '取消' }).click({ trial: true })

  await page.goBack()
  await expect(dialog).toBeHidden()
  await expect(page.getByRole('button', { name: '提问', exact: true })).toBeFocused()
  await tap(page, '长文字')
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog', { name: '领取成功' })).toBeVisible()
})

test('an input method composes undisturbed, and its result is put right', async ({ page, context }) => {
  const keyboard = await context.newCDPSession(page)
  const compose = (text: string) =>
    keyboard.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })

  const name = page.getByRole('textbox', { name: '名字' })
  await name.fill('一二三四五六七八九十')
  await name.press('End')
  await compose('tuan tuan')
  await expect(name).toHaveValue('一二三四五六七八九十tuan tuan')
  await keyboard.send('Input.insertText', { text: '团团圆圆' })
  await expect(name).toHaveValue('一二三四五六七八九十团团')

  // What is cleaned away leaves the old value, and the field has to show that too.
  const days = page.getByRole('textbox', { name: '临期提醒' })
  await days.press('End')
  await days.pressSequentially('x')
  await expect(days).toHaveValue('7')
})

test('what a row offers is there for who doesn’t swipe, too', async ({ page }) => {
  const row = page.getByText('向左滑动')
  const remove = page.getByRole('button', { name: '删除 向左滑动' })
  // A tap that still falls on the row is tried again after some scrolling, which closes it.
  const isOpen = () => expect.poll(async () => (await row.boundingBox())!.x).toBeLessThan(-80)
  const held = await finger(page, row)
  await isOpen()
  await held.lift()
  // The tap with which the finger was lifted opened nothing and closed nothing.
  await expect(page.getByRole('status').getByText('打开')).toBeHidden()
  await isOpen()
  await remove.tap()
  await expect(page.getByRole('status').getByText('删除')).toBeVisible()

  await row.click({ button: 'right' })
  await isOpen()
  await page.getByRole('button', { name: '编辑 向左滑动' }).click()
  await expect(page.getByRole('status').getByText('编辑')).toBeVisible()
})

test('a picture that can’t be loaded leaves a stand-in', async ({ page }) => {
  await expect(page.locator('img.picture').nth(1)).toHaveAttribute('src', /noImage/)
  await expect(page.locator('img.picture').first()).toHaveAttribute('src', /cat_happy/)
})

test('the guide lets a tap through to what it shows, and nothing else', async ({ page }) => {
  const guide = page.getByText('从这里开始')
  await tap(page, '开始引导')
  await expect(guide).toBeVisible()
  const toasts = (await page.getByRole('button', { name: '添加成功' }).boundingBox())!
  await page.mouse.click(toasts.x + 20, toasts.y + 20)
  await expect(guide).toBeHidden()
  await expect(page.getByRole('status').getByText('添加成功')).toBeHidden()

  await tap(page, '开始引导')
  const target = (await page.getByRole('button', { name: '记一笔' }).first().boundingBox())!
  await page.mouse.click(target.x + 20, target.y + 20)
  await expect(page.getByRole('status').getByText('记下来了')).toBeVisible()
})

test('a page says when its end comes near, and reloads when pulled down', async ({ page }) => {
  // Beside the talk, which scrolls by itself.
  await page.mouse.move(4, 400)
  await expect(async () => {
    await page.mouse.wheel(0, 3000)
    await expect(page.getByText('第 24 条')).toBeInViewport({ timeout: 300 })
  }).toPass()

  await page.locator('.area').evaluate(area => area.scrollTo(0, 0))
  const refreshing = page.getByAltText('正在刷新')
  await page.mouse.move(180, 120)
  await page.mouse.down()
  await page.mouse.move(180, 160, { steps: 4 })
  await page.mouse.up()
  await expect(refreshing).toBeHidden()
  await page.mouse.move(180, 120)
  await page.mouse.down()
  await page.mouse.move(180, 420, { steps: 8 })
  await page.mouse.up()
  await expect(refreshing).toBeVisible()
  await expect(refreshing).toBeHidden()
})
