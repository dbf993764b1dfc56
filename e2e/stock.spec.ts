import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import type { TestHost } from '../host/testing'
import { button, drag, expect, says, signUp, startWith, test, listen } from './fixtures'

test.use({
  household: true,
  hostOptions: {
    async *model() {
      yield '{"itemname":"室内猫粮","itembigclass":"食物","itemclass":"猫粮","stock_amount":2}'
    },
  },
})

const card = (page: Page, name: string) => page.locator('.item-card').filter({ hasText: name })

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
  await expect(page.locator('.item-card')).toContainText(['洗耳液', '牛肉粒'])

  await button(page, '精细筛选').tap()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: '已过期' }).tap()
  for (const name of ['食物', '罐头', '餐包']) await sheet.getByRole('button', { name }).tap()
  await sheet.getByRole('button', { name: '确定' }).tap()
  await expect(page.locator('.item-card')).toContainText(['鸭肉餐包', '鸡肉主食罐', '金枪鱼主食罐'])
  await expect(page.locator('.item-card')).toHaveCount(3)
})

test('a tag that is reached while its class still unfolds doesn’t slide away from the finger', async ({
  page,
  host,
}) => {
  await openStock(page, host)
  await button(page, '精细筛选').tap()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: '食物' }).click({ trial: true })
  await page.addStyleTag({ content: ':root { --calm: 60s }' })
  await sheet.getByRole('button', { name: '食物' }).tap()
  const slid = await sheet.getByRole('button', { name: '餐包' }).evaluate(async tag => {
    const unfolding = () => tag.closest('section')!.getAnimations()
    while (!unfolding().length) await new Promise(requestAnimationFrame)
    for (const each of unfolding()) each.currentTime = 24_000
    tag.focus()
    const { y } = tag.getBoundingClientRect()
    for (const each of unfolding()) each.finish()
    return tag.getBoundingClientRect().y - y
  })
  expect(slid).toBe(0)
})

test('a piece goes from the cupboard into use, and used up into the month’s costs', async ({ page, host }) => {
  const userid = await openStock(page, host)
  const date = new Date(host.now).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).replaceAll('-', '')
  const { itemname_costsum: before } = await host.post('/item_inv_pro/get_monthly_cost_msg', { date }, userid)
  const tins = card(page, '鸡肉主食罐')
  await drag(page, tins, -120, 4)
  await tins.getByRole('button', { name: '使用 鸡肉主食罐' }).dblclick()
  await says(page, '使用成功')
  await expect(tins).toContainText('已使用1件库存17')
  await drag(page, tins, -120, 4)
  await tins.getByRole('button', { name: '用完 鸡肉主食罐' }).click()
  await says(page, '已用完')
  await expect(tins).not.toContainText('已使用')
  await expect(tins).toContainText('库存17')

  await page.goto('/package_vip/cost-msg/cost-msg')
  await page.getByRole('button', { name: /^罐头/ }).tap()
  const now = (((before['鸡肉主食罐'] ?? 0) + 990) / 100).toFixed(2)
  await expect(page.getByText(`鸡肉主食罐¥ ${now}`)).toBeVisible()
})

test('of three items to delete, the one that isn’t all gone stays and is named', async ({ page, host }) => {
  await openStock(page, host)
  await button(page, '批量编辑').tap()
  await page.goBack()
  await button(page, '批量编辑').tap()
  for (const name of ['幼猫奶糕', '鸡肉主食罐', '牛肉粒']) await page.getByRole('checkbox', { name }).tap()
  await button(page, '删除').last().tap()
  await expect(page.getByText('确定要删除"鸡肉主食罐、幼猫奶糕、牛肉粒"吗？')).toBeVisible()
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
  await tins.getByRole('button', { name: '使用 鸡肉主食罐' }).click()
  await says(page, '操作失败')
  await expect(tins).toContainText('库存18')
})

test('a family’s cupboard is left with it, and the next person on this phone has their own', async ({ page, host }) => {
  const family = host.visitFamily('13800138000', '13900139000')
  const mainAccountToken = host.signUp('13900139000')
  await host.post('/account_sys/regist_pet', { petname: '橘子', gender: '男' }, mainAccountToken)
  const hears = await listen(page)
  await startWith(page, { userid: family, mainAccountToken, familyContext: { family_id: 1 } })
  await button(page, '囤货').tap()
  await expect(card(page, '室内猫粮')).toBeVisible()
  // Else it is the load under way that meets the end of the visit.
  await expect(button(page, '刷新')).toHaveAttribute('aria-busy', 'false')
  host.expire(family)
  await button(page, '日志').tap()
  await hears('家庭登录已过期，已返回主账号')
  await button(page, '囤货').tap()
  await expect(page.getByText('暂无物品')).toBeVisible()

  host.expire(mainAccountToken)
  await page.reload()
  await signUp(page, host)
  await button(page, '囤货').tap()
  await expect(card(page, '室内猫粮')).toBeVisible()
})

async function openForm(page: Page, way: string) {
  await button(page, '添加物品').tap()
  await page.getByRole('menuitem', { name: way }).tap()
}
async function choosePicture(page: Page, tapped: string, picture: string | Buffer) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, tapped).tap()
  const file = typeof picture === 'string' ? picture : { name: 'code.png', mimeType: 'image/png', buffer: picture }
  await (await chooser).setFiles(file)
}
const bag = 'host/stock/photos/kibble.jpg'

