/*
 * Signs in on the login page through phone plugins with scripted answers, while the host's
 * witnesses turn the resulting proofs into a number or an identity. Tests set the first answers
 * with `inShell` before they open the page, and may swap them with `nowAnswers` between taps.
 * `called` then tells how often a plugin was asked, and the host's database tells which account
 * came of it. Because calls add up over a test, the expected counts include the earlier taps.
 */
import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { askForCode, expect, listen, says, stored, test } from './fixtures'
import { called, inShell, nowAnswers } from './shellPhone'

const LOGIN = '/pages/login/login'
const phonenumber = '13800138000'

// What the services outside would say of each proof.
test.use({
  hostOptions: {
    witnesses: {
      // A token that isn't listed gives undefined. So 'this phone' proves the number, while
      // 'somebody else' proves nothing and the sign-in fails.
      carrier: async token => ({ 'this phone': phonenumber })[token],
      apple: async token => ({ 'me at Apple': 'apple-1' })[token],
      wechat: async code => ({ 'me at WeChat': 'wechat-1' })[code],
      wechatPhone: async code => ({ 'my number': phonenumber })[code],
    },
  },
})

/**
 * Both are failures of the same call, but the page must tell them apart: after 30002 it opens the
 * sheet for another number, after 30003 it leaves the sheet shut.
 */
const viewSays = (code: number) => ({ 'CarrierSignIn.signIn': { error: { code } } })
const [otherWay, closed] = [viewSays(30002), viewSays(30003)]
/** The carrier can name the number, and whoever sees its view wants another way. */
const carrier = { 'CarrierSignIn.preLogin': {}, 'CarrierSignIn.close': {}, ...otherWay }
/**
 * `authResult` has to be a JSON string. The first test also sends the same token as a plain
 * object, and the page turns that down.
 */
const confirms = (access_token = 'this phone') => ({
  'CarrierSignIn.signIn': { authResult: JSON.stringify({ access_token, openid: '1' }) },
})
const apple = (identityToken: string) => ({ 'SignInWithApple.authorize': { response: { identityToken } } })

const way = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const agree = (page: Page) => page.getByText('我已阅读并同意').tap()
const isHome = (page: Page) =>
  expect(page.locator('[data-path="/pages/tabbar-container/tabbar-container"]')).toBeVisible()
const views = (page: Page) => called(page, 'CarrierSignIn.signIn')

/**
 * Expects the sheet to be open or opening. The notice is awaited before the code is read, since
 * `latest` has nothing to give until the host has sent one.
 */
async function bindByCode(page: Page, host: TestHost, number: string) {
  const sheet = page.getByRole('dialog', { name: '绑定手机号' })
  await sheet.getByLabel('手机号').fill(number)
  await sheet.getByText('获取验证码').tap()
  await says(page, '验证码已发送')
  await sheet.getByLabel('验证码', { exact: true }).fill(host.codes.latest(number)!)
  await sheet.getByText('完成绑定').tap()
  await isHome(page)
}

test('an iPhone offers its own number by itself, once, and on its tap again', async ({ page, host }) => {
  await inShell(page, 'ios', carrier)
  await page.goto(LOGIN)
  // Nothing was tapped yet, so this view came by itself. Matching against a list of one also
  // proves that there was no second.
  await expect.poll(() => views(page)).toMatchObject([{ style: { button: { text: '本机号码一键登录' } } }])
  // Preparations run one ahead of the views: two after the first view here, three after the second
  // in the Apple test below.
  await expect.poll(() => called(page, 'CarrierSignIn.preLogin')).toHaveLength(2)

  const tap = () => way(page, '本机号码一键登录').tap()
  // The three taps go through a token that the witness doesn't know, an answer of the wrong shape,
  // and a good one. The first two must leave the button usable.
  await nowAnswers(page, confirms('somebody else'))
  await tap()
  await says(page, '一键登录验证失败，请重试')
  await nowAnswers(page, { 'CarrierSignIn.signIn': { authResult: { access_token: 'this phone' } } })
  await tap()
  await says(page, '一键登录授权信息无效')
  await nowAnswers(page, confirms())
  await tap()
  await isHome(page)
  // One view by itself and three by taps make four, and as many closes show that failed attempts
  // are cleared away too.
  expect(await views(page)).toHaveLength(4)
  await expect.poll(() => called(page, 'CarrierSignIn.close')).toHaveLength(4)
  expect(host.db.all('SELECT phonenumber FROM account')).toEqual([{ phonenumber }])
})

test('whoever comes in by a code finds no view of the carrier over the app', async ({ page, host }) => {
  // The later key replaces the answer from `carrier`, so this view stays open without an answer
  // until something closes it.
  await inShell(page, 'ios', { ...carrier, 'CarrierSignIn.signIn': { hangs: true } })
  await page.goto(LOGIN)
  // The view must be up before the code is entered, or there would be nothing for the sign-in to
  // close.
  await expect.poll(() => views(page)).toHaveLength(1)
  await page.getByPlaceholder('请输入验证码').fill(await askForCode(page, host))
  await page.getByRole('button', { name: '登录/注册' }).tap()
  await isHome(page)
  await expect.poll(() => called(page, 'CarrierSignIn.close')).toHaveLength(1)
})

