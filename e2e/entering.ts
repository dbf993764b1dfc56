/*
 * Works the controls of an entry form the way a finger would. A journey begins with
 * `startWithCats`, whose two names `chooseAllPets` relies on. The pickers for pets, time and
 * region are confirmed before the helper returns, so the next step finds the form in front again;
 * an entry's sheet stays open until `keepEntry`.
 */
import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { button, expect, signUpWithCats, startWith } from './fixtures'

/** What the journeys through the entry forms have in common. */

export const cards = (page: Page) => page.getByRole('article')

/** Starts the app as somebody with two cats. */
export async function startWithCats(page: Page, host: TestHost, things: Record<string, unknown> = {}) {
  const cats = await signUpWithCats(host, '布丁', '年糕')
  await startWith(page, { userid: cats.userid, ...things })
  return cats
}

export async function chooseAllPets(page: Page) {
  await button(page, /^布丁 /)
    .last()
    .tap()
  await button(page, '全部选择').tap()
  await button(page, '确认').tap()
  await expect(page.getByText('布丁、年糕')).toBeVisible()
}

/** "HH:mm" */
export async function chooseTime(page: Page, label: string, time: string) {
  await button(page, label).tap()
  for (const [index, name] of ['小时', '分钟'].entries()) {
    const row = Number(time.split(':')[index])
    const wheel = page.getByRole('listbox', { name })
    await wheel.press('Home')
    // A page is five rows. For 18 o'clock the wheel goes from 0 over 5 and 10 to 15, then 18 % 5 =
    // 3 single steps do the rest.
    for (let at = 5; at <= row; at += 5) await wheel.press('PageDown')
    for (let at = 0; at < row % 5; at++) await wheel.press('ArrowDown')
  }
  await button(page, '确认').tap()
}

export async function choosePhoto(page: Page) {
  // Waits for the chooser before the tap that opens it, or the event could be missed.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '添加图片').dblclick()
  await (await chooser).setFiles('app/public/static/images/cat_happy.png')
}

/** Closes the sheet in which an entry was written. */
export async function keepEntry(page: Page) {
  await page.getByRole('dialog').getByRole('button', { name: '保存' }).tap()
  // An entry that is refused keeps its sheet open, so this fails there and not somewhere later.
  await expect(page.getByRole('dialog')).toBeHidden()
}

/** The first that is found. */
export async function chooseRegion(page: Page, search: string) {
  // Confirms without touching the wheel, which takes the row that the search has put under it.
  await button(page, '所在地区').tap()
  await page.getByPlaceholder('搜索项目...').fill(search)
  await button(page, '确认').tap()
}
