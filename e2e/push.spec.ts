import type { Page } from '@playwright/test'
import { button, expect, says, signUp, startWith, takeUp, test } from './fixtures'
import { called, inShell } from './shellPhone'

const allowed = { 'PushNotifications.checkPermissions': { receive: 'granted' } }
const path = (page: Page, path: string) => expect(page.locator(`[data-path="${path}"]`)).toBeVisible()
const isHome = (page: Page) => expect(page.getByText('干饭日记')).toBeVisible()
const tap = (page: Page, data: object) =>
  page.evaluate(
    data => window.shellPhone.tell('PushNotifications', 'pushNotificationActionPerformed', { notification: { data } }),
    data,
  )

test('a message that is tapped opens its page, also one that opens the app and before a sign-in', async ({
  page,
  host,
}) => {
  await inShell(page, 'android', allowed)
  await page.goto('/')
  await tap(page, { type: 'APPOINTMENT', appointmentId: '1' })
  await signUp(page, host)
  await path(page, '/package_reminder/pages/remind-list/remind-list')
  await tap(page, { type: 'NEW_MESSAGE', messageId: '1' })
  await path(page, '/pages/mailbox/mailbox')
  await tap(page, { type: 'FEED', url: '/package_discover/pages/discover/feed-detail?feed_id=1' })
  await path(page, '/package_discover/pages/discover/feed-detail')
})

test('a message that arrives while the app is open is said once, and a tap on that opens its page', async ({
  page,
  host,
}) => {
  await inShell(page, 'ios', allowed)
  await startWith(page, { userid: host.signUp() })
  await expect.poll(() => called(page, 'PushNotifications.register')).not.toHaveLength(0)
  await page.evaluate(() =>
    window.shellPhone.tell('PushNotifications', 'pushNotificationReceived', {
      title: '年糕的疫苗',
      body: '明天到期',
      data: { type: 'SYSTEM_NOTICE' },
    }),
  )
  await says(page, '系统通知')
  const notices = (await called(page, 'LocalNotifications.schedule')) as { notifications: { extra: object }[] }[]
  expect(notices).toMatchObject([{ notifications: [{ title: '年糕的疫苗', body: '明天到期' }] }])
  const [notification] = notices[0]!.notifications
  await page.evaluate(
    notification => window.shellPhone.tell('LocalNotifications', 'localNotificationActionPerformed', { notification }),
    notification,
  )
  await path(page, '/pages/mailbox/mailbox')
})

const asks = (page: Page) => called(page, 'PushNotifications.requestPermissions')
const denied = { 'PushNotifications.requestPermissions': { receive: 'denied' } }

test('an iPhone asks once whether the app may notify, and a no is a no', async ({ page, host }) => {
  await inShell(page, 'ios', denied)
  await startWith(page, { userid: host.signUp() })
  await isHome(page)
  await expect.poll(() => asks(page)).toHaveLength(1)
  await takeUp(page)
  await expect.poll(() => called(page, 'PushNotifications.register')).toHaveLength(2)
  expect(await asks(page)).toHaveLength(1)
})

// Before its version 13 the system always says yes, and only the switch in its settings tells.
for (const [version, answers] of [
  [13, denied],
  [12, { ...allowed, 'LocalNotifications.areEnabled': { value: false } }],
] as const)
  test(`on Android ${version} only a tap asks, and a no leads to the system’s settings`, async ({ page, host }) => {
    await inShell(page, 'android', answers)
    await startWith(page, { userid: host.signUp() })
    await isHome(page)
    await page.goto('/pages/notification-settings/notification-settings')
    await button(page, '收不到推送怎么办？').tap()
    expect(await asks(page)).toHaveLength(0)
    await button(page, '去开启').tap()
    await expect.poll(() => called(page, 'NativeSettings.open')).toHaveLength(1)
    expect(await asks(page)).toHaveLength(1)
    expect(await called(page, 'PushNotifications.register')).toHaveLength(0)
  })

test('after signing out the phone is no longer registered', async ({ page, host }) => {
  await inShell(page, 'android', allowed)
  await startWith(page, { userid: host.signUp() })
  await isHome(page)
  await expect.poll(() => host.db.all('SELECT push_clientid FROM push_client')).toHaveLength(1)
  await page.goto('/pages/settings/settings')
  await button(page, '退出登录').tap()
  await button(page, '仍要退出').tap()
  await expect.poll(() => called(page, 'PushNotifications.unregister')).toHaveLength(1)
})
