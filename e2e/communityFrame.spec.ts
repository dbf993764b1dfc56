import type { Page } from '@playwright/test'
import { accountOf } from '../host/account/accounts'
import { button, expect, leaveGuide, listen, says, signUp, startWith, store, stored, test } from './fixtures'
import { phone } from './phone'

const at = '/package_discover/pages/discover'

// Where a page slides in, Chromium lets no tap through to a frame in it for half a second more. Nobody here waits for that.
test.use({ household: true, contextOptions: { reducedMotion: 'reduce' } })

/** Where a host has the community's own pages. */
const communityOf = (url: string) => url.replace(/\d+$/, port => String(Number(port) + 1))
const frame = (page: Page) => page.frameLocator('iframe[title=社区]')
const isOpen = (page: Page, title: string) =>
  expect(frame(page).locator('.page').last().getByRole('heading', { name: title, exact: true })).toBeVisible()

test('what is written in the community’s frame is there in the app, and "back" leads out page by page', async ({
  page,
  host,
  browser,
}) => {
  await startWith(page, { userid: host.signUp() })
  await button(page, '社区').click()
  const community = frame(page)
  await isOpen(page, '动态')
  await community.getByRole('button', { name: /^消息/ }).click()
  await isOpen(page, '消息')
  await expect(community.getByLabel('2条未读', { exact: true })).toBeVisible()
  await community.getByRole('button', { name: /^橘座在上.*2条未读/ }).click()
  await isOpen(page, '橘座在上')
  const chooser = page.waitForEvent('filechooser')
  await community.getByRole('button', { name: '选图' }).click()
  await (await chooser).setFiles('app/public/static/images/cat_happy.png')
  await community.getByPlaceholder('发消息…').fill('给它看看前辈')
  host.faults.add({ path: '/community/send_dm', loseAnswer: true, times: 1 })
  await community.getByRole('button', { name: '发送' }).dblclick()
  await expect(community.getByPlaceholder('发消息…')).toHaveValue('')
  await expect(community.locator('.talk').getByText('给它看看前辈')).toHaveCount(1)

  await page.goBack()
  await isOpen(page, '消息')
  await expect(community.getByLabel('2条未读', { exact: true })).toHaveCount(0)
  await community.getByRole('button', { name: /^评论/ }).click()
  await page.goBack()
  await isOpen(page, '动态')
  await page.goBack()
  await says(page, '关闭社区')
  await expect(page.locator('iframe')).toHaveCount(0)

  await page.goto(`${at}/message`)
  await expect(button(page, /^橘座在上 给它看看前辈/)).toBeVisible()
  // What was looked at there isn't new here.
  await expect(button(page, '评论')).toHaveText('评论')
  await expect(button(page, /^赞和收藏/)).toHaveText(/\d/)
  await button(page, /^橘座在上/).click()
  await expect(page.locator('.talk').getByText('给它看看前辈')).toHaveCount(1)

  // Whoever got it hears of it on their own phone.
  const { unique_random_id } = accountOf(host.db, host.now, '13800138000')
  const other = await browser.newPage({ ...phone, baseURL: host.url, serviceWorkers: 'block' })
  await startWith(other, { userid: host.signUp('13700137001') })
  await other.goto(`${at}/chat?target_unique_id=${unique_random_id}`)
  await expect(other.getByText('给它看看前辈')).toHaveCount(1)
  await expect(other.getByRole('heading', { name: '布丁妈妈' })).toBeVisible()
})

