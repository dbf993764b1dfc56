import { expect, startWith, test } from './fixtures'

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
  await page.waitForTimeout(2000)
  await expect(page.locator(TABBAR)).toBeVisible()
})

test('a page that needs an account leads a stranger to sign in', async ({ page }) => {
  await page.goto('/pages/pet-manage/pet-manage')
  await expect(page.getByRole('button', { name: '登录/注册' })).toBeVisible()
})
