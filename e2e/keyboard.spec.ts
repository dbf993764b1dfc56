import type { Page } from '@playwright/test'
import { expect, says, startWith, test } from './fixtures'

// At a computer, by the keyboard alone: whatever is done every day is found by its role and its name.
test.use({ household: true, isMobile: false, hasTouch: false, viewport: { width: 900, height: 812 } })

type Role = 'button' | 'listbox' | 'tab' | 'textbox' | 'checkbox' | 'radio'

/** Goes on with Tab until it is there, or back from the page's beginning to its end; once more where a page still slides in. */
async function reach(page: Page, role: Role, name: string | RegExp, key = 'Tab') {
  const focused = page.getByRole(role, { name }).and(page.locator(':focus'))
  await expect(async () => {
    for (let stops = 0; stops < 120 && !(await focused.count()); stops++) await page.keyboard.press(key)
    expect(await focused.count()).toBe(1)
  }).toPass({ timeout: 10_000 })
  await expect(focused).toBeVisible()
}
async function press(page: Page, name: string | RegExp, role: Role = 'button') {
  await reach(page, role, name)
  await page.keyboard.press(role === 'checkbox' ? 'Space' : 'Enter')
}
async function write(page: Page, name: string | RegExp, text: string) {
  await reach(page, 'textbox', name)
  await page.keyboard.type(text)
}
async function openTab(page: Page, name: string) {
  await reach(page, 'button', name, 'Shift+Tab')
  await page.keyboard.press('Enter')
}
/** Pages slide in, and take the focus then. */
const arrives = (page: Page, name: string) => expect(page.getByRole('region', { name }).last()).toBeFocused()
const opens = (page: Page, name: string) => expect(page.getByRole('dialog', { name })).toBeFocused()

test('a day is written down', async ({ page }) => {
  await page.goto('/')
  await press(page, '密码登录', 'tab')
  await write(page, '请输入手机号', '13800138000')
  await write(page, '请输入密码', 'tabiro2026')
  await press(page, '我已阅读并同意', 'checkbox')
  await press(page, /^登录$/)

  await press(page, '干饭日记')
  await arrives(page, '饮食记录')
  await press(page, '添加饮食项目')
  await opens(page, '添加饮食')
  await press(page, '消耗')
  await opens(page, '选择消耗')
  await write(page, '数量', '2,5')
  await press(page, '确认')
  // What lies below the picker can't be reached, and the form is there again.
  await expect(page.getByRole('button', { name: /^消耗 2\.5/ })).toBeFocused()
  await press(page, '保存')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await press(page, '保存')
  await says(page, '已成功保存到记录中')

  await press(page, /^体重$/)
  await arrives(page, '体重')
  await press(page, '记录体重')
  await write(page, '体重', '4,3')
  await page.keyboard.press('Enter')
  await says(page, '已保存')
  await press(page, '返回')

  await press(page, '记账')
  await press(page, '记一笔')
  await write(page, '金额', '35,50')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: /-35\.50/ }).first()).toBeVisible()
  await press(page, /^删除 .* -35\.50/)
  await opens(page, '删除记录')
  await press(page, '删除')
  await expect(page.getByRole('button', { name: /-35\.50/ })).toHaveCount(0)
})

test('an item is used up', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await arrives(page, 'Tabiro')
  await openTab(page, '囤货')
  await press(page, '用完 室内猫粮')
  await says(page, '已用完')
  // One more piece can be opened where the last one was used up.
  await expect(page.getByRole('button', { name: '使用 室内猫粮' })).toBeFocused()
})

test('zor is asked twice', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await arrives(page, 'Tabiro')
  await openTab(page, 'zor')
  await opens(page, 'zor')
  for (const question of ['猫咪不爱喝水怎么办', '那吃饭呢']) {
    await write(page, '发送消息或者按住说话', question)
    await page.keyboard.press('Enter')
    await expect(page.getByRole('log').getByText(question)).toBeVisible()
    // As soon as the answer has ended, the next one can be typed.
    await expect(page.getByRole('textbox', { name: '发送消息或者按住说话' })).toBeFocused()
  }
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: 'zor', exact: true })).toBeFocused()
})

