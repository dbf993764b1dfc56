/*
 * Works the picker's sheet by touch, keys and an input method, and reads the outcome from the
 * gallery row that opened it. A test usually taps a row, acts in the sheet, confirms, and then
 * compares the row's text. `isUp` comes first where a gesture or key would go astray while the
 * sheet is still sliding.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

// The gallery shows a row for each case of the picker, and in it what the picker answered.
const row = (page: Page, name: string) =>
  page
    .locator('.qy-option-card')
    .filter({ has: page.getByText(name, { exact: true }) })
    .last()
const sheet = (page: Page) => page.getByRole('dialog')
const confirm = (page: Page) => sheet(page).getByRole('button', { name: '确认' })
/** It has slid in, and can be touched. */
const isUp = (page: Page) => confirm(page).tap({ trial: true })

test.beforeEach(({ page }) => page.goto('/pages/test/vn-picker-test'))

/** A finger that lets go while it still moves. */
async function fling(page: Page, name: string, distance: number) {
  // The stroke is centred on the wheel: a distance of -200 starts 100 pixels below the middle and
  // ends 100 above it.
  const box = (await page.getByRole('listbox', { name }).boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2 - distance / 2]
  // Playwright's touchscreen can just tap, so the drag goes through Chromium's own protocol.
  const touch = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints })
  const moves = [1, 2, 3, 4, 5, 6].map(step => ({ x, y: y + (distance * step) / 6 }))
  // The events are sent in order without waiting for each reply. A pause before the end would take
  // away the speed that keeps the wheel turning.
  await Promise.all([send('touchStart', { x, y }), ...moves.map(point => send('touchMove', point)), send('touchEnd')])
}

test('a confirm while the wheel still turns takes the row where it would stop', async ({ page }) => {
  await row(page, '单选 · 5000 项').tap()
  await isUp(page)
  await fling(page, '选择选项', -200)
  // Read before the confirm, while the wheel turns: the selected row already is the one where it
  // will stop.
  const heading = await sheet(page).locator('[aria-selected=true]').getAttribute('aria-posinset')
  await confirm(page).tap()
  // Without a lower bound, a wheel that never moved could satisfy the last check as well.
  expect(Number(heading)).toBeGreaterThan(2504)
  await expect(row(page, '单选 · 5000 项')).toContainText(`选项 ${heading}`)
})

test('the day follows the month, by keys and by a tap on a row', async ({ page }) => {
  await row(page, '日期').tap()
  // The day becomes 29, the end of February in a leap year. 2025 isn't one, so the tap on that
  // year brings it down to 28.
  await sheet(page).getByRole('listbox', { name: '月份' }).press('ArrowDown')
  await expect(sheet(page).getByRole('option', { name: '29日', selected: true })).toBeVisible()
  await sheet(page).getByRole('option', { name: '2025年' }).tap()
  await confirm(page).tap()
  await expect(row(page, '日期')).toContainText('2025-02-28')
})

test('what was only searched for is no tag; a cancelled choice is forgotten', async ({ page }) => {
  const vaccines = row(page, '标签')
  await vaccines.tap()
  await sheet(page).getByRole('textbox').fill('猫三')
  await sheet(page).getByText('猫三联').tap()
  await confirm(page).tap()
  // The anchor at the end matters: the searched 猫三 would show up after the tag if it had been
  // taken for one.
  await expect(vaccines).toContainText(/猫三联$/)

  await vaccines.tap()
  await sheet(page).getByText('狂犬疫苗').tap()
  // Going back closes the sheet without a confirm, so the second tag must be gone from the row and
  // from the reopened sheet.
  await page.goBack()
  await expect(sheet(page)).toBeHidden()
  await expect(vaccines).toContainText(/猫三联$/)
  await vaccines.tap()
  await expect(sheet(page).getByRole('checkbox', { name: '狂犬疫苗' })).not.toBeChecked()
})

test('a sheet reopened while it closes stays open', async ({ page }) => {
  await row(page, '时间').tap()
  await isUp(page)
  await page.keyboard.press('Escape')
  await row(page, '时间').tap()
  // If the first closing still ran to its end, it would take the reopened sheet away and this tap
  // would find no button.
  await confirm(page).tap()
  await expect(sheet(page)).toBeHidden()
})

test('the second tap of a double tap, however slow, stays with the sheet that the first one closed', async ({
  page,
}) => {
  await page.clock.install()
  await row(page, '单选').tap()
  await isUp(page)
  // Measured while the button stands still, because the later taps must hit the same spot after it
  // has gone.
  const { x, y, width, height } = (await confirm(page).boundingBox())!
  await page.clock.pauseAt(Date.now() + 1000)
  // On the page's paused clock the taps fall at 0, 100 and 350 milliseconds.
  for (const gap of [100, 250, 0]) {
    await page.touchscreen.tap(x + width / 2, y + height / 2)
    await page.clock.runFor(gap)
  }
  await expect(sheet(page)).toBeHidden()
  // The tab bar's middle lies below the button.
  await expect(page.getByText('喵～')).toBeHidden({ timeout: 1 })
})

test('a text is left alone while an input method composes it', async ({ page }) => {
  await row(page, '搜索单选').tap()
  const field = sheet(page).getByRole('textbox')
  await field.focus()
  const keyboard = await page.context().newCDPSession(page)
  // Leaves "cao" in the field uncommitted. 香蕉 must stay listed, and the list may narrow to 草莓 once
  // 草 is inserted.
  await keyboard.send('Input.imeSetComposition', { text: 'cao', selectionStart: 3, selectionEnd: 3 })
  await expect(sheet(page).getByRole('option', { name: '香蕉' })).toBeVisible()
  await keyboard.send('Input.insertText', { text: '草' })
  await expect(sheet(page).getByRole('option')).toHaveText(['草莓'])
})
