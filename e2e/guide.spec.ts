import type { Page } from '@playwright/test'
import { button, expect, leaveGuide, lit, signUp, signUpWithCats, startWith, test } from './fixtures'

const tip = (page: Page, title: string) => expect(page.getByRole('heading', { name: title })).toBeVisible()

/** The light lies around it, and goes with it. */
async function lies(page: Page, target: string) {
  const box = (selector: string) => page.locator(selector).evaluate(element => element.getBoundingClientRect().toJSON())
  await expect(async () => {
    const [hole, thing] = [await box('.spotlight .hole'), await box(target)]
    // zor's button swells by a hair.
    for (const side of ['left', 'top']) expect(Math.abs(Math.max(0, thing[side] - 8) - hole[side])).toBeLessThan(2.5)
    for (const side of ['right', 'bottom']) expect(Math.abs(thing[side] + 8 - hole[side])).toBeLessThan(2.5)
    const [{ left, top, right, bottom }, frame] = [await box('.spotlight .tip'), page.viewportSize()!]
    expect(Math.min(left, top, frame.width - right, frame.height - bottom), 'room around the tip').toBeGreaterThan(0)
  }).toPass()
}

for (const [width, height] of [
  [320, 568],
  [375, 812],
  [430, 932],
] as const)
  test(`a new account is led from its first cat to what zor can do, on ${width} × ${height}`, async ({
    page,
    host,
  }) => {
    await page.setViewportSize({ width, height })
    await page.goto('/')
    await signUp(page, host)
    await tip(page, '从这里登记爱宠')
    await lies(page, '#newbie-guide-pet-avatar')
    await page.touchscreen.tap(width / 2, height - 20)
    await lit(page).tap()
    await page.getByPlaceholder('请输入宠物名').fill('团子')
    await button(page, /^性别/).tap()
    await button(page, '确认').tap()
    await button(page, '保存').tap()

    await tip(page, '看看邮箱')
    await lies(page, '#newbie-guide-mail-entry')
    await lit(page).tap()
    await expect(page.getByRole('region', { name: '邮箱' })).toBeVisible()
    await page.goBack()

    await tip(page, '在这里记日常')
    await lies(page, '#newbie-guide-daily-record')
    await button(page, '吨水日记').tap()
    await expect(page.getByText('在吨水')).toBeVisible()
    await page.goBack()

    await tip(page, '认识zor')
    await lies(page, '#newbie-guide-doctor-cat')
    await lit(page).tap()
    await tip(page, '点开全能管家')
    await lies(page, '#mode-fullcontrol')
    await lit(page).tap()
    await tip(page, '这些智能功能可以帮你')
    await lies(page, '#newbie-guide-mode-panel')
    await lit(page).tap()
    await expect(lit(page)).toBeHidden()
    await page.getByRole('menuitemradio', { name: /智能录入/ }).tap()

    await page.reload()
    await expect(button(page, '团子 选择宠物')).toBeVisible()
    await page.waitForTimeout(1000)
    await expect(lit(page)).toBeHidden()
  })

test('who signed in by mistake gets out of the tour, which goes on when the app is next opened', async ({
  page,
  host,
}) => {
  await page.goto('/')
  await signUp(page, host)
  await leaveGuide(page)
  await button(page, '我的').tap()
  await button(page, '设置').tap()
  await expect(button(page, '退出登录')).toBeVisible()
  await page.goBack()
  await expect(lit(page)).toBeHidden()
  await page.reload()
  await lies(page, '#newbie-guide-pet-avatar')
  // The phone is turned to a larger type.
  await page.setViewportSize({ width: 430, height: 700 })
  await page.addStyleTag({ content: ':root { font-size: 24px }' })
  await lies(page, '#newbie-guide-pet-avatar')
  await page.keyboard.press('Escape')
  await expect(lit(page)).toBeHidden()
})

test('a list of pets that can’t be had isn’t an empty one: nobody is led through the app again', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  host.faults.add({ path: '/account_sys/get_all_regist_pet', answer: { status: 502, body: '' } })
  await startWith(page, { userid, [`newbie_guide_v1_${userid}`]: { done: true, step: 6 } })
  await expect(button(page, '加载失败')).toBeVisible()
  await page.waitForTimeout(1000)
  await expect(lit(page)).toBeHidden()
})

test('whoever is invited to a family may have come for its pets: nobody leads them to one of their own, unless they decline', async ({
  page,
  host,
}) => {
  const [owner, friend] = [host.signUp(), host.signUp('13900139000')]
  await host.post('/account_sys/create_family', { family_name: '布丁的家' }, owner)
  await host.post('/account_sys/invite_family', { invite_user_phone: '13900139000' }, owner)
  const known = page.waitForResponse('**/get_family_msgs')
  await startWith(page, { userid: friend })
  await known
  await button(page, '家庭').tap()
  await button(page, '家庭消息，有新邀请').tap()
  await button(page, '拒绝').tap()
  await expect(page.getByText('已拒绝')).toBeVisible()
  await page.goto('/')
  await tip(page, '从这里登记爱宠')
})
