/*
 * Follows what a user receives: addresses to send to, codes that become gifts, and a mailbox with
 * rewards. The first test starts from an empty account, the others from the household that the
 * host can begin with. Traps in `host.faults` and waits for a request are set before the tap that
 * they concern, since they would miss what had already gone out. Messages that may vanish quickly
 * are caught by `listen`, the rest by `says`.
 */
import { chooseRegion } from './entering'
import { arrives, button, drag, expect, listen, says, startWith, test } from './fixtures'

const ADDRESSES = '/pages/address/address-list'

test('an address is written, marked, changed on a slow line and deleted', async ({ page, host }) => {
  // Has to come before `startWith`, because it listens from the next page load on.
  const heard = await listen(page)
  await startWith(page, { userid: host.signUp() })
  await page.goto(ADDRESSES)
  await button(page, '添加收货地址').tap()
  await page.getByLabel('收货人').fill('林小满')
  // Seven digits are too few: nothing is saved, and the cursor goes to the field at fault.
  await page.getByLabel('手机号码').fill('138 0013')
  await button(page, '保存地址').tap()
  await expect(page.getByLabel('手机号码')).toBeFocused()
  // The country code and the spaces are accepted as part of the same number.
  await page.getByLabel('手机号码').fill('+86 138 0013 8000')
  await chooseRegion(page, '城口')
  await page.getByPlaceholder(/请输入详细地址/).fill('南大街12号')
  await button(page, '保存地址').dblclick()
  await heard('保存成功')
  const cards = page.locator('.swipe-row')
  // Fails if there is more than one row, so it also shows that the double tap saved a single
  // address.
  await expect(cards).toContainText('重庆市 县 城口县')

  await button(page, '新增地址').tap()
  await page.getByLabel('收货人').fill('阿树')
  await page.getByLabel('手机号码').fill('13900139000')
  await chooseRegion(page, '东城街道')
  await page.getByPlaceholder(/请输入详细地址/).fill('鸿福路8号')
  await page.getByRole('switch', { name: '设为默认地址' }).tap()
  await button(page, '保存地址').tap()
  await expect(cards).toHaveCount(2)
  await expect(cards.first()).toContainText(/广东省 东莞市 东城街道.*默认/s)
  // The form must be gone before a row below it can be dragged.
  await expect(button(page, '保存地址')).toHaveCount(0)
  // Draws the older address to the left to reach its button 设为默认. Once marked, it moves to the
  // top.
  await drag(page, cards.last(), -160, 0)
  await button(page, /^设为默认 南大街/).tap()
  await expect(cards.first()).toContainText(/南大街12号.*默认/s)

  // Keeps the list's answer back until `answer()` is called, so that the form is open while the
  // line is still busy.
  const answer = host.faults.hold('/market_process/address_process/get_user_all_address')
  // Begun here and awaited later, as it sees only answers that come after it has started.
  const late = arrives(page, '/get_user_all_address')
  await cards.first().tap()
  // Not awaited yet: while the fields are locked, it may have to wait until the answer is there.
  const typing = page.getByPlaceholder(/请输入详细地址/).fill('南大街14号')
  // Where it could be typed before the answer, it would be there before it.
  await Promise.race([typing, page.locator('.fields[inert]').waitFor()])
  answer()
  await late
  await typing
  await button(page, '保存地址').tap()
  await expect(cards.first()).toContainText('南大街14号')
  await cards.last().tap()
  // The form and the dialog each have a button 删除, so each is looked for in its own place.
  await page.getByRole('region', { name: '编辑地址' }).getByRole('button', { name: '删除' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).tap()
  await expect(cards).toHaveCount(1)
  expect(host.db.all('SELECT detail_address FROM address')).toEqual([{ detail_address: '南大街14号' }])
})

test.describe('in the household', () => {
  test.use({ household: true })

  test('a ticket’s code becomes one gift, which goes elsewhere while it is here', async ({ page, host }) => {
    const heard = await listen(page)
    const said: string[] = []
    // Gathers what the page writes to the console, to check at the end that no name, number,
    // address or code was among it.
    page.on('console', message => said.push(message.text()))
    await startWith(page, { userid: host.signUp() })
    await page.goto('/package_accounting/pages/vuzurezo/tickets')
    const code = (await page.getByText(/^MB7K/).textContent())!
    // One character short: MB7K2Q9DX4HC6TVW becomes MB7K2Q9DX4HC6TV, which the field shows in
    // groups of four. The code must also leave the address bar.
    await page.goto(`/qy/redeem?code=${code.slice(0, 15)}`)
    await expect(page).not.toHaveURL(/MB7K/)
    const field = page.getByLabel('兑换码')
    await expect(field).toHaveValue('MB7K-2Q9D-X4HC-6TV')
    await button(page, '确认兑换').tap()
    await expect(page.getByText('请输入完整的16位兑换码')).toBeVisible()
    await field.fill(code.toLowerCase())
    await expect(field).toHaveValue('mb7k-2q9d-x4hc-6tvw')
    // One answer gets lost and the button is tapped twice, yet success must be reported and a
    // single gift be there.
    host.faults.add({ path: '/market_process/redeem_sys/use_redeem_code', loseAnswer: true, times: 1 })
    await button(page, '确认兑换').dblclick()
    await heard('兑换成功')
    await expect(button(page, /冻干小零食.*已兑换/)).toHaveCount(1)

    await button(page, /冻干小零食/).tap()
    await button(page, '修改物流').tap()
    await button(page, /^林小满/).tap()
    await page.locator('.swipe-row', { hasText: '恒星大厦' }).tap()
    await expect(button(page, /^林小满/)).toContainText('恒星大厦')
    await button(page, '确认修改').tap()
    await heard('修改成功')
    // Leaves the gift and opens it again, so the new address has to come from more than the form
    // just used.
    await page.goBack()
    await button(page, /冻干小零食/).tap()
    await expect(page.getByText(/滨江区 江南大道588号/)).toBeVisible()

    await page.goBack()
    await button(page, /陶瓷猫碗/).tap()
    await expect(page.locator('.step')).toHaveCount(2)
    await button(page, '查看中间 3 条记录').tap()
    // The two steps shown at first and the three between them.
    await expect(page.locator('.step')).toHaveCount(5)
    expect(said.join('\n')).not.toMatch(/林小满|13800138000|恒星大厦|mb7k/i)
  })

  test('a code that is refused after its sheet was closed says why, and waits there to be corrected', async ({
    page,
    host,
  }) => {
    await startWith(page, { userid: host.signUp() })
    await page.goto('/qy/redeem?code=ABCDEFGHJKLMNPQR')
    const field = page.getByLabel('兑换码')
    await expect(field).toHaveValue('ABCD-EFGH-JKLM-NPQR')
    host.faults.add({ path: '/market_process/redeem_sys/use_redeem_code', delay: 500 })
    const sent = page.waitForRequest('**/use_redeem_code')
    await button(page, '确认兑换').tap()
    // The sheet is closed once the request is on its way; the half second of delay leaves time for
    // that before the refusal.
    await sent
    await page.goBack()
    await says(page, '兑换码不正确，请检查后重试')
    await button(page, '兑换').tap()
    // The refused code is still there when the sheet is opened again, not yet corrected.
    await expect(field).toHaveValue('ABCD-EFGH-JKLM-NPQR')
  })

  test('whoever leaves the mailbox while gifts are paid reads what they came to', async ({ page, host }) => {
    await startWith(page, { userid: host.signUp() })
    await button(page, /^邮箱，2封未读/).tap()
    // A second is enough to leave the mailbox before the answer, so the message must appear on the
    // page behind it.
    host.faults.add({ path: '/account_sys/get_reward_user_mails', delay: 1000 })
    await button(page, '一键领取').tap()
    const sent = page.waitForRequest('**/get_reward_user_mails')
    await button(page, '确定').tap()
    await sent
    await page.goBack()
    // Stops before the amount, as part of the text is enough to match.
    await says(page, '领取成功，猫饼 x')
  })

  test('a full mailbox is read, paid and emptied', async ({ page, host }) => {
    await startWith(page, { userid: host.signUp() })
    await button(page, /^邮箱，2封未读/).tap()
    const rows = page.locator('.swipe-row')
    await page.locator('.letter', { hasText: '换季了' }).tap()
    await button(page, '关闭').tap()
    // Bringing the twentieth letter into view must lead to the full list of 24.
    await rows.nth(19).scrollIntoViewIfNeeded()
    await expect(rows).toHaveCount(24)
    await button(page, '一键领取').tap()
    await button(page, '确定').tap()
    await expect(page.getByText('猫饼 x188')).toBeVisible()
    // The rewards come in two sheets, 188 and then 60. The second tap of the double must not close
    // the one for 60 unread.
    await button(page, '确认').dblclick()
    await expect(page.getByText('猫饼 x60')).toBeVisible()
    await button(page, '确认').tap()
    await button(page, '快速删除').tap()
    await button(page, '确定').tap()
    await expect(page.getByText('暂无邮件')).toBeVisible()
    await button(page, '返回').tap()
    // The name ends after 邮箱, so no count of unread letters is left on the home page.
    await expect(button(page, /^邮箱$/)).toBeVisible()
    // Deleting the letters keeps the record of what was paid for them.
    expect(host.db.all('SELECT 1 FROM mail_reward')).toHaveLength(5)
  })
})
