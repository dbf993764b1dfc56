/*
 * Plays a shared family on two phones that talk to one host: `page` belongs to the owner, `friend`
 * to the one invited. Each test first brings accounts, pets or invitations about, partly by
 * posting to the host, then goes on by taps. Which pet the home page names tells whose household a
 * phone is in: 布丁 stands for the family, 橘子 or 团子 for the friend's own. What one phone does
 * reaches the other through the host, so the order of steps across both pages matters.
 */
import type { Browser, Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { keepEntry, startWithCats } from './entering'
import { button, expect, says, startWith, takeUp, test } from './fixtures'
import { phone } from './phone'

const LIST = '/package_family/pages/family-list/family-list'
const MESSAGES = '/package_family/pages/family-messages/family-messages'
const friendsNumber = '13900139000'

/**
 * Matches a part of the card's text, so a family's name finds one card, while a word such as 成员
 * can find several.
 */
const card = (page: Page, text: string) => page.locator('.card').filter({ hasText: text })
/** The pet that the home page is about. */
const isCurrent = (page: Page, name: string) => expect(button(page, `${name} 选择宠物`)).toBeVisible()

/** Another phone, on which somebody with a pet is signed in. */
async function secondPhone(browser: Browser, host: TestHost) {
  // A page taken from the browser gets a context of its own, so its storage and sign-in stay apart
  // from those of `page`.
  const page = await browser.newPage({ ...phone, baseURL: host.url, serviceWorkers: 'block' })
  const userid = host.signUp(friendsNumber)
  // Posted one after the other, so that 橘子 is the first pet and the one that the home page opens
  // with.
  for (const petname of ['橘子', '团子']) await host.post('/account_sys/regist_pet', { petname, gender: '男' }, userid)
  await startWith(page, { userid })
  await isCurrent(page, '橘子')
  return page
}
/**
 * Founds a family and invites somebody without touching a page. The invited number needs no
 * account yet: two tests call this before `friendsNumber` is signed up.
 */
async function found(host: TestHost, phonenumber: string, family_name: string, invited = friendsNumber) {
  const owner = host.signUp(phonenumber)
  await host.post('/account_sys/create_family', { family_name }, owner)
  await host.post('/account_sys/invite_family', { invite_user_phone: invited }, owner)
}
async function enter(page: Page, family: string) {
  await page.goto(LIST)
  await card(page, family).tap()
  // Tapped twice, entering must still end at the family's pet.
  await button(page, '进入家庭').dblclick()
  await isCurrent(page, '布丁')
}

test('two people feed one cat, and each has their own again afterwards', async ({ page, host, browser }) => {
  await startWithCats(page, host)
  const friend = await secondPhone(browser, host)
  await button(friend, '橘子 选择宠物').tap()
  // Moves the choice from 橘子 to 团子. As 团子 isn't the pet that the phone starts with, seeing it
  // again at the end shows that the friend's own choice was kept, not just the first pet taken.
  await friend.getByRole('listbox').press('ArrowDown')
  await button(friend, '确认').tap()
  await isCurrent(friend, '团子')

  await page.goto(LIST)
  await button(page, '创建家庭').tap()
  await page.getByPlaceholder('请输入家庭名称').fill(' 布丁的家 ')
  await button(page, '创建').last().dblclick()
  await says(page, '创建成功')
  await card(page, '布丁的家').tap()
  await button(page, '邀请成员').tap()
  // Ten digits, one short of a number, so nothing may be sent yet.
  await page.getByPlaceholder('请输入手机号').fill('1390013900')
  await button(page, '发送邀请').tap()
  await says(page, '请输入正确手机号')
  await page.getByPlaceholder('请输入手机号').fill(friendsNumber)
  await button(page, '发送邀请').tap()
  await says(page, '邀请已发送')

  await friend.goto(LIST)
  await button(friend, '家庭消息，有新邀请').tap()
  await button(friend, '同意').dblclick()
  await says(friend, '同意成功')
  await expect(friend.getByText('已同意')).toBeVisible()
  // One row for the owner and one for the friend: the double taps on 创建 and 同意 have left no
  // further member.
  expect(host.db.all('SELECT * FROM family_member')).toHaveLength(2)
  await enter(friend, '布丁的家')
  await button(friend, '干饭日记').tap()
  await button(friend, '+ 添加饮食项目').tap()
  await friend.getByPlaceholder(/喜不喜欢吃/).fill('阿树喂的')
  await keepEntry(friend)
  await button(friend, '保存').tap()
  await says(friend, '已成功保存到记录中')

  await page.goto('/')
  await button(page, '日志').tap()
  await expect(page.locator('.record-row')).toContainText('阿树喂的')

  await isCurrent(friend, '布丁')
  await button(friend, '我的').tap()
  await button(friend, '回主账号').dblclick()
  await isCurrent(friend, '团子')
})

test('whoever is removed is back at home, and finds there what they were typing', async ({ page, host, browser }) => {
  await startWithCats(page, host)
  await found(host, '13800138000', '布丁的家')
  const friend = await secondPhone(browser, host)
  await button(friend, '吨水日记').tap()
  await button(friend, '+ 添加饮水项目').tap()
  await friend.getByPlaceholder('可以记录一下详细情况哦~').fill('橘子喝了很多')
  await keepEntry(friend)
  // Loads the app anew, so what was typed under 橘子 has to outlast both this and the time in the
  // family.
  await friend.goto(MESSAGES)
  await button(friend, '同意').tap()
  await says(friend, '同意成功')
  await enter(friend, '布丁的家')

  await page.goto(LIST)
  await card(page, '布丁的家').tap()
  await button(page, '移除').tap()
  // The card and the dialog each have a button 移除; this one confirms.
  await page.getByRole('dialog').getByRole('button', { name: '移除' }).tap()
  await says(page, '已移除成员')
  await expect(page.locator('.member')).toHaveCount(1)

  // The first thing that the friend's phone does after the removal. The notice and the return to
  // 橘子 must follow from it.
  await button(friend, '日志').tap()
  await expect(friend.getByText('家庭登录已过期，已返回主账号')).toBeVisible()
  await isCurrent(friend, '橘子')
  await button(friend, '吨水日记').tap()
  await expect(friend.getByText('橘子喝了很多')).toBeVisible()
})

test('who joined or invited while the phone lay aside is there when it is taken up', async ({
  page,
  host,
  browser,
}) => {
  await startWithCats(page, host)
  const friend = await secondPhone(browser, host)
  await friend.goto(MESSAGES)
  // Waits for the empty list before anybody is invited. Otherwise the first load could already
  // bring the invitation, and `takeUp` would prove nothing. The single member further down is
  // awaited for the same reason.
  await expect(friend.getByText('暂无新邀请')).toBeVisible()
  await found(host, '13800138000', '布丁的家')
  await page.goto(LIST)
  await card(page, '布丁的家').tap()
  await expect(page.locator('.member')).toHaveCount(1)

  await takeUp(friend)
  await button(friend, '同意').tap()
  await says(friend, '同意成功')
  await takeUp(page)
  await expect(page.locator('.member')).toHaveCount(2)
})

test('two invitations can be answered at once', async ({ page, host }) => {
  await found(host, '13700137000', '外婆家')
  await found(host, '13600136000', '叔叔家')
  await startWith(page, { userid: host.signUp(friendsNumber) })
  await page.goto(MESSAGES)
  // Each answer takes 300 ms, so the second family is accepted while the first is still under way.
  host.faults.add({ path: '/account_sys/process_family_msg', delay: 300 })
  for (const family of ['外婆家', '叔叔家']) await card(page, family).getByRole('button', { name: '同意' }).dblclick()
  await expect(page.getByText('已同意')).toHaveCount(2)
  await button(page, '返回').tap()
  await page.goto(LIST)
  await expect(card(page, '成员')).toHaveCount(2)
})
