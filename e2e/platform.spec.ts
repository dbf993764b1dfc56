/*
 * Checks that the root address shows exactly one page view.
 */
import { expect, test } from './fixtures'

test('the app opens at its entry', async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('.page-view')).toHaveCount(1)
})
