/*
 * Tests of the account's own pages: profile, settings, rewards, the chat's manner, reminders and
 * embedded web pages. Most save something, reload and look again, so that what is shown must have
 * been kept and not merely left on the screen. Faults and double taps stand for a slow or failing
 * network and an impatient person. Stored values passed to `startWith` put the app into its
 * starting state before the first page loads.
 */
import type { Page } from '@playwright/test'
import { askForCode, button, expect, says, signUpWithCats, startWith, test } from './fixtures'

const PROFILE = '/account_sys/get_basic_msg_of_user'

async function openMe(page: Page) {
  await button(page, /^我的$/).tap()
}

test('a new name and a cropped picture stay; a late answer writes over nothing that is being typed', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid })
  await openMe(page)
  await expect(page.getByText('萌宠小主人')).toBeVisible()

  await page.reload()
  // The reload makes the page ask for the profile anew, and 2.5 seconds are enough for the name to
  // be typed before the answer arrives.
  host.faults.add({ path: PROFILE, delay: 2500, times: 1 })
  await openMe(page)
  // Waiting begins before the typing, so the late answer can't slip by. Saving happens after it
  // has come, when it could have replaced the new name with the old.
  const late = page.waitForResponse(`**${PROFILE}`)
  await button(page, '编辑个人信息').tap({ position: { x: 250, y: 20 } })
  await page.getByLabel('昵称').fill('布丁妈妈')
  await late
  // Two quick taps must lead to a single change of name, which is counted in `nickname_change`
  // below.
  await button(page, '保存').dblclick()
  await says(page, '保存成功')
  await expect(page.getByText('布丁妈妈')).toBeVisible()

  await button(page, '编辑头像').tap()
  // The chooser must be awaited before the tap that opens it.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '选择图片').tap()
  await (await chooser).setFiles('app/public/static/images/cat_happy.png')
  await button(page, '完成').tap()
  await says(page, '头像上传成功')

  await page.reload()
  await openMe(page)
  await expect(page.getByText('布丁妈妈')).toBeVisible()
  await expect(button(page, '编辑头像').locator('img')).toHaveAttribute('src', /\/cdn\/avatars\//)
  expect(host.db.all('SELECT 1 FROM nickname_change')).toHaveLength(1)

  // With the uploaded picture out of reach, the page has to fall back on one of its own instead of
  // showing a broken image.
  await page.route('**/cdn/avatars/**', route => route.abort())
  await page.reload()
  await openMe(page)
  const standIn = button(page, '编辑头像').locator('img')
  await expect(standIn).toHaveAttribute('src', /cat_avatar_boy/)
  await expect(standIn).toBeVisible()
})

test('an account without a password gets one before it can go; the cache goes without the sign-in', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  const drafts = { remind_complete_done_today: 'mine', doctorCatRagMode: 'deep' }
  await startWith(page, {
    userid,
    [`user_has_pwd_${userid}`]: 0,
    basic_eat_data: [],
    [`task_list_${userid}`]: {},
    ...drafts,
  })
  await openMe(page)
  await button(page, '设置').tap()
  await button(page, '清除缓存').tap()
  await button(page, '确定').tap()
  await says(page, '已清理')

  // The stored value 0 says that this account has no password, so the first tap offers to set one.
  // The second tap, after that, asks for it.
  await button(page, '注销账号').tap()
  await page.getByRole('dialog').getByRole('button', { name: '设置密码' }).tap()
  await page.getByLabel('新密码', { exact: true }).fill('miao-miao-1')
  await page.getByLabel('确认密码').fill('miao-miao-1')
  // The search is limited to the dialog, as the page may have a button of the same name.
  await page.getByRole('dialog').getByRole('button', { name: '设置密码' }).tap()
  await says(page, '密码设置成功')

  await button(page, '注销账号').tap()
  // A wrong password must be refused without ending the attempt: the right one is typed into the
  // same dialog.
  await page.getByPlaceholder('请输入登录密码').fill('falsch-1')
  await button(page, '确认注销').tap()
  await says(page, '密码错误')
  await page.getByPlaceholder('请输入登录密码').fill('miao-miao-1')
  await button(page, '确认注销').tap()
  await expect(page.getByText('重新登录，就会自动取消注销')).toBeVisible()
  await button(page, '我知道了').tap()

  await page.getByText('我已阅读并同意').tap()
  // Signing in with a fresh code is what withdraws the registered deletion.
  await page.getByPlaceholder('请输入验证码').fill(await askForCode(page, host))
  await button(page, '登录/注册').tap()
  await says(page, '账号注销已取消登记')
})

