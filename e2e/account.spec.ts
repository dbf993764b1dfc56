import type { Page } from '@playwright/test'
import { askForCode, expect, signUp, stored, test, listen } from './fixtures'

const LOGIN = '/pages/login/login'
const HOME = '/pages/tabbar-container/tabbar-container'
const phonenumber = '13800138000'
const password = 'miao-miao-1'

const phoneField = (page: Page) => page.getByPlaceholder('请输入手机号')
const codeField = (page: Page) => page.getByPlaceholder('请输入验证码')
const agree = (page: Page) => page.getByText('我已阅读并同意').tap()
const submit = (page: Page) => page.getByRole('button', { name: '登录/注册' }).tap()
const isHome = (page: Page) => expect(page.locator(`[data-path="${HOME}"]`)).toBeVisible()

/** The paths that the page asks the host for. */
function watchRequests(page: Page) {
  const paths: string[] = []
  page.on('request', request => request.method() === 'POST' && paths.push(new URL(request.url()).pathname))
  return paths
}

test('a new number signs up, and every mistake on the way is named', async ({ page, host }) => {
  const mistake = (text: string) => expect(page.getByText(text, { exact: true })).toBeVisible()
  await page.goto(LOGIN)
  const code = await askForCode(page, host)
  const wrong = code === '000000' ? '000001' : '000000'
  await codeField(page).fill(wrong)
  await submit(page)
  await mistake('请先阅读并同意用户协议与隐私政策')
  await agree(page)
  await codeField(page).fill('12345')
  await submit(page)
  await mistake('请输入6位验证码')
  await codeField(page).fill(wrong)
  for (let i = 0; i < 5; i++) {
    const answer = page.waitForResponse('**/verify_phonenumber_vercode')
    await submit(page)
    await answer
    await mistake('验证码错误')
  }
  await submit(page)
  await mistake('验证码错误次数过多，请重新获取')

  // The page may have been closed while the person read the message.
  host.pass(60_000)
  await page.clock.install()
  await page.reload()
  await expect(phoneField(page)).toHaveValue(phonenumber)
  // As a list of contacts writes it.
  await phoneField(page).fill('138 0013 8000')
  await expect(phoneField(page)).toHaveValue(phonenumber)
  await page.clock.fastForward(60_000)
  const late = await askForCode(page, host)
  await agree(page)
  host.pass(5 * 60_000)
  await codeField(page).fill(late)
  await submit(page)
  await mistake('验证码已过期，请重新获取')
  await page.clock.fastForward(60_000)
  await codeField(page).fill(await askForCode(page, host))
  await submit(page)
  await isHome(page)
})

test('a forgotten password is replaced, and whoever knew the old one is out', async ({ page, host, browser }) => {
  const old = await browser.newPage({ baseURL: host.url })
  await old.goto('/')
  await signUp(old, host)
  host.pass(60_000)

  await page.goto(LOGIN)
  await page.getByText('忘记密码').tap()
  const sheet = page.getByRole('dialog')
  await sheet.getByPlaceholder('请输入手机号').fill('138 0013 8000')
  await sheet.getByText('获取验证码').tap()
  await expect(sheet.getByText('120秒')).toBeVisible()
  await sheet.getByPlaceholder('请输入验证码').fill(host.codes.latest(phonenumber)!)
  await sheet.getByPlaceholder('8-30位，包含字母和数字').fill(password)
  await sheet.getByPlaceholder('再次输入新密码').fill(password)
  // The code is good for one check; losing the answer to what follows must not cost another message.
  host.faults.add({ path: '/account_sys/findback_pwd', answer: { status: 502, body: 'Bad Gateway' }, times: 1 })
  await sheet.getByText('重置密码').tap()
  await expect(page.getByText('密码重置失败')).toBeVisible()
  await sheet.getByText('重置密码').tap()
  await expect(page.getByText('密码重置成功')).toBeVisible()
  await expect(sheet).toBeHidden()

  await expect(page.getByPlaceholder('请输入手机号')).toHaveCount(1)
  await expect(phoneField(page)).toHaveValue(phonenumber)
  await page.getByText('密码登录').tap()
  // As phones fill it in.
  await phoneField(page).fill('+86 138 0013 8000')
  await page.getByPlaceholder('请输入密码').fill(password)
  await agree(page)
  await page.getByRole('button', { name: '登录', exact: true }).tap()
  await isHome(page)

  const hears = await listen(old)
  await old.goto('/')
  await hears('登录已失效，请重新登录')
  await expect(phoneField(old)).toBeVisible()
  await old.close()
})

