/*
 * Saves records one after another through the interface and counts how often the app called the
 * phone's review plugin.
 */
import type { Page } from '@playwright/test'
import { startWithCats } from './entering'
import { button, expect, says, test } from './fixtures'
import { called, inShell } from './shellPhone'

async function writeDown(page: Page, times: number) {
  for (let time = 0; time < times; time++) {
    await button(page, '尿便日记').tap()
    await button(page, '保存').tap()
    await says(page, '已成功保存到记录中')
    // The old form must be gone, or the next round could tap into it.
    await expect(button(page, '保存')).toHaveCount(0)
  }
}
const asked = (page: Page) => called(page, 'InAppReview.requestReview')

test('an iPhone asks for a review after the fifth record, and not after the next one', async ({ page, host }) => {
  // Installed before the app opens, so that `runFor` can fire its timers: a late request would
  // show before the count is checked.
  await page.clock.install()
  await inShell(page, 'ios')
  await startWithCats(page, host)
  await writeDown(page, 4)
  await page.clock.runFor(1000)
  expect(await asked(page)).toHaveLength(0)
  await writeDown(page, 1)
  await expect.poll(() => asked(page)).toHaveLength(1)
  await writeDown(page, 1)
  await page.clock.runFor(1000)
  expect(await asked(page)).toHaveLength(1)
})
