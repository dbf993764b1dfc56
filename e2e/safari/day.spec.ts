/*
 * Follows a user through a day in WebKit, against a host of the test's own. The first test signs
 * in by hand and checks in the log what it wrote down. The second starts signed in, then closes
 * the host and opens the app once more.
 */
import { resolve } from 'node:path'
import { signUpWithCats, store } from '../fixtures'
import { expect, test } from './safari'

const sheet = '[role=dialog]'

test('whoever signs in writes down a vaccination, a meal with its photo and a weight, and finds them in the log', async ({
  safari,
  host,
}) => {
  await signUpWithCats(host, '布丁')
  await safari.open()
  await safari.fill('请输入手机号', '13800138000')
  await safari.tap('获取验证码')
  // The code exists only after the host has handled the request, so it is polled for before it is
  // typed.
  await expect.poll(() => host.codes.latest('13800138000')).toBeTruthy()
  await safari.fill('请输入验证码', host.codes.latest('13800138000')!)
  await safari.tap('我已阅读并同意')
  await safari.tap('登录/注册')

  await safari.tap('疫苗')
  await safari.tap('疫苗选择')
  await safari.tap('猫三联', sheet)
  await safari.tap('确认', sheet)
  await safari.tap('保存')

  await safari.tap('干饭日记')
  await safari.tap('+ 添加饮食项目')
  await safari.choose('添加图片', resolve('app/public/static/images/cat_happy.png'), sheet)
  // Waits for the picture to appear in the sheet before saving.
  await safari.find('查看第1张图片', sheet)
  await safari.tap('保存', sheet)
  await safari.tap('保存')

  await safari.tap('体重')
  await safari.tap('记录体重')
  await safari.tap('体重', sheet)
  await safari.type('4.5')
  await safari.tap('保存', sheet)
  await safari.find('4.5')
  await safari.tap('返回')

  await safari.tap('日志')
  for (const kind of ['饮食', '疫苗', '体重']) await safari.find(kind)
})

test('zor answers, and the app opens again while its host is away', async ({ safari, host }) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await safari.open('/static/phosphor-license.txt')
  await safari.run(store, [['userid', userid]])
  await safari.open()
  await safari.tap('zor')
  await safari.fill('发送消息', '猫能吃巧克力吗')
  await safari.tap('发送')
  await safari.find('不能')

  // Without an active service worker, nothing could answer once the host is closed. `void` keeps
  // the registration, which can't be sent back, out of the result.
  await safari.run(async () => void (await navigator.serviceWorker.ready))
  await host.close()
  await safari.open()
  await safari.find('编辑布丁的档案')
})