test('an invitation that was opened first binds once, after the sign-up', async ({ page, host }) => {
  const friend = host.signUp('13900139000')
  const { invite_code } = await host.post('/account_sys/get_invitation_msg', {}, friend)
  const paths = watchRequests(page)
  await page.goto(`/qy/app?invite_code=${invite_code}`)
  await signUp(page, host)
  await page.goto('/')
  await isHome(page)
  expect(paths.filter(path => path === '/account_sys/sign_invite_code')).toHaveLength(1)
  expect(await host.post('/account_sys/get_invitation_msg', {}, friend)).toMatchObject({ used_count: 1 })
})

test('whoever is signed in stays so without the host, and the next person starts afresh', async ({ page, host }) => {
  await page.goto('/')
  await signUp(page, host)
  await page.route('**/account_sys/**', route => route.abort())
  await page.goto(LOGIN)
  await isHome(page)
  await page.unroute('**/account_sys/**')
  await page.reload()
  await isHome(page)
  expect(await stored(page)).toContain(phonenumber)

  host.db.run('DELETE FROM session')
  await page.reload()
  await expect(phoneField(page)).toHaveValue(phonenumber)
  await phoneField(page).fill('13900139000')
  await page.getByText('《用户协议》').tap()
  await expect(page.frameLocator('iframe').getByText('您的账号')).toBeVisible()
  await page.goBack()
  await expect(phoneField(page)).toHaveValue('13900139000')
  await signUp(page, host, '13900139000')
  await expect.poll(() => stored(page)).not.toContain(phonenumber)
})

test('a full phone says that it will forget who is signed in', async ({ page, host }) => {
  await page.addInitScript(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('full', 'QuotaExceededError')
    }
  })
  await page.goto(LOGIN)
  await signUp(page, host)
  await expect(page.getByRole('dialog').getByText('关闭后可能需要重新登录')).toBeVisible()
})

test('a double tap sends one request, and no secret leaves its place', async ({ page, host }) => {
  const seen: string[] = []
  page.on('console', message => seen.push(message.text()))
  page.on('request', request => seen.push(request.url()))
  page.on('framenavigated', frame => seen.push(frame.url()))
  const paths = watchRequests(page)
  await page.goto(LOGIN)
  await agree(page)
  await phoneField(page).fill(phonenumber)
  await page.getByText('获取验证码').dblclick()
  await expect(page.getByText('60秒')).toBeVisible()
  const code = host.codes.latest(phonenumber)!
  await codeField(page).fill(code)
  await page.getByRole('button', { name: '登录/注册' }).dblclick()
  await isHome(page)

  const sent = (name: string) => paths.filter(path => path === `/account_sys/${name}`).length
  expect(['phonenumber_sendcode', 'verify_phonenumber_vercode', 'regist_login_account'].map(sent)).toEqual([1, 1, 1])
  const credential = /"([\w-]{43})"/.exec(await stored(page))![1]!
  expect(seen.filter(text => [code, credential, phonenumber].some(secret => text.includes(secret)))).toEqual([])
})

test('another tab follows whoever signs in', async ({ page, host, context }) => {
  await page.goto('/')
  await signUp(page, host)
  const other = await context.newPage()
  await other.goto('/')
  await isHome(other)
  host.db.run('DELETE FROM session')
  await page.reload()
  await expect(phoneField(page)).toBeVisible()
  await expect(phoneField(other)).toBeVisible()
  await signUp(page, host, '13900139000')
  await isHome(other)
})