test('a community that doesn’t come has a way out, comes when it is tried again, and is there after a reload', async ({
  page,
  host,
}) => {
  host.faults.add({ path: '/account_sys/get_token_code', answer: { status: 500, body: {} }, times: 1 })
  const hears = await listen(page)
  await startWith(page, { userid: host.signUp() })
  await button(page, '社区').click()
  await page.getByRole('button', { name: '重试' }).click()
  await isOpen(page, '动态')
  await page.reload()
  await isOpen(page, '动态')
  // Now no page of the app lies below, and "back" still goes page by page.
  await frame(page).getByRole('button', { name: /^消息/ }).click()
  await isOpen(page, '消息')
  await page.goBack()
  await isOpen(page, '动态')
  await frame(page).getByRole('button', { name: '返回' }).click()

  // The session that was opened last is the community's own.
  await button(page, '社区').click()
  await isOpen(page, '动态')
  host.db.run('DELETE FROM session WHERE rowid = (SELECT max(rowid) FROM session)')
  await frame(page).getByRole('tab', { name: '关注' }).click()
  await hears('社区登录已过期，请重新进入')
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('the next person on a phone finds nothing of the one before in the community', async ({ page, host }) => {
  const community = frame(page)
  const said = '戴着圈偷吃成功'
  await startWith(page, { userid: host.signUp() })
  await button(page, '社区').click()
  await community.getByRole('button', { name: /^消息/ }).click()
  await expect(community.getByText(said)).toBeVisible()

  // The community hasn't heard that somebody else is there, and at first can't find out.
  host.faults.add({ path: '/account_sys/open_by_token_code', answer: { status: 500, body: {} }, times: 1 })
  await startWith(page, { userid: host.signUp('13700137005') })
  await leaveGuide(page)
  await button(page, '我的').click()
  await button(page, '社区').click()
  await page.getByRole('button', { name: '重试' }).click()
  await community.getByRole('button', { name: /^消息/ }).click()
  await expect(community.getByText('好呀，周六带它俩见一面')).toBeVisible()
  await expect(community.getByText(said)).toHaveCount(0)
  await page.goBack()
  await page.goBack()

  // Signing out of the app is signing out there.
  await button(page, '设置').click()
  await button(page, '退出登录').click()
  await button(page, '仍要退出').click()
  await expect(page.getByPlaceholder('请输入手机号')).toBeVisible()
  const own = await page.context().newPage()
  await own.goto(`${communityOf(host.url)}/static/phosphor-license.txt`)
  await expect.poll(() => stored(own)).not.toContain('周六带它俩见一面')
  expect(await stored(own)).not.toContain('"userid"')
})

test('the community opens in an app from before an update, which doesn’t say that the code is its own', async ({
  page,
  host,
}) => {
  await page.addInitScript(() => {
    const hear = (event: MessageEvent) => event.data?.action === 'enter' && event.stopImmediatePropagation()
    if (parent !== window) addEventListener('message', hear, true)
  })
  await startWith(page, { userid: host.signUp() })
  await button(page, '社区').click()
  await isOpen(page, '动态')
})

test('the link of a feed leads a stranger there once they have signed in', async ({ page, host }) => {
  await page.goto(`${communityOf(host.url)}/s/feed?feed_id=1`)
  await expect(page).toHaveURL(new RegExp(`^${host.url}`))
  await signUp(page, host)
  await expect(page.getByText('年糕的午睡，从早饭后开始。')).toBeVisible()
})

test('a stranger’s code lets nobody in, and whoever else is let in ends what is open', async ({ page, host }) => {
  const stranger = host.signUp('13700137005')
  const { token_code } = await host.post('/account_sys/get_token_code', { code_type: 'comm_h5' }, stranger)
  const entry = `${communityOf(host.url)}/#/pages/sso/tabiro_feed?token_code=${token_code}&feed_open=1`
  await startWith(page, { userid: host.signUp() })
  await button(page, '社区').click()
  await isOpen(page, '动态')

  // Followed, such a link shows its feed, in the app and to the one who is signed in there.
  const other = await page.context().newPage()
  await other.goto(entry)
  await expect(other.getByText('年糕的午睡，从早饭后开始。')).toBeVisible()
  expect(new URL(other.url()).origin).toBe(host.url)

  // Nor does it count in a page of the stranger's own.
  await other.route('http://stranger.test/', route =>
    route.fulfill({ contentType: 'text/html', body: `<iframe src="${entry}"></iframe>` }),
  )
  await other.goto('http://stranger.test/')
  await expect.poll(() => other.frames().at(-1)?.url()).toMatch(/^chrome-error:/)
  expect(host.db.get('SELECT count(*) AS opened FROM session WHERE account_id > 1')).toEqual({ opened: 1 })

  await other.goto(`${communityOf(host.url)}/static/phosphor-license.txt`)
  await other.evaluate(store, [
    ['userid', stranger],
    ['account_opened', 1],
  ] as [string, unknown][])
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- a channel has none
  await other.evaluate(() => new BroadcastChannel('tabiro').postMessage(['userid', 'account_opened']))
  await says(page, '社区登录已过期，请重新进入')
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('the frame can neither bury the app under pages nor lead it elsewhere', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await button(page, '社区').click()
  await isOpen(page, '动态')
  const inside = frame(page).locator('body')
  await inside.evaluate(() => parent.postMessage({ action: 'depth', count: 1e9 }, '*'))
  await inside.evaluate(body => {
    body.innerHTML = '<a href="http://stranger.test/" target="_top">看看</a>'
  })
  const refused = page.waitForEvent('console', message => message.text().includes('attempt to initiate navigation'))
  await frame(page).getByText('看看').click()
  await refused
  expect(new URL(page.url()).origin).toBe(host.url)
  await inside.evaluate(() => parent.postMessage({ action: 'closeNativeWebView' }, '*'))
  await says(page, '关闭社区')
})

test('what is written in the frame arrives after it was closed, and the app says how it ended', async ({
  page,
  host,
}) => {
  await startWith(page, { userid: host.signUp() })
  await button(page, '社区').click()
  const community = frame(page)
  await community.getByRole('article').first().locator('.open').click()
  await isOpen(page, '动态详情')
  await community.getByLabel('评论').fill('线断了也要说')
  // The line is gone for a moment.
  host.faults.add({ path: '/community/feed_comment', answer: { status: 502, body: '' }, times: 2 })
  await community.getByRole('button', { name: '发送' }).click()
  await page.goBack()
  await isOpen(page, '动态')
  await page.goBack()
  await expect(page.locator('iframe')).toBeHidden()
  expect(host.db.all("SELECT 1 FROM feed_comment WHERE text = '线断了也要说'")).toEqual([])
  await says(page, '评论成功')
  expect(host.db.all("SELECT 1 FROM feed_comment WHERE text = '线断了也要说'")).toHaveLength(1)
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('what was written in the frame outlives the app, also where the browser forgets what frames store', async ({
  page,
  host,
}) => {
  const comment = async (page: Page) => {
    await button(page, '社区').click()
    await frame(page).getByRole('article').first().locator('.open').click()
    return frame(page).getByLabel('评论')
  }
  await startWith(page, { userid: host.signUp() })
  const field = await comment(page)
  await field.fill('线断了也要说')
  await page.route('**/community/feed_comment', () => {})
  const sent = page.waitForRequest('**/community/feed_comment')
  await frame(page).getByRole('button', { name: '发送' }).click()
  await sent
  await field.pressSequentially('它叫什么')
  await expect.poll(() => stored(page)).toContain('它叫什么')
  await page.close()

  // As on every iPhone.
  const next = await page.context().newPage()
  const browser = await next.context().newCDPSession(next)
  await browser.send('Storage.clearDataForOrigin', { origin: communityOf(host.url), storageTypes: 'all' })
  await next.goto('/')
  await expect.poll(() => host.db.all("SELECT 1 FROM feed_comment WHERE text = '线断了也要说'")).toHaveLength(1)
  await expect(await comment(next)).toHaveValue('它叫什么')
})
