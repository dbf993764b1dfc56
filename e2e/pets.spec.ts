/*
 * Tests of the pets and of the home page around them: adding, choosing and deleting a pet, the
 * ways from home, the tabs, working offline and a family guest. `signInWith` signs up with the
 * named cats and starts the app, and `isCurrent` reads from the picture's label which pet is
 * chosen. Several tests leave, reload or lose the session in the middle of a save, since that is
 * where data or the place in the app could be lost.
 */
import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { button, expect, lit, says, signUp, signUpWithCats, startWith, test } from './fixtures'

const photo = 'app/public/static/images/cat_happy.png'

/**
 * The picture on home is both the sign of the chosen pet and the button that opens its profile.
 */
const current = (page: Page) => page.locator('#newbie-guide-pet-avatar')
const isCurrent = (page: Page, name: string) => expect(current(page)).toHaveAccessibleName(`编辑${name}的档案`)
/** What the page on top was opened with. */
const address = (page: Page) => page.evaluate(() => (history.state as { url: string }).url)

/**
 * Returns a function that asks the host for the pets anew at each call, so a test can compare what
 * was really saved with what the page shows. Without names the account starts with no pet.
 */
async function signInWith(page: Page, host: TestHost, ...pets: string[]) {
  const { userid } = await signUpWithCats(host, ...pets)
  // The guide that lies over the reminders on the first visit has been seen.
  await startWith(page, { userid, remind_task_support_guide_shown_v1: '1' })
  return async () => Object.values((await host.post('/account_sys/get_all_regist_pet', {}, userid)).petid_msg)
}

