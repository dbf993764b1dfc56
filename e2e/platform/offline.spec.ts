import { cp, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import type { Page } from '@playwright/test'
import { startWith } from '../fixtures'
import { expect, start, started, test as base } from './onStage'

const changing = base.extend({
  // A folder that the test can change, as when a new version is put in place.
  // oxlint-disable-next-line no-empty-pattern
  app: async ({}, use) => {
    const folder = await mkdtemp(join(tmpdir(), 'tabiro-'))
    await cp(process.env.STAGE!, folder, { recursive: true })
    await use(folder)
    await rm(folder, { recursive: true })
  },
})
const test = changing.extend({ serviceWorkers: 'allow' })

async function renew(app: string) {
  await rm(join(app, 'assets'), { recursive: true })
  await cp(process.env.STAGE_2!, app, { recursive: true })
}

const version = (page: Page) => page.evaluate(() => window.stage.version)

test('the app starts and opens every page while the host is stopped', async ({ page, host }) => {
  await start(page)
  await page.evaluate(() => window.stage.keepOffline())
  await host.close()
  await page.reload()
  await started(page)
  expect(await page.evaluate(() => window.stage.navigateTo('/pages/late'))).toBe(true)
  const reached = await page.evaluate(async () => (await fetch('/basic_main/app/version').catch(() => null))?.status)
  expect(reached, 'what the host says is never stored').toBeUndefined()
})

test('a start waits for no host, a reload brings the new version, and an open page keeps its own', async ({
  page,
  app,
  host,
  context,
}) => {
  const picture = join(app!, 'static/cat.svg')
  await mkdir(dirname(picture))
  await writeFile(picture, '<svg>1</svg>')
  await start(page)
  await page.evaluate(async () => {
    await window.stage.keepOffline()
    await new Promise(resolve =>
      Object.assign(new Image(), { src: '/static/cat.svg', onerror: resolve, onload: resolve }),
    )
  })
  await renew(app!)
  await writeFile(picture, '<svg>2</svg>')

  const next = await context.newPage()
  await start(next)
  expect(await version(next), 'a start waits for nothing').toBe('1')
  await next.reload()
  await started(next)
  await next.evaluate(() => window.stage.keepOffline())
  const installed = async () => {
    const { installing } = (await navigator.serviceWorker.getRegistration())!
    return !installing && (await caches.keys()).length
  }
  await expect.poll(() => next.evaluate(installed)).toBe(3)
  const openLate = (tab: Page) => tab.evaluate(() => window.stage.navigateTo('/pages/late'))
  for (const [tab, text] of [
    [page, 'late 1'],
    [next, 'late 2'],
  ] as const) {
    expect(await openLate(tab)).toBe(true)
    await expect(tab.getByText(text)).toBeVisible()
  }
  await host.close()
  await start(next)
  expect(await version(next)).toBe('2')
  const drawn = await next.evaluate(async () => (await caches.match('/static/cat.svg'))?.text())
  expect(drawn, 'a picture under its old address').toBe('<svg>2</svg>')
})

changing(
  'what a new version no longer has loads the app anew at the first tap, where no worker keeps it',
  async ({ page, app }) => {
    // As in the oldest browsers that will do.
    await page.addInitScript(() => Reflect.deleteProperty(AbortSignal, 'timeout'))
    await start(page)
    await renew(app!)
    await page.waitForFunction(() => performance.now() > 3000)
    const reloaded = page.waitForEvent('load')
    await page.evaluate(() => void window.stage.navigateTo('/pages/late'))
    await reloaded
    await started(page)
    expect(await version(page)).toBe('2')
  },
)

test('a picture is shown also where the device is full', async ({ page, app }) => {
  await mkdir(join(app!, 'static'))
  await writeFile(join(app!, 'static/cat.svg'), '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')
  await start(page)
  await page.evaluate(() => window.stage.keepOffline())
  const [worker] = page.context().serviceWorkers()
  await worker!.evaluate(() => {
    Cache.prototype.put = () => Promise.reject(new DOMException('full', 'QuotaExceededError'))
  })
  const shown = await page.evaluate(async () => {
    const image = Object.assign(new Image(), { src: '/static/cat.svg' })
    return image.decode().then(
      () => true,
      () => false,
    )
  })
  expect(shown).toBe(true)
})

const whole = base.extend({ app: process.env.BUILT, serviceWorkers: 'allow' })

whole('the app settles on the device of a stranger once they begin to sign in', async ({ page }) => {
  const workers = () => page.evaluate(async () => (await navigator.serviceWorker.getRegistrations()).length)
  await page.goto('/', { waitUntil: 'networkidle' })
  await expect(page.locator('#launch')).toHaveCount(0)
  expect(await workers()).toBe(0)
  await page.getByPlaceholder('请输入手机号').pressSequentially('1')
  await expect.poll(workers).toBe(1)
})

whole('home keeps every picture when the host is gone right after the first start', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await expect(page.locator('#launch')).toHaveCount(0)
  await page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await host.close()
  await page.reload()
  await expect(page.locator('#launch')).toHaveCount(0)
  const pictures = () =>
    page.evaluate(() => [...document.images].filter(image => image.complete).map(image => image.naturalWidth > 0))
  await expect.poll(async () => (await pictures()).length).toBeGreaterThan(20)
  expect(await pictures()).not.toContain(false)
})
