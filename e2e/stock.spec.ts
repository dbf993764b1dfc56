import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { drag, expect, startWith, test } from './fixtures'

test.use({ household: true })

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const card = (page: Page, name: string) => page.locator('.item-card').filter({ hasText: name })
const says = (page: Page, text: string) => expect(page.getByRole('status').getByText(text)).toBeVisible()

async function openStock(page: Page, host: TestHost) {
  const userid = host.signUp()
  await startWith(page, { userid })
  await button(page, '囤货').tap()
  await expect(card(page, '室内猫粮')).toBeVisible()
  return userid
}

test('what is there is found by a search, a chip or several tags', async ({ page, host }) => {
  await openStock(page, host)
  await page.getByPlaceholder('搜索物品名称').fill('鸡')
  await page.keyboard.press('Enter')
  await says(page, '找到 6 个物品')
  await expect(card(page, '室内猫粮'), 'by what it is made of').toBeVisible()
  await button(page, '清空搜索').tap()
  await button(page, '已过期').tap()
  await expect(page.locator('.item-card')).toContainText(['牛肉粒', '洗耳液'])

  await button(page, '精细筛选').tap()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: '已过期' }).tap()
  for (const name of ['食物', '罐头', '餐包']) await sheet.getByRole('button', { name }).tap()
  await sheet.getByRole('button', { name: '确定' }).tap()
  await expect(page.locator('.item-card')).toContainText(['鸡肉主食罐', '金枪鱼主食罐', '鸭肉餐包'])
  await expect(page.locator('.item-card')).toHaveCount(3)
})

test('a piece goes from the cupboard into use, and used up into the month’s costs', async ({ page, host }) => {
  const userid = await openStock(page, host)
  const date = new Date(host.now).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).replaceAll('-', '')
  const cost = async () =>
    (await host.post('/item_inv_pro/get_monthly_cost_msg', { date }, userid)).itemname_costsum['鸡肉主食罐'] ?? 0
  const before = await cost()
  const tins = card(page, '鸡肉主食罐')
  await drag(page, tins, -120, 4)
  await tins.getByRole('button', { name: '使用' }).dblclick()
  await says(page, '使用成功')
  await expect(tins).toContainText('已使用1件库存17')
  await drag(page, tins, -120, 4)
  await tins.getByRole('button', { name: '用完' }).click()
  await says(page, '已用完')
  await expect(tins).not.toContainText('已使用')
  await expect(tins).toContainText('库存17')
  expect((await cost()) - before).toBe(990)
})

test('of three items to delete, the one that isn’t all gone stays and is named', async ({ page, host }) => {
  await openStock(page, host)
  await button(page, '批量编辑').tap()
  for (const name of ['幼猫奶糕', '鸡肉主食罐', '牛肉粒']) await page.getByRole('checkbox', { name }).tap()
  await button(page, '删除').last().tap()
  await expect(page.getByText('确定要删除"幼猫奶糕、鸡肉主食罐、牛肉粒"吗？')).toBeVisible()
  await button(page, '确定删除').tap()
  await says(page, '成功删除 2 个物品')
  await says(page, '库存不为0，无法删除：鸡肉主食罐')
  for (let look = 0; look < 2; look++) {
    await expect(card(page, '鸡肉主食罐')).toBeVisible()
    await expect(card(page, '幼猫奶糕')).toBeHidden()
    await page.reload()
    await button(page, '囤货').tap()
  }
})

test('without a network the cupboard is there, and what can’t be done is said', async ({ page, host }) => {
  await openStock(page, host)
  await page.context().setOffline(true)
  await button(page, '记录').tap()
  await button(page, '囤货').tap()
  await button(page, '刷新').tap()
  await says(page, '数据加载失败')
  const tins = card(page, '鸡肉主食罐')
  await drag(page, tins, -120, 4)
  await tins.getByRole('button', { name: '使用' }).click()
  await says(page, '操作失败')
  await expect(tins).toContainText('库存18')
})