test('a new pet with breed, allergies and picture; a refused picture leaves one pet, not two', async ({
  page,
  host,
}) => {
  const pets = await signInWith(page, host)
  await expect(page.getByText('暂无宠物信息')).toBeVisible()
  await lit(page).tap()
  await page.getByPlaceholder('请输入宠物名').fill('团子')
  await button(page, /^性别/).tap()
  await page.getByRole('listbox').press('ArrowDown')
  await button(page, '确认').tap()
  await button(page, /^品种/).tap()
  // The search also understands the English name: `ragdoll` finds 布偶猫.
  await page.getByPlaceholder('搜索或输入品种...').fill('ragdoll')
  await button(page, /^布偶猫/).tap()
  await button(page, /^过敏情况/).tap()
  await button(page, '肉蛋奶').tap()
  await page.getByText('牛肉').tap()
  await button(page, '确认').tap()

  const chooser = page.waitForEvent('filechooser')
  await button(page, '点击上传头像').tap()
  await (await chooser).setFiles(photo)
  await button(page, '完成').tap()
  // Until saving, the picture is a local blob; after it, the address must be one of the host's.
  await expect(button(page, '更换头像').locator('img')).toHaveAttribute('src', /^blob:/)

  // Refuses the picture once and nothing else, so the pet itself is already registered when the
  // message appears.
  host.faults.add({ path: '/account_sys/upload_avatar', answer: { body: { code: 429, msg: '过几天再试' } }, times: 1 })
  await button(page, '保存').dblclick()
  await expect(page.getByText('过几天再试')).toBeVisible()
  await expect(page.getByText('编辑宠物档案')).toBeVisible()
  // The second save has to go on with the registered pet and send the picture again, not register
  // another 团子.
  await button(page, '保存').tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  await expect(page.getByText('宠物数据已更新')).toBeVisible()

  await isCurrent(page, '团子')
  await expect(current(page).locator('img')).toHaveAttribute('src', /\/cdn\/avatars\//)
  // An array must also match in length, so a second pet would fail here.
  expect(await pets()).toMatchObject([{ petname: '团子', gender: '女', breed: '布偶猫', allergy: ['牛肉'] }])
})

test('whoever leaves while a pet is saved hears of it, and isn’t sent back', async ({ page, host }) => {
  await signInWith(page, host, '布丁')
  await current(page).tap()
  await page.getByPlaceholder('请输入体重').fill('5.2')
  // A second's delay leaves time to go back before the answer arrives.
  host.faults.add({ path: '/account_sys/update_pet_basic_msg', delay: 1000, times: 1 })
  await button(page, '保存').tap()
  await expect(page.getByText('保存中...')).toBeVisible()
  await page.goBack()
  await expect(page.getByText('保存成功')).toBeVisible()
  await button(page, '吨水日记').tap()
  await expect(page.getByText('宠物数据已更新')).toBeVisible()
  // By now the save has ended while another page is open. Its closing step back must not be
  // applied to this page.
  await expect.poll(() => address(page)).toContain('drink')
  await page.goBack()
  await expect(page.getByText('5.2kg')).toBeVisible()
})

test('the pet that was chosen stays so, until it is deleted', async ({ page, host }) => {
  // Two pets share a name, so the list adds the id to tell them apart. The third one registered is
  // 豆豆（ID:3）.
  await signInWith(page, host, '布丁', '豆豆', '豆豆')
  await isCurrent(page, '布丁')
  await button(page, /选择宠物/).tap()
  await page.getByText('豆豆（ID:3）').tap()
  await button(page, '确认').tap()
  await isCurrent(page, '豆豆')
  await page.reload()
  await isCurrent(page, '豆豆')

  await page.goto('/pages/pet-manage/pet-manage')
  // The last of the two is the chosen one. Once it is deleted, home has to fall back on 布丁 and not
  // go on with an id that is gone.
  await button(page, '删除豆豆').last().tap()
  await button(page, '确定').tap()
  await expect(page.getByText('删除成功')).toBeVisible()
  await expect(page.getByRole('article')).toHaveCount(2)
  await button(page, '返回').tap()
  await isCurrent(page, '布丁')
  await button(page, /选择宠物/).tap()
  // A string here must match the whole text: with a single 豆豆 left, the id is no longer added.
  await expect(page.getByRole('listbox').getByText('豆豆')).toHaveText('豆豆')
})

test('every way from home leads to its page, with what that page needs', async ({ page, host }) => {
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await signInWith(page, host, '布丁')
  await isCurrent(page, '布丁')
  const ways = page.locator('.strip button, .grid button, #newbie-guide-mail-entry')
  const opened: Record<string, string> = {}
  for (const way of await ways.all()) {
    // The entry to the mailbox has no text of its own, so it gets its name here.
    const name = (await way.innerText()).trim() || '邮箱'
    if (name === 'AI问诊') continue
    await way.press('Enter')
    // Home's address contains `tabbar`. Waiting until it is gone, and after going back until it
    // has returned, keeps one way's address from being noted under the next name.
    await expect.poll(() => address(page)).not.toContain('tabbar')
    opened[name] = await address(page)
    await page.goBack()
    await expect.poll(() => address(page)).toContain('tabbar')
  }
  // `form('eat')` gives `/package_daily_data_forms/eat/eat`. With a type, `?type=` and the encoded
  // type follow; an empty type adds nothing.
  const form = (name: string, type = '') =>
    `/package_daily_data_forms/${name}/${name}${type && `?type=${encodeURIComponent(type)}`}`
  // Uses the button's label as the type. 剔脚毛 can't go through here, because its form expects 剃脚毛,
  // written with another character.
  const all = (name: string, types: string[]) => Object.fromEntries(types.map(type => [type, form(name, type)]))
  // Compares the whole object, so a new button without an expected address fails just like a
  // missing one.
  expect(opened).toEqual({
    干饭日记: form('eat'),
    吨水日记: form('drink'),
    玩乐日记: form('playplay'),
    尿便日记: form('pee-poo'),
    保健品: form('supplement'),
    用药: form('use-medication'),
    驱虫: form('quchong'),
    看病: form('to-hospital'),
    疫苗: form('vaccinum'),
    体重: form('weight'),
    ...all('cleaning-care', ['洗澡', '梳毛', '刷牙', '擦眼屎', '剪指甲', '洗耳朵']),
    剔脚毛: form('cleaning-care', '剃脚毛'),
    ...all('cleaning-disinf', ['消毒', '洗碗', '换猫砂', '洗猫砂盆', '换滤芯', '换干燥剂']),
    周报: '/package_vip/pet-paper/index?reportType=weekly',
    月报: '/package_vip/pet-paper/index?reportType=monthly',
    提醒: '/package_reminder/pages/remind-list/remind-list',
    记账: '/package_accounting/pages/accounting/accounting',
    邀请好友: '/pages/redeem-invite/redeem-invite',
    家庭: '/package_family/pages/family-list/family-list',
    扭蛋机: '/package_vip/food-gacha/pages/index',
    社区: '/pages/common/webview/webview-community',
    邮箱: '/pages/mailbox/mailbox',
  })
})

test('the tabs lie side by side, each as it was left', async ({ page, host }) => {
  await page.goto('/')
  await expect(page.getByPlaceholder('请输入手机号'), 'a stranger signs in first').toBeVisible()
  // The first request for the pets fails. Home must say so, for an empty list would look as if
  // there were no pets, and must ask again when its tab is opened anew.
  host.faults.add({ path: '/account_sys/get_all_regist_pet', answer: { status: 502, body: '' }, times: 1 })
  await signInWith(page, host, '布丁')
  await expect(button(page, '加载失败'), 'not an empty list').toBeVisible()
  await page.locator('#tab-item-1').tap()
  await page.locator('#tab-item-0').tap()
  await isCurrent(page, '布丁')
  await button(page, '周报').scrollIntoViewIfNeeded()
  await page.locator('#tab-item-1').tap()
  await expect(page.getByRole('heading', { name: '日志' })).toBeVisible()
  await expect(button(page, '周报')).toBeHidden()
  await page.locator('#tab-item-0').tap()
  // The tab was scrolled down to this button before it was left, so being in view again means that
  // the scroll position was kept.
  await expect(button(page, '周报')).toBeInViewport()
  await page.goto('/pages/tabbar-container/tabbar-container?tab=record')
  await expect(page.getByRole('heading', { name: '日志' })).toBeVisible()
})

test.describe('without the host', () => {
  // The offline start depends on the service worker, so this group allows it explicitly.
  test.use({ serviceWorkers: 'allow' })
  test('the same home is there within a second', async ({ page, host }) => {
    await signInWith(page, host, '布丁')
    await isCurrent(page, '布丁')
    // The worker must control the page before the reload, and the reload must come to rest before
    // the host closes. Otherwise parts of home might not be stored yet.
    await page.waitForFunction(() => navigator.serviceWorker.controller)
    await page.reload({ waitUntil: 'networkidle' })
    await host.close()
    await page.reload()
    await expect(current(page)).toBeVisible({ timeout: 1000 })
    await isCurrent(page, '布丁')
    await expect(page.locator('#launch')).toHaveCount(0)
    // An image that failed to load has a natural width of 0, even though its element is visible.
    await expect(button(page, '吨水日记').locator('img')).not.toHaveJSProperty('naturalWidth', 0)
    await button(page, '日志').tap()
    for (const name of ['记录', '日志', '列表视图'])
      await expect(button(page, name).locator('img')).not.toHaveJSProperty('naturalWidth', 0)
  })
})

test('a family’s guest sees the pets, and only what is theirs to use', async ({ page, host }) => {
  // The pet belongs to the first account; the guest sees it through the family and has none of
  // their own. The second sign-up stands for the guest's main account.
  await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, host.signUp())
  const userid = host.visitFamily()
  const mainAccountToken = host.signUp('13900139000')
  await startWith(page, { userid, mainAccountToken, familyContext: { family_id: 1 } })
  await isCurrent(page, '布丁')
  await expect(page.getByText('清洁记录')).toBeVisible()
  // Closed ways are absent from home, whereas the pet's picture stays and answers a tap with an
  // explanation.
  for (const closed of ['记账', '周报', '邮箱']) await expect(button(page, closed)).toHaveCount(0)
  await current(page).tap()
  await expect(page.getByText('家庭子账号暂不支持该功能')).toBeVisible()
})

test('a new pet outlasts the session that ended while it was written', async ({ page, host }) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid, im_user_phone_number: '13800138000' })
  // Loads the page anew each time, so a name that is still in the field must come from what was
  // stored, not from memory.
  const open = async () => {
    await page.goto('/pages/pet-manage/pet-manage')
    await button(page, '添加宠物').last().tap()
  }
  await open()
  const name = page.getByPlaceholder('请输入宠物名')
  await name.fill('团子')
  // A hint is no answer: it isn't saved yet.
  await button(page, '保存').tap()
  await says(page, '请选择性别')
  await open()
  await expect(name).toHaveValue('团子')
  // The picker is confirmed as it stands, which is enough to get past the hint and send the pet.
  await button(page, '性别').tap()
  await button(page, '确认').tap()
  // Ended just before saving, so the host turns the request away and the sign-in appears with the
  // pet still unsaved.
  host.expire(userid)
  await button(page, '保存').tap()
  await signUp(page, host)
  await open()
  await expect(name).toHaveValue('团子')
})