test('yesterday’s reward is still there, a day’s is claimed once; a friend’s code is entered once and leads to the mailbox', async ({
  page,
  host,
}) => {
  const friend = host.signUp('13900139000')
  const { invite_code } = await host.post('/account_sys/get_invitation_msg', {}, friend)
  const userid = host.signUp()
  await host.post('/daily_data/task_user_signin', {}, userid)
  // The sign-in task was done but its reward not claimed. A day later it must be offered as
  // yesterday's, beside today's own task.
  host.pass(24 * 60 * 60_000)
  await startWith(page, { userid })
  await page.goto('/pages/task/task')
  await expect(page.getByText('昨天完成的')).toBeVisible()
  await button(page, '领取').tap()
  await expect(page.getByText('昨天完成的')).toBeHidden()
  await button(page, '签到').tap()
  // The reward is claimed by the first tap, and the second must not turn the success into an
  // error.
  await button(page, '领取').dblclick()
  await says(page, '奖励领取成功！')
  await expect(page.getByText('已领取')).toBeVisible()

  await page.goto('/pages/redeem-invite/redeem-invite')
  // Blanks around a pasted code have to be dropped; the code shown after the reload stands
  // directly behind the colon.
  await page.getByPlaceholder(/请输入好友的邀请码/).fill(` ${invite_code} `)
  await button(page, '确认绑定').dblclick()
  await expect(page.getByText('奖励已发放到邮箱，快去领取吧')).toBeVisible()
  await page.reload()
  await expect(page.getByText(`已填写好友邀请码：${invite_code}`)).toBeVisible()
})

test('what somebody chose for zor is there the next time, and saved only when it is complete', async ({
  page,
  host,
}) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid })
  await page.goto('/pages/doctor-cat-settings/doctor-cat-settings')
  await page.getByPlaceholder('请输入昵称').fill('布丁妈妈')
  await button(page, '保存').tap()
  await says(page, '请完成所有配置')
  // The name alone isn't enough to save. Confirming a picker untouched takes the choice it stands
  // on, which is 像老朋友 for the style.
  for (const row of ['风格', '情感', '回复长度', '主动性']) {
    await button(page, new RegExp(`^${row}`)).tap()
    await button(page, '确认').tap()
  }
  await button(page, '保存').tap()
  await says(page, '保存成功')
  await page.reload()
  await expect(page.getByPlaceholder('请输入昵称')).toHaveValue('布丁妈妈')
  await expect(button(page, /^风格/)).toContainText('像老朋友')
  await button(page, '保存').tap()
  // Nothing differs from what was loaded, so there is nothing to send.
  await says(page, '暂无修改')
  await page.goto('/')
  await button(page, 'zor').tap()
  await page.getByPlaceholder(/发送消息/).fill('多久洗一次澡')
  await button(page, '发送').tap()
  // The answer in the chat begins with the saved name, which proves that the settings reach the
  // conversation.
  await expect(page.getByText(/^布丁妈妈，/)).toBeVisible()
})

test('a switch that the host doesn’t take goes back, and the last choice counts', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await page.goto('/pages/notification-settings/notification-settings')
  const remind = page.getByRole('switch')
  host.faults.add({ path: '/account_sys/open_remind', answer: { status: 500, body: '' }, times: 1 })
  await remind.tap()
  // The switch moves at once, before the host has answered, and goes back when the 500 arrives.
  // The two checks must stand in this order to see both states.
  await expect(remind).toBeChecked()
  await expect(remind).not.toBeChecked()
  await remind.tap()
  await button(page, '知道了').tap()
  await expect(page.getByRole('dialog')).toBeHidden()
  // After the second attempt, which the used-up fault no longer touches, the state must come back
  // with a fresh page.
  await page.reload()
  await expect(remind).toBeChecked()
})

test('a web page opens in the app if it is the host’s own and lets itself be shown there, else outside', async ({
  page,
  host,
  context,
}) => {
  await startWith(page, { userid: host.signUp() })
  // The address is encoded so that its own `?` and `&` don't become part of the outer one.
  const open = (url: string) => page.goto(`/pages/common/webview/webview?title=活动&url=${encodeURIComponent(url)}`)
  await open(`${host.url}/tabiro/user-agreement`)
  await expect(page.frameLocator('iframe').getByText('您的账号')).toBeVisible()

  // Set on the context and not on the page, so that it holds for the page opened outside, too.
  await context.route('**/tabiro/shy', route =>
    route.fulfill({ body: 'shy', contentType: 'text/html', headers: { 'x-frame-options': 'DENY' } }),
  )
  // The first is the host's own but forbids framing; the second has the same path at another
  // origin. Both have to open in a page of their own with the address unchanged.
  for (const url of [`${host.url}/tabiro/shy`, 'http://localhost:1/tabiro/shy']) {
    const opened = context.waitForEvent('page')
    await open(url)
    expect((await opened).url()).toBe(url)
  }
  // An address that would run code is neither framed nor opened outside.
  await open('javascript:alert(1)')
  await expect(page.getByText('网页地址无效')).toBeVisible()
})
