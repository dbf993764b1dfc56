import { expect, startWith, test } from './fixtures'
import { called, inShell } from './shellPhone'

test('inside a shell the app starts as on that phone, and needs no offline worker', async ({ page, host }) => {
  await inShell(page, 'android')
  await startWith(page, { userid: host.signUp() })
  await expect(page.getByText('干饭日记')).toBeVisible()
  await expect.poll(() => called(page, 'SplashScreen.hide')).not.toHaveLength(0)
  expect(await page.evaluate(() => navigator.serviceWorker.getRegistrations())).toHaveLength(0)
})
