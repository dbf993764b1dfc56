import type { Page } from '@playwright/test'
import { expect, log, start, started, test } from './onStage'

const open = (page: Page, url: string) => page.evaluate(url => window.stage.navigateTo(url), url)

/** The pages that are open, and a browser history that agrees with them. */
async function expectPages(page: Page, ...urls: string[]) {
  const found = () =>
    page.evaluate(() => ({
      urls: window.stage.openPages.value.map(each => each.url.replace('/pages/', '')),
      depth: (history.state as { depth: number }).depth,
      path: location.pathname + location.search,
    }))
  const path = `/pages/${urls.at(-1)!.split('?')[0]}`
  await expect.poll(found).toEqual({ urls, depth: urls.length, path })
}

test('a page hears its life in order', async ({ page }) => {
  expect(await start(page)).toEqual([
    'app launch {"path":"/","query":{}}',
    'app show',
    'home load {}',
    'home show',
    'home ready',
    'started',
  ])
  expect(await open(page, '/pages/a?name=%E5%92%AA%2525&x=')).toBe(true)
  expect(await log(page)).toEqual(['a load {"name":"咪%25","x":""}', 'a show', 'home hide', 'a ready'])
  expect(await page.evaluate(() => window.stage.navigateBack())).toBe(true)
  expect(await log(page)).toEqual(['home show', 'a unload'])
  expect(await page.evaluate(() => window.stage.navigateBack())).toBe(false)
  expect(await open(page, '/pages/nowhere')).toBe(false)
  expect(await open(page, '/pages/A')).toBe(false)
  expect(await log(page)).toEqual([])
})

test('the browser’s back takes what lies on top, page by page, and then leaves', async ({ page }) => {
  await page.goto('about:blank')
  await start(page)
  await open(page, '/pages/a?id=1')
  await open(page, '/pages/b')
  await page.evaluate(() => {
    window.stage.openOverlay(() => void window.stage.log.push('overlay closed'))
  })
  await expect.poll(() => page.evaluate(() => history.state.depth)).toBe(4)
  await log(page)

  await page.goBack()
  expect(await log(page)).toEqual(['overlay closed'])
  await expectPages(page, 'home', 'a?id=1', 'b')
  await page.goBack()
  await expectPages(page, 'home', 'a?id=1')
  await page.goForward()
  await expectPages(page, 'home', 'a?id=1')
  await page.goBack()
  await expectPages(page, 'home')
  await page.goBack()
  expect(page.url()).toBe('about:blank')
})

test('a page that wants to stay stays, and one long way back closes several', async ({ page }) => {
  await start(page)
  for (const url of ['/pages/a', '/pages/b', '/pages/a?stay=1']) await open(page, url)
  await page.goBack()
  await expectPages(page, 'home', 'a', 'b', 'a?stay=1')
  expect(await page.evaluate(() => window.stage.navigateBack())).toBe(true)
  await expectPages(page, 'home', 'a', 'b')
  await page.evaluate(() => history.go(-2))
  await expectPages(page, 'home')
})

test('history follows however quickly pages come and go', async ({ page }) => {
  await start(page)
  for (const url of ['/pages/a', '/pages/b']) await open(page, url)
  await page.evaluate(async () => {
    const { navigateBack, navigateTo, redirectTo } = window.stage
    await navigateBack()
    await navigateTo('/pages/b?n=2')
    await navigateBack(2)
    await navigateTo('/pages/a?n=3')
    await redirectTo('/pages/b?n=4')
  })
  await expectPages(page, 'home', 'b?n=4')
  await page.goBack()
  await expectPages(page, 'home')

  await open(page, '/pages/a')
  await page.evaluate(() => {
    history.back()
    void window.stage.navigateTo('/pages/b')
  })
  await expect.poll(() => page.evaluate(() => history.state.depth === window.stage.openPages.value.length)).toBe(true)
})

test('a reload opens the page that was on top, with its arguments, and “back” leads home from there', async ({
  page,
}) => {
  await page.goto('about:blank')
  await start(page)
  await open(page, '/pages/a')
  await open(page, '/pages/b?petid=7&name=%E5%92%AA')
  await expectPages(page, 'home', 'a', 'b?petid=7&name=%E5%92%AA')
  await page.reload()
  await started(page)
  expect(await log(page)).toContain('b load {"petid":"7","name":"咪"}')
  expect(await page.evaluate(() => window.stage.openPages.value.map(({ url }) => url))).toHaveLength(1)

  await open(page, '/pages/a?id=2')
  await page.goBack()
  expect(await page.evaluate(() => window.stage.openPages.value.map(({ route }) => route.path))).toEqual(['/pages/b'])
  await page.goBack()
  await expect(page).toHaveURL('/pages/home')
  await page.goBack()
  await expect(page).toHaveURL('about:blank')
})

test('a link starts the app with its arguments, at its page or at the entry', async ({ page }) => {
  expect((await start(page, '/qy/app?invite_code=K7'))[0]).toBe(
    'app launch {"path":"/qy/app","query":{"invite_code":"K7"}}',
  )
  await expectPages(page, 'home')
  await page.reload()
  await started(page)
  expect((await log(page))[0], 'a reload is no second invitation').toBe('app launch {"path":"/pages/home","query":{}}')

  expect(await start(page, '/pages/a?channel_code=x%26y')).toContain('a load {"channel_code":"x&y"}')
})

test('a page that can’t be fetched says so, and opens once it can', async ({ page }) => {
  await start(page)
  await page.route(/LatePage/, route => route.abort())
  expect(await open(page, '/pages/late')).toBe(false)
  expect(await page.evaluate(() => window.stage.notices.toast?.title)).toBe('页面加载失败，请检查网络后重试')
  await page.unroute(/LatePage/)
  // A browser that remembers the failure has to load the whole app again.
  await expect(async () => expect(await open(page, '/pages/late')).toBe(true)).toPass()
})

test('a covered page can’t be reached, and gets the focus back', async ({ page }) => {
  await start(page)
  const button = page.locator('[data-path="/pages/home"] button')
  await button.tap()
  await expect(page.locator('[data-path="/pages/a"]')).toBeFocused()
  await expect(page.locator('[data-path="/pages/home"]')).toHaveAttribute('inert')
  await expect(page.locator('[data-path="/pages/home"]')).toBeHidden()
  await page.evaluate(() => window.stage.navigateBack())
  await expect(button).toBeFocused()
})

test('a page hears its end and its pull, and a failed refresh ends as well', async ({ page }) => {
  await start(page)
  await page.evaluate(async () => {
    const { reachBottom, pullDown, log } = window.stage
    reachBottom!()
    await pullDown!()
    log.push('ended')
  })
  expect(await log(page)).toEqual(['home reached its end', 'home refreshed', 'ended'])
})
