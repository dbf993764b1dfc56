import type { Page } from '@playwright/test'
import { expect, signUp, startWith, test } from './fixtures'
import { inShell } from './shellPhone'

const gift = '/qy/redeem?code=ABCD-EFGH-JKLM-NPQR'
const codeStands = (page: Page) => expect(page.getByLabel('兑换码')).toHaveValue(/ABCD.?EFGH.?JKLM.?NPQR/)
const isHome = (page: Page) => expect(page.getByText('干饭日记')).toBeVisible()
const follow = (page: Page, url: string) =>
  page.evaluate(url => window.shellPhone.tell('App', 'appUrlOpen', { url }), url)

for (const where of ['browser', 'phone'])
  test(`in a ${where} the link of a gift leads there after the sign-in, and home from there`, async ({
    page,
    host,
  }) => {
    if (where === 'phone') await inShell(page, 'android', { 'App.getLaunchUrl': { url: host.url + gift } })
    await page.goto(where === 'phone' ? '/' : gift)
    await signUp(page, host)
    await codeStands(page)
    await page.goBack()
    await page.goBack()
    await isHome(page)
    await page.reload()
    await isHome(page)
    await expect(page.getByLabel('兑换码')).toHaveCount(0)
  })

test('on a phone a link opens once while the app is running, and only one of our own', async ({ page, host }) => {
  await inShell(page, 'android')
  await startWith(page, { userid: host.signUp() })
  await isHome(page)
  const { hostname } = new URL(host.url)
  for (const other of [`${host.url}.other.com`, `http://${hostname}@other.com`, 'https://other.com'])
    await follow(page, other + gift)
  await follow(page, `${host.url}/qy/app?invite_code=X&channel_code=fair`)
  await expect.poll(() => host.db.get('SELECT channel_code FROM account')).toEqual({ channel_code: 'fair' })
  await isHome(page)
  await expect(page.getByLabel('兑换码')).toHaveCount(0)
  await follow(page, host.url + gift)
  await follow(page, host.url + gift)
  await codeStands(page)
  await page.goBack()
  await page.goBack()
  await isHome(page)
})
