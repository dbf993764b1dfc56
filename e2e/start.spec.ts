import { spawn, spawnSync } from 'node:child_process'
import { rm } from 'node:fs/promises'
import { expect, listen, startWith, test } from './fixtures'

const TABBAR = '[data-path="/pages/tabbar-container/tabbar-container"]'

test('a newer app is demanded, and nothing leads past that', async ({ page, host }) => {
  Object.assign(host.settings, { appVersion: 300, mustUpdate: true })
  const dialog = page.getByRole('dialog').filter({ hasText: '需要手动更新后才能继续使用' })
  await page.goto('/')
  await expect(dialog).toBeVisible()
  await page.keyboard.press('Escape')
  await page.mouse.click(10, 10)
  await expect(dialog).toBeVisible()
  await dialog.getByRole('button').click()
  await expect(page.getByText('请前往应用商店更新到最新版本')).toBeVisible()
  await expect(dialog).toHaveCount(1)
  await page.reload()
  await expect(dialog).toBeVisible()
})

test('a family session that ends leads back to the own account', async ({ page, host }) => {
  await listen(page)
  const mainAccountToken = host.signUp('13900139000')
  const userid = host.visitFamily('13800138000', '13900139000')
  await startWith(page, { userid, mainAccountToken, familyContext: { family_id: 1 } })
  await expect(page.locator(TABBAR)).toBeVisible()
  // What is still asked for would hear of it before the reload does.
  await page.waitForLoadState('networkidle')
  host.expire(userid)
  await page.reload()
  await expect(page.getByText('家庭登录已过期，已返回主账号')).toBeVisible()
  await expect(page.locator(TABBAR)).toBeVisible()
  // Whatever else the old session met has had its say.
  await page.waitForLoadState('networkidle')
  expect(await page.evaluate(() => window.said?.join())).not.toContain('登录已失效')
  await expect(page.locator(TABBAR)).toBeVisible()
})

test('the launch picture gives way to whatever page the app starts with', async ({ page }) => {
  await page.goto('/pages/common/policy/policy')
  await expect(page.locator('#launch')).toHaveCount(0, { timeout: 4000 })
})

test('a page that needs an account leads a stranger to sign in', async ({ page }) => {
  await page.goto('/pages/pet-manage/pet-manage')
  await expect(page.getByRole('button', { name: '登录/注册' })).toBeVisible()
  // It holds the focus then, which rounds off whatever else has it.
  const view = page.getByRole('region').last()
  await expect(view).toBeFocused()
  await expect(view).toHaveCSS('border-radius', '0px')
})

test('the start command opens the app, and its data survives the next start', async ({ page }) => {
  test.setTimeout(300_000)
  const DATA = 'test-results/data'
  await rm(DATA, { recursive: true, force: true })
  for (let start = 0; start < 2; start++) {
    const command = spawn('npm', ['start'], { env: { ...process.env, DATA, PORT: '0' }, detached: true })
    try {
      let said = ''
      command.stdout.on('data', text => (said += text))
      command.stderr.on('data', text => (said += text))
      // One that ends by itself tells why in what it said.
      await expect
        .poll(() => (command.exitCode === null ? said : `It ended: ${said}`), { timeout: 100_000 })
        .toMatch(/^It ended|http:\/\/localhost:/)
      expect(said).toContain('http://localhost:')
      await page.goto(/http:\S+/.exec(said)![0])
      await page.getByText('密码登录').tap()
      await page.getByPlaceholder('请输入手机号').fill('13800138000')
      await page.getByPlaceholder('请输入密码').fill('tabiro2026')
      await page.getByText('我已阅读并同意').tap()
      await page.getByRole('button', { name: '登录', exact: true }).tap()
      await expect(page.getByLabel('编辑布丁的档案')).toBeVisible()

      // Another one leaves its port alone, builds nothing, and names a port that neither it nor the community has.
      const { port: PORT } = new URL(page.url())
      const another = spawnSync('npm', ['start'], { env: { ...process.env, DATA, PORT }, encoding: 'utf8' })
      expect(another.status).toBe(1)
      expect(Number(/PORT=(\d+) npm start/.exec(another.stderr)![1])).toBeGreaterThan(Number(PORT) + 1)
    } finally {
      // One that has ended by itself has said why, and the test with it.
      if (command.exitCode === null) process.kill(-command.pid!)
    }
  }
})