test('a new item keeps its cropped picture and is due in time; later only what is changed differs', async ({
  page,
  host,
}) => {
  const userid = await openStock(page, host)
  const newest = async () => (await host.post('/item_inv_pro/get_all_item_inv', {}, userid)).item_datas[0]!
  await openForm(page, '手动录入')
  await button(page, '保存').tap()
  await says(page, '请输入物品名称')
  await choosePicture(page, '添加图片', bag)
  await button(page, '完成').tap()
  await page.getByLabel('物品名称').fill('新的猫粮')
  await page.getByRole('button', { name: /^临期提醒/ }).tap({ force: true })
  await says(page, '请先输入过期日期才可以设置临期提醒')
  await page.getByRole('button', { name: /^过期日期/ }).tap()
  await page.getByRole('listbox', { name: '年份' }).press('ArrowDown')
  await button(page, '确认').tap()
  await page.getByLabel('临期提醒').fill('7')
  await page.getByLabel('临期提醒').blur()
  await expect(page.getByText('如何收到提醒?')).toBeVisible()
  await page.goBack()
  await page.getByLabel('单价').fill('12.345')
  await button(page, '保存').evaluate((save: HTMLElement) => [save.click(), save.click()])
  await says(page, '添加成功')
  await expect(card(page, '新的猫粮')).toBeVisible()
  const item = await newest()
  const last = new Date(host.now)
  last.setFullYear(last.getFullYear() + 1)
  const day = (date: Date) => Number(date.toLocaleDateString('sv').replaceAll('-', ''))
  expect(item).toMatchObject({ itemname: '新的猫粮', price: 1234, overdue_date: day(last), expiration_preday: 7 })
  last.setDate(last.getDate() - 7)
  expect(item.remind_date).toBe(day(last))
  expect(item.item_pic_url).toContain('/cdn/photos/')

  await card(page, '新的猫粮').tap()
  await page.getByLabel('物品名称').fill('换了名字')
  await page.goBack()
  await expect(page.getByText('您有未保存的更改，确定要离开吗？')).toBeVisible()
  await button(page, '取消').tap()
  await button(page, '保存').tap()
  await says(page, '保存成功')
  const { updated_at: _, item_version: __, ...changed } = await newest()
  expect({ ...item, ...changed }).toEqual({ ...item, itemname: '换了名字' })
})

test('two phones see each other’s changes, and neither loses one without a word', async ({ page, host }) => {
  const userid = await openStock(page, host)
  const [tins] = (await host.post('/item_inv_pro/get_all_item_inv', {}, userid)).item_datas
  const elsewhere = (fields: object) =>
    host.post('/item_inv_pro/update_item', { item_json: { item_id: tins!.item_id, ...fields } }, userid)
  const { item_id: _, ...another } = { ...tins!, itemname: '别人买的' }
  await host.post('/item_inv_pro/insert_item_inv', { item_json: another }, userid)
  await button(page, '记录').tap()
  const asked = page.waitForRequest('**/get_all_item_inv')
  await button(page, '囤货').tap()
  expect(Number((await asked).postDataJSON().item_version)).toBeGreaterThan(0)
  await expect(card(page, '别人买的')).toBeVisible()

  await card(page, tins!.itemname).first().tap()
  await elsewhere({ stock_amount: 7, price: 100 })
  // Its caret goes to the end.
  await page.getByLabel('单价').focus()
  await page.getByLabel('单价').fill('2')
  await button(page, '保存').tap()
  await says(page, '单价刚刚被其他人修改')
  await expect(button(page, '库存数量（件） 7')).toBeVisible()
  await expect(page.getByLabel('单价')).toHaveValue('2')
  await button(page, '保存').tap()
  await says(page, '保存成功')
  expect((await elsewhere({})).item_data).toMatchObject({ stock_amount: 7, price: 200 })
})

test('a barcode and a photo fill the form, and an unknown barcode is said', async ({ page, host }) => {
  await openStock(page, host)
  const barcode = async (code: string) => {
    const { buffer } = await readFile('node_modules/zxing-wasm/dist/writer/zxing_writer.wasm')
    prepareZXingModule({ overrides: { wasmBinary: buffer as ArrayBuffer } })
    const { image } = await writeBarcode(code, { format: 'EAN13', scale: 3 })
    return Buffer.from(await image!.arrayBuffer())
  }
  await openForm(page, '扫码录入')
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () =>
      new Promise((_, reject) => addEventListener('nocamera', () => reject(new Error('none'))))
  })
  await button(page, '开始扫码').tap()
  await choosePicture(page, '从相册选择', bag)
  await says(page, '图片中没有找到条形码')
  await page.evaluate(() => dispatchEvent(new Event('nocamera')))
  await says(page, '图片中没有找到条形码')
  await choosePicture(page, '从相册选择', await barcode('6900000000007'))
  await says(page, '未找到商品信息')
  await button(page, '开始扫码').tap()
  await choosePicture(page, '从相册选择', await barcode('6972845100136'))
  await expect(page.getByLabel('物品名称')).toHaveValue('全价鸡肉主食罐')
  await expect(button(page, '规格')).toHaveText('规格85g/罐')

  await page.goBack()
  await page.goBack()
  await openForm(page, '拍照录入')
  await choosePicture(page, '开始拍照', bag)
  await button(page, '完成').tap()
  await expect(page.getByLabel('物品名称')).toHaveValue('室内猫粮')
  await expect(button(page, '库存数量（件） 2')).toBeVisible()
  await expect(button(page, '分类标签 猫粮')).toBeVisible()
})

test('older addresses lead to the cupboard, too', async ({ page, host }) => {
  await openStock(page, host)
  await page.goto('/package_vip/inventory-system/pages/inventory-embed')
  await expect(card(page, '室内猫粮')).toBeVisible()
  await button(page, '日志').tap()
  await expect(button(page, '筛选')).toBeVisible()
  await page.goto('/package_vip/inventory-system/index')
  await expect(card(page, '室内猫粮')).toBeVisible()
  await expect(button(page, '囤货')).toHaveAttribute('aria-current', 'page')
})