test('an Android phone waits for the tap and the consent, and offers only what the carrier can do', async ({
  page,
}) => {
  // `confirms()` comes last because `carrier` already holds a failing `signIn`, which it must
  // override.
  await inShell(page, 'android', { ...carrier, ...confirms() })
  await page.goto(LOGIN)
  await way(page, '本机号码一键登录').tap()
  await says(page, '请先阅读并同意用户协议与隐私政策')
  // Zero covers both the opening of the page and the tap without consent.
  expect(await views(page)).toHaveLength(0)
  await agree(page)
  await way(page, '本机号码一键登录').tap()
  await isHome(page)
})

test('a new Apple ID gets its number by a code where the carrier can’t help, and then comes in at once', async ({
  page,
  host,
}) => {
  // The error carries no code of its own, just a localised sentence with 1001 in it, so a cancel
  // has to be recognised from that text.
  const cancelled = {
    error: { message: '未能完成操作。（com.apple.AuthenticationServices.AuthorizationError错误1001。）' },
  }
  const yes = apple('me at Apple')
  await inShell(page, 'ios', { ...yes, 'CarrierSignIn.preLogin': { error: { code: 30005 } } })
  const hears = await listen(page)
  await page.goto(LOGIN)
  await nowAnswers(page, { 'SignInWithApple.authorize': cancelled })
  await way(page, 'Apple 登录').tap()
  // The answer may change only after the plugin was asked, or the first tap would already get the
  // good one.
  await expect.poll(() => called(page, 'SignInWithApple.authorize')).toHaveLength(1)
  await nowAnswers(page, yes)
  // An enabled button shows that the cancel has been dealt with. Without this wait, the check for
  // a hidden message could pass too early.
  await expect(way(page, 'Apple 登录')).toBeEnabled()
  await expect(page.getByText('Apple 登录失败')).toBeHidden()
  await way(page, 'Apple 登录').tap()
  await bindByCode(page, host, phonenumber)

  // What is still asked for would hear of it before the next start does.
  await page.goto('/static/phosphor-license.txt')
  host.db.run('DELETE FROM session')
  await page.goto('/')
  await hears('登录已失效，请重新登录')
  // 'apple-1' is linked by now, so no sheet comes between, and the account table still holds one
  // row.
  await way(page, 'Apple 登录').tap()
  await isHome(page)
  expect(host.db.all('SELECT phonenumber FROM account')).toEqual([{ phonenumber }])
})

test('with a carrier, a new Apple ID is bound in its view, or to another number', async ({ page, host }) => {
  await inShell(page, 'ios', { ...carrier, ...apple('me at Apple') })
  await page.goto(LOGIN)
  await expect.poll(() => views(page)).toHaveLength(1)
  const sheet = page.getByRole('dialog', { name: '绑定手机号' })
  const tap = () => way(page, 'Apple 登录').tap()

  // The view that came by itself has already been answered, so this answer goes to the one that
  // the tap opens.
  await nowAnswers(page, closed)
  await tap()
  await expect.poll(() => views(page)).toMatchObject([{}, { style: { button: { text: '本机号码一键绑定' } } }])
  // The third preparation follows the closed view. Waiting for it keeps the check of the hidden
  // sheet from running before the page has reacted.
  await expect.poll(() => called(page, 'CarrierSignIn.preLogin')).toHaveLength(3)
  await expect(sheet).toBeHidden()

  await nowAnswers(page, otherWay)
  await tap()
  await expect(sheet).toBeVisible()
  await sheet.getByRole('button', { name: '关闭' }).tap()
  await expect(sheet).toBeHidden()

  await nowAnswers(page, confirms())
  await tap()
  await isHome(page)
  expect(host.db.get('SELECT subject FROM account_link')).toEqual({ subject: 'apple:apple-1' })
})

test('in WeChat’s mini-program its user signs in, with their number the first time', async ({ page, host }) => {
  const gives = (detail: object) => nowAnswers(page, { 'WeChat.phoneNumber': detail })
  await inShell(page, 'android', { 'WeChat.signIn': { code: 'me at WeChat' }, 'WeChat.phoneNumber': {} })
  // Installed before the page loads, so that the page's timers run on the clock that is moved
  // later.
  await page.clock.install()
  await page.goto(LOGIN)
  await agree(page)
  await way(page, '微信登录').tap()
  await gives({ errMsg: 'getPhoneNumber:fail user deny' })
  await way(page, '绑定本机号码').tap()
  await says(page, '已取消授权')

  // Whoever takes too long begins again.
  await page.clock.fastForward(181_000)
  // The number is now given, and still refused: the 181 seconds have used up the time for binding.
  await gives({ code: 'my number' })
  await way(page, '绑定本机号码').tap()
  await says(page, '绑定已过期，请返回重新微信登录')
  await agree(page)
  await way(page, '微信登录').tap()
  await way(page, '绑定本机号码').tap()
  await isHome(page)
  expect(await stored(page)).not.toContain('tmp_wxmini')

  // The account and its link remain, so the next sign-in needs no number.
  host.db.run('DELETE FROM session')
  await page.reload()
  await agree(page)
  await way(page, '微信登录').tap()
  await isHome(page)
})

test('neither a browser nor a phone without those plugins offers any of it', async ({ page, browser, host }) => {
  const other = await browser.newPage({ baseURL: host.url })
  await inShell(page, 'android', { 'WeChat.share': {} })
  for (const each of [page, other]) {
    await each.goto(LOGIN)
    await each.waitForLoadState('networkidle')
    // Waits for something the page does show, as a count of zero would also pass on an empty one.
    await expect(each.getByText('忘记密码')).toBeVisible()
    await expect(each.getByRole('button', { name: /Apple|微信|一键/ })).toHaveCount(0)
  }
  await other.close()
})
