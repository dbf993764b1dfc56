/*
 * Tests of links that open the app from outside: a gift code, an invitation, a feed. In the
 * browser they are plain addresses; on a phone a simulated shell passes them in, either as the
 * launch address or later through `follow`. The tests check where a link leads, what going back
 * does afterwards, and that sign-in, a running form or a foreign address is treated properly. The
 * last test also sends a share request from the embedded community page and looks at the card that
 * reaches the WeChat plugin.
 */
import type { Page } from '@playwright/test'
import { button, expect, says, signUp, startWith, test } from './fixtures'
import { called, inShell } from './shellPhone'

/**
 * Begins with a slash, so it can be put behind the host's address or behind the `tabiro:/` scheme.
 */
const gift = '/qy/redeem?code=ABCD-EFGH-JKLM-NPQR'
/**
 * One character may stand between the groups of four, so the field is free to show the code with
 * or without separators.
 */
const codeStands = (page: Page) => expect(page.getByLabel('兑换码')).toHaveValue(/ABCD.?EFGH.?JKLM.?NPQR/)
const isHome = (page: Page) => expect(page.getByText('干饭日记')).toBeVisible()
const follow = (page: Page, url: string) =>
  page.evaluate(url => window.shellPhone.tell('App', 'appUrlOpen', { url }), url)

for (const where of ['browser', 'phone'])
  test(`in a ${where} the link of a gift leads there after the sign-in, and home from there`, async ({
    page,
    host,
  }) => {
    if (where === 'phone') await inShell(page, 'android', { 'App.getLaunchUrl': { url: `tabiro:/${gift}` } })
    await page.goto(where === 'phone' ? '/' : gift)
    await signUp(page, host)
    await codeStands(page)
    await page.goBack()
    await expect(page.getByLabel('兑换码')).toHaveCount(0)
    await page.goBack()
    await isHome(page)
    // The address that launched the app must not be followed a second time when the page loads
    // anew.
    await page.reload()
    await isHome(page)
    await expect(page.getByLabel('兑换码')).toHaveCount(0)
  })

test('a session that turns out to be over doesn’t cost the gift', async ({ page, host }) => {
  const userid = host.signUp()
  await startWith(page, { userid })
  await isHome(page)
  // The page still holds the old sign-in and learns that it has ended only when it opens the gift,
  // so the code must survive the way through the sign-in form.
  host.expire(userid)
  await page.goto(gift)
  await signUp(page, host)
  await codeStands(page)
})

test('on a phone a link opens once while the app is running, and only one of our own', async ({ page, host }) => {
  await inShell(page, 'android')
  await startWith(page, { userid: host.signUp() })
  await isHome(page)
  const { hostname } = new URL(host.url)
  // The first begins with the host's own address as text, and the second has the host's name
  // before the @, where it is a user name and `other.com` is the real host. Comparing only the
  // beginning of the text would let these through.
  for (const other of [`${host.url}.other.com`, `http://${hostname}@other.com`, 'https://other.com'])
    await follow(page, other + gift)
  await follow(page, `${host.url}/qy/app?invite_code=X&channel_code=fair`)
  // Waiting for this effect also gives the foreign links before it time to do harm, so the missing
  // gift page below says something about them.
  await expect.poll(() => host.db.get('SELECT channel_code FROM account')).toEqual({ channel_code: 'fair' })
  await isHome(page)
  await expect(page.getByLabel('兑换码')).toHaveCount(0)
  await follow(page, host.url + gift)
  // The same link told twice must open one page: a single step back has to leave no code field
  // behind.
  await follow(page, host.url + gift)
  await codeStands(page)
  await page.goBack()
  await expect(page.getByLabel('兑换码')).toHaveCount(0)
  await page.goBack()
  await isHome(page)
})

test('a link that comes while somebody writes takes nothing away', async ({ page, host }) => {
  await inShell(page, 'android')
  await startWith(page, { userid: host.signUp() })
  await page.goto('/package_accounting/pages/vuzurezo/vuzurezo')
  await button(page, '提交反馈').last().tap()
  const typed = page.getByPlaceholder('请详细描述')
  await typed.fill('日志打不开')
  await follow(page, `${host.url}/qy/app?invite_code=X&channel_code=fair`)
  // The invitation takes effect at the host without leaving the form, so the text is still in its
  // field.
  await expect.poll(() => host.db.get('SELECT channel_code FROM account')).toEqual({ channel_code: 'fair' })
  await expect(typed).toHaveValue('日志打不开')
  await follow(page, host.url + gift)
  await codeStands(page)
  await page.goBack()
  await page.goBack()
  await expect(typed).toHaveValue('日志打不开')
})

test.describe('with plugins of the maker’s own', () => {
  test.use({ household: true })

  test('what opened the app leads to its feed, and a page of the community becomes a card', async ({ page, host }) => {
    await inShell(page, 'android', {
      'InstallTrace.startInit': {},
      'InstallTrace.getInstallTrace': {},
      'InstallTrace.registerWakeupTrace': { callsBack: true },
      'WeChat.share': {},
    })
    await startWith(page, { userid: host.signUp() })
    await isHome(page)
    await page.evaluate(() =>
      window.shellPhone.tell('InstallTrace', 'registerWakeupTrace', { paramData: 'feed_id=1&channel_code=fair' }),
    )
    await expect(page.getByText('年糕的午睡，从早饭后开始。')).toBeVisible()
    const feed = page.locator('[data-path="/package_discover/pages/discover/feed-detail"]')
    await page.goBack()
    // The first feed must be gone before the next is told, or its page would satisfy the check
    // that follows.
    await expect(feed).toHaveCount(0)
    await page.evaluate(() => window.shellPhone.tell('WeChat', 'opened', { query: 'feed_id=2' }))
    await expect(feed).toBeVisible()
    await page.goBack()

    await button(page, '社区').tap()
    const community = page.frameLocator('iframe[title=社区]')
    await community.getByRole('heading', { name: '动态', exact: true }).waitFor()
    // The message is posted from inside the frame, so `parent` is the app's window, as it would be
    // for the real community page.
    const share = (imageUrl: string) =>
      community.locator('body').evaluate((_, asked) => parent.postMessage({ action: 'shareToWeChat', ...asked }, '*'), {
        scene: 'Timeline ',
        title: '年糕的午睡',
        description: '睡了',
        url: `${host.url}/s/feed?feed_id=1`,
        imageUrl,
      })
    await share(`${host.url}/static/images/none.png`)
    await says(page, '分享图片准备失败')
    await share(`${host.url}/static/images/cat_happy.png`)
    // The request whose picture doesn't exist ended in a message. One call in total shows that it
    // never reached the plugin.
    await expect.poll(() => called(page, 'WeChat.share')).toHaveLength(1)
    const [card] = (await called(page, 'WeChat.share')) as { image: string }[]
    // The scene `Timeline ` arrives with a trailing blank and still has to become `moments`. The
    // summary is the title here, not the description 睡了.
    expect(card).toMatchObject({ to: 'moments', title: '年糕的午睡', summary: '年糕的午睡' })
    const picture = Buffer.from(card!.image, 'base64')
    // A JPEG starts with the bytes ff d8, so the PNG has been converted on the way. The limit
    // below is 20 × 1024 bytes.
    expect(picture.subarray(0, 2).toString('hex')).toBe('ffd8')
    expect(picture.length).toBeLessThanOrEqual(20_480)
  })
})
