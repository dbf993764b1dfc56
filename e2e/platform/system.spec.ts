import { expect, start, test } from './onStage'

test('the app knows its frame, its insets and where it runs', async ({ page }) => {
  await page.setViewportSize({ width: 1200, height: 800 })
  await start(page)
  await page.addStyleTag({ content: ':root { --inset-top: 47px !important; --inset-bottom: 34px !important }' })
  expect(await page.evaluate(() => window.stage.systemInfo())).toMatchObject({
    platform: 'web',
    windowWidth: 390,
    windowHeight: 800,
    statusBarHeight: 47,
    safeAreaInsets: { top: 47, bottom: 34 },
    safeArea: { bottom: 766 },
  })
})

test('what opens outside opens beside the app and can’t reach into it', async ({ page }) => {
  await start(page)
  const popup = page.waitForEvent('popup')
  expect(await page.evaluate(() => window.stage.openOutside('/tabiro/user-agreement'))).toBe(true)
  expect(await (await popup).evaluate(() => window.opener)).toBeNull()
})

test('the app hears that it goes and comes back', async ({ page }) => {
  await start(page, '/pages/a?id=1')
  const log = await page.evaluate(async () => {
    const { log } = window.stage
    log.length = 0
    for (const state of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
      await new Promise(resolve => setTimeout(resolve))
    }
    return log
  })
  expect(log).toEqual(['app hide', 'a hide', 'app show', 'a show'])
})
