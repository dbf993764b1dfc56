import type { Locator, Page } from '@playwright/test'
import { addEntry } from '../host/ledger'
import { addCategory } from '../host/ledger/categories'
import type { TestHost } from '../host/testing'
import { button, drag, expect, startWith, test } from './fixtures'

const PAGE = '/package_accounting/pages/accounting/accounting'
const row = (page: Page, text: string) => page.locator('.entry-row').filter({ hasText: text })
const sheet = (page: Page) => page.getByRole('dialog')
const shanghai = (ms: number) => new Date(ms + 8 * 3600_000).toISOString().slice(0, 10)

/** Opens the book with an entry of today for each amount, in yuan. */
async function openBook(page: Page, host: TestHost, amounts: number[] = [], category = '食品') {
  const userid = host.signUp()
  const { id } = host.db.get<{ id: number }>('SELECT id FROM account')!
  const record_ts = Date.parse(`${shanghai(host.now)}T00:00:00+08:00`) / 1000
  for (const yuan of amounts)
    addEntry(host.db, id, { amount: yuan * 100, type: 2, category, remark: `第${yuan}笔`, record_ts })
  await startWith(page, { userid })
  await page.goto(PAGE)
}

async function write(page: Page, yuan: string, type = '支出') {
  await button(page, '记一笔').tap()
  if (type !== '支出') await sheet(page).getByRole('tab', { name: type }).tap()
  await sheet(page).getByLabel('金额').tap()
  await page.keyboard.type(yuan)
  await button(page, '确定').tap()
  await expect(sheet(page)).toHaveCount(0)
}

async function swipeAway(page: Page, entry: Locator) {
  await drag(page, entry, -150, 4)
  await entry.getByRole('button', { name: '删除' }).tap()
  await page.getByRole('dialog', { name: '删除记录' }).getByRole('button', { name: '删除' }).tap()
  await expect(entry).toHaveCount(0)
}

test('what is written and deleted is so in the list and in all sums', async ({ page, host }) => {
  await openBook(page, host, [7, 30])
  await write(page, '12.50')
  await write(page, '80', '入账')
  const sums = page.locator('.sums')
  await expect(sums).toHaveText(/49\.50.*80\.00/)
  await button(page, '统计').tap()
  for (const span of ['周', '月', '年']) {
    await page.getByRole('tab', { name: span }).tap()
    await expect(page.locator('.total b')).toHaveText('¥ 49.50')
  }
  await button(page, /^食品/).tap()
  await swipeAway(page, sheet(page).locator('.entry-row').filter({ hasText: '第30笔' }))
  await expect(sheet(page).locator('.total b')).toHaveText('¥ 19.50')
  await button(page, '关闭').tap()

  await button(page, '明细').tap()
  await expect(row(page, '第30笔')).toHaveCount(0)
  await expect(sums).toHaveText(/19\.50.*80\.00/)
})

test('an entry goes to another day, and from there away', async ({ page, host }) => {
  await openBook(page, host, [7, 30])
  await row(page, '第30笔').tap()
  await sheet(page).getByRole('button', { name: '日期' }).tap()
  const first = shanghai(host.now).endsWith('01')
  await page.getByRole('listbox', { name: '日期' }).press(first ? 'ArrowDown' : 'ArrowUp')
  await button(page, '确认').tap()
  await button(page, '保存').tap()
  await expect(page.locator('.day')).toHaveCount(2)
  await expect(row(page, '第30笔')).toHaveCount(1)
  await swipeAway(page, row(page, '第30笔'))
  await expect(page.locator('.day')).toHaveCount(1)
})

test('when a connection breaks and the browser sends an entry again, it is there once', async ({ page, host }) => {
  await openBook(page, host)
  host.faults.add({ path: '/ledger_sys/insert_new_record', loseAnswer: true, times: 1 })
  await write(page, '5')
  await expect(row(page, '-5.00')).toBeVisible()
  expect(host.db.all('SELECT id FROM ledger_entry')).toHaveLength(1)
})

test('forty-five entries scroll to their end', async ({ page, host }) => {
  await openBook(
    page,
    host,
    Array.from({ length: 45 }, (_, index) => index + 1),
  )
  await expect(row(page, '第45笔')).toBeVisible()
  await page.mouse.move(180, 400)
  await expect(async () => {
    await page.mouse.wheel(0, 9999)
    await expect(page.getByText('没有更多了')).toBeInViewport({ timeout: 100 })
  }).toPass()
  await expect(page.locator('.entry-row')).toHaveCount(45)
})

test('an own category goes first under a finger, and leaves its entries behind', async ({ page, host }) => {
  await openBook(page, host)
  await button(page, '类别').tap()
  await page.getByLabel('类别名称').fill('玩具')
  await button(page, '新增').tap()
  await button(page, '创建').tap()
  const [toys, food] = [button(page, '玩具'), button(page, '食品')]
  const [from, to] = [(await toys.boundingBox())!, (await food.boundingBox())!]
  await drag(page, toys, to.x - from.x, to.y - from.y, button(page, '完成'))
  await button(page, '完成').tap()
  await expect(button(page, '完成')).toHaveCount(0)

  await page.reload()
  await write(page, '5')
  await expect(row(page, '玩具')).toBeVisible()
  await button(page, '类别').tap()
  await drag(page, toys, 0, 0, button(page, '完成'))
  await button(page, '删除玩具').tap()
  await button(page, '删除').tap()
  await expect(toys).toHaveCount(0)
  await page.reload()
  await expect(row(page, '玩具')).toBeVisible()
})

test.describe('on a small phone', () => {
  test.use({ viewport: { width: 320, height: 568 } })

  test('every category and its share can be reached', async ({ page, host }) => {
    await openBook(page, host)
    const { id } = host.db.get<{ id: number }>('SELECT id FROM account')!
    for (let index = 1; index <= 20; index++) {
      const category = `类${index}`
      addCategory(host.db, id, category)
      addEntry(host.db, id, { amount: 100, type: 2, category, remark: '', record_ts: Math.floor(host.now / 1000) })
    }
    await page.reload()
    for (const tab of ['类别', '统计']) {
      await button(page, tab).tap()
      const last = button(page, tab === '类别' ? '类20' : /^类20/)
      await page.mouse.move(200, 380)
      await expect(async () => {
        await page.mouse.wheel(0, 9999)
        const { y, height } = (await last.boundingBox())!
        // Above the tabs.
        expect(y + height).toBeLessThan(568 - 50)
      }).toPass()
    }
  })
})

test.describe('on a phone in another time zone', () => {
  test.use({ timezoneId: 'America/Los_Angeles' })
  test('a changed remark moves no entry', async ({ page, host }) => {
    await openBook(page, host, [1])
    const before = host.db.get('SELECT record_time, category FROM ledger_entry')
    await row(page, '第1笔').tap()
    await sheet(page).getByLabel('备注').fill('罐头')
    await button(page, '保存').tap()
    await expect(row(page, '罐头')).toBeVisible()
    expect(host.db.get('SELECT record_time, category FROM ledger_entry')).toEqual(before)
  })
})