test('a drink is written down and corrected, and a reminder set', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp(), remind_task_support_guide_shown_v1: '1' })
  await arrives(page, 'Tabiro')
  await press(page, '吨水日记')
  await arrives(page, '饮水记录')
  await press(page, '添加饮水项目')
  await opens(page, '添加饮水')
  await press(page, /^饮用量/)
  await opens(page, '选择饮用量')
  await reach(page, 'listbox', /./)
  await page.keyboard.press('ArrowDown')
  await press(page, '确认')
  await press(page, '保存')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await press(page, '保存')
  await says(page, '已成功保存到记录中')
  await expect(page.getByRole('button', { name: '吨水日记' })).toBeFocused()

  await openTab(page, '日志')
  await press(page, /^编辑 水/)
  await opens(page, '编辑饮水')
  await write(page, '备注', '喝得很香')
  await press(page, '保存')
  await expect(page.getByRole('region', { name: 'Tabiro' }).getByText('喝得很香')).toBeVisible()

  await openTab(page, '记录')
  await press(page, /提醒$/)
  await arrives(page, '提醒')
  await press(page, /^新增提醒/)
  await arrives(page, '新增提醒')
  await press(page, '保存')
  await says(page, '提醒已保存')
})

test('yesterday is found in the calendar, and something there corrected', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await arrives(page, 'Tabiro')
  const [today, yesterday] = [0, 86_400_000].map(ago =>
    new Date(host.now - ago).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }),
  ) as [string, string]
  await openTab(page, '日志')
  if (yesterday.slice(0, 7) !== today.slice(0, 7)) {
    await press(page, '选择月份')
    await reach(page, 'listbox', '年份')
    if (today.slice(5, 7) === '01') await page.keyboard.press('ArrowUp')
    await reach(page, 'listbox', '月份')
    await page.keyboard.press(today.slice(5, 7) === '01' ? 'End' : 'ArrowUp')
    await press(page, '确认')
    await reach(page, 'button', /^\d+月\d+日 /)
  } else {
    // One day of the month is reached, and the arrows go on from there.
    await reach(page, 'button', /^\d+月\d+日 /)
    await page.keyboard.press('ArrowLeft')
  }
  await press(page, `${yesterday.slice(5, 7)}月${yesterday.slice(8)}日`)
  await expect(page.getByRole('heading', { name: `${Number(yesterday.slice(8))}日` })).toBeFocused()
  await press(page, new RegExp(`^编辑 .*${yesterday}`))
  await opens(page, '编辑饮食')
  await write(page, '备注', '吐了一半')
  await press(page, '保存')
  await expect(page.getByRole('region', { name: 'Tabiro' }).getByText('吐了一半')).toBeVisible()
})

test('what comes gets the focus, and on the way back whatever led there', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto('/package_vip/pet-paper/index?reportType=weekly')
  const letter = page.getByRole('button', { name: /周报/ }).nth(1)
  // The welcome stands above the list at first.
  await expect(async () => {
    await letter.press('Enter')
    await expect(page.getByRole('region', { name: '报告' })).toBeFocused({ timeout: 500 })
  }).toPass()
  await press(page, '返回')
  await expect(letter).toBeFocused()

  await page.goto('/pages/redeem-gifts/redeem-gifts')
  await press(page, '兑换')
  await press(page, /^林小满/)
  await arrives(page, '收货地址')
  await page.goBack()
  await expect(page.getByRole('button', { name: /^林小满/ })).toBeFocused()

  await page.goto('/package_discover/pages/discover/feed')
  await press(page, '搜索')
  await page.keyboard.type('它')
  await page.keyboard.press('Enter')
  await expect(async () => {
    await page.keyboard.press('ArrowDown')
    expect(await page.locator('.area').evaluate(area => area.scrollTop)).toBeGreaterThan(0)
  }).toPass()
  await press(page, '取消')
  await expect(page.getByRole('button', { name: '搜索' })).toBeFocused()

  // In the list's order, from one column to the other.
  const posts = page.locator('article')
  const second = await posts.locator('nth=0').locator('xpath=../following-sibling::div[1]/article[1]').elementHandle()
  await posts.first().getByRole('button').last().press('Tab')
  expect(await second!.evaluate(post => post.contains(document.activeElement))).toBe(true)

  // A button that is gone once it was pressed leaves the focus where it stood.
  host.faults.add({ path: '/account_sys/get_user_mails', answer: { status: 500, body: '' } })
  await page.goto('/pages/mailbox/mailbox')
  await reach(page, 'button', '重试')
  host.faults.clear()
  await page.keyboard.press('Enter')
  await expect(page.getByText('换季了')).toBeVisible()
  await expect(page.locator('.area:focus, .area :focus')).toHaveCount(1)
})
