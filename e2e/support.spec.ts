import { accountOf } from '../host/account/accounts'
import { button, expect, says, signUp, startWith, test } from './fixtures'

const [phone, another] = ['13800138000', '13900139000']
const service = '/pages/customer-service/customer-service'
const NONE = '暂无消息'

test('whoever has asked no shop anything finds no messages, and strangers sign in first', async ({ page, host }) => {
  await page.goto(service)
  await expect(page.getByPlaceholder('请输入手机号')).toBeVisible()
  await startWith(page, { userid: host.signUp() })
  await page.goto(service)
  await expect(page.getByText(NONE)).toBeVisible()
  await button(page, '刷新').tap()
  await says(page, '已刷新')
})

test('talks with shops stand in their order, are read with a tap, and belong to one person', async ({ page, host }) => {
  const userid = host.signUp(phone)
  const { id } = accountOf(host.db, host.now, phone)
  host.db.run("INSERT INTO shop_conversation VALUES ('c1', ?, '7')", id)
  await page.route('**/cdn/shops/kibble.png', route => route.fulfill({ path: 'app/public/static/images/miao.png' }))
  const asked: unknown[] = []
  page.on('request', request => {
    if (request.url().endsWith('get_convs_common_msg')) asked.push(request.postDataJSON().conv_ids)
  })

  const row = { unread_for_buyer: 120, last_msg_at_ms: host.now }
  await startWith(page, {
    userid,
    im_user_phone_number: phone,
    [`im_conversations_${phone}`]: [
      { conversation_id: 'c1', last_msg: '[PRODUCT_INFO]{}', last_msg_at_ms: 1 },
      { ...row, conversation_id: 'c2', shop_id: '8', shop_name: '毛球粮铺', shop_url: 'shops/kibble.png' },
    ],
  })
  await page.goto('/pages/messages/messages')
  const rows = page.getByRole('button').filter({ hasText: '铺' })
  await expect(rows).toHaveText([/^毛球粮铺暂无消息.*99\+$/, /^未知店铺\[商品咨询\]1\/1$/])
  await rows.first().tap()

  const talks = page.locator(`[data-path="${service}"]`)
  const news = talks.getByRole('img', { name: '有新消息' })
  await expect(news).toHaveCount(1)
  await talks.getByText('毛球粮铺').tap()
  await says(page, '完整对话请在 App 中查看')
  await expect(news).toHaveCount(0)
  expect(asked).toEqual([['c1']])

  // Without the shop's picture on the network, and with nothing left to ask.
  const picture = talks.locator('img[src^="blob:"]')
  await expect(picture).toBeVisible()
  await page.unroute('**/cdn/shops/kibble.png')
  await page.reload()
  await expect(picture).toHaveJSProperty('naturalWidth', 288)
  await expect(news).toHaveCount(0)
  expect(asked).toHaveLength(1)

  await startWith(page, { userid: '' })
  await signUp(page, host, another)
  for (const address of [service, '/pages/messages/messages']) {
    await page.goto(address)
    await expect(page.getByText(NONE)).toBeVisible()
  }
})
