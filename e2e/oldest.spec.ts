/*
 * Tests how the app behaves in old browsers by deleting newer functions before its scripts run.
 * Without `findLast` it must explain itself instead of starting. Without a longer list of
 * functions the main tabs still have to work, and no uncaught error may appear.
 */
import { button, expect, startWith, test } from './fixtures'
import { called, inShell } from './shellPhone'

test('a browser that is too old says so, and in a shell nothing lies over it', async ({ page }) => {
  await page.addInitScript(() => Reflect.deleteProperty(Array.prototype, 'findLast'))
  await page.goto('/')
  await expect(page.getByText('这里的浏览器太旧了')).toBeVisible()
  await inShell(page, 'android')
  await page.reload()
  // The splash screen would cover the explanation in a shell, so it has to be hidden even though
  // the app doesn't start.
  await expect.poll(() => called(page, 'SplashScreen.hide')).toHaveLength(1)
})

test.describe('the oldest browser that will do', () => {
  test.use({ household: true })

  test('shows home, the log, the cupboard and zor', async ({ page, host }) => {
    const faults: Error[] = []
    // Registered before the first page loads, so errors during the start count as well.
    page.on('pageerror', fault => faults.push(fault))
    await page.addInitScript(() => {
      for (const name of ['toSorted', 'toReversed', 'toSpliced', 'with']) Reflect.deleteProperty(Array.prototype, name)
      for (const name of ['any', 'timeout']) Reflect.deleteProperty(AbortSignal, name)
      // `groupBy` belongs to Object and `withResolvers` to Promise. Deleting a property that isn't
      // there does no harm, so both names are tried on both.
      for (const name of ['groupBy', 'withResolvers']) {
        Reflect.deleteProperty(Object, name)
        Reflect.deleteProperty(Promise, name)
      }
      for (const name of ['requestIdleCallback', 'scheduler', 'Iterator']) Reflect.deleteProperty(window, name)
    })
    await startWith(page, { userid: host.signUp() })
    await expect(page.getByLabel('编辑布丁的档案')).toBeVisible()
    await button(page, '日志').tap()
    await expect(page.getByText('今天').first()).toBeVisible()
    await button(page, '囤货').tap()
    await expect(page.locator('.item-card').first()).toBeVisible()
    await button(page, 'zor').tap()
    await expect(page.getByPlaceholder('发送消息或者按住说话')).toBeVisible()
    expect(faults).toEqual([])
  })
})
