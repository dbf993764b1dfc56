/*
 * Runs the app in a page where `inShell` plays the native side, and judges it by the plugin calls
 * that this records and by what stays on the screen. `inShell` has to come before `startWith`,
 * because its script must be in place when the app loads. The later tests need the household's
 * data for the community and the health report.
 */
import type { FrameLocator, Page } from '@playwright/test'
import { button, expect, startWith, test } from './fixtures'
import { called, inShell } from './shellPhone'

test('inside a shell the app starts as on that phone, and needs no offline worker', async ({ page, host }) => {
  await inShell(page, 'android')
  await startWith(page, { userid: host.signUp() })
  await expect(page.getByText('干饭日记')).toBeVisible()
  await expect.poll(() => called(page, 'SplashScreen.hide')).not.toHaveLength(0)
  // Checked after the splash screen was hidden: before the app has started, an empty list would
  // prove nothing.
  expect(await page.evaluate(() => navigator.serviceWorker.getRegistrations())).toHaveLength(0)
})

test('on a new Android phone nothing begins before the privacy prompt is agreed to', async ({ page, host }) => {
  const asked: string[] = []
  page.on('request', request => {
    const { pathname } = new URL(request.url())
    // The app's own files may load: `/`, `/assets/…` and `/static/…` are passed over, and any
    // other path counts as a request made too early.
    if (!/^\/(assets|static)\/|^\/$/.test(pathname)) asked.push(pathname)
  })
  // However small the screen is, there is a way on.
  await page.setViewportSize({ width: 320, height: 480 })
  // With `agreed` false no consent is planted, neither now nor at the reloads below.
  await inShell(page, 'android', {}, false)
  await startWith(page, { userid: host.signUp() })
  const prompt = page.getByRole('dialog', { name: '用户协议与隐私政策' })
  const sure = page.getByRole('dialog', { name: '确认提示' })
  await expect(prompt).toContainText('SDK')
  // The back button must not lead past the prompt: `不同意` still has to be there for the next tap.
  await page.evaluate(() => window.shellPhone.tell('App', 'backButton', { canGoBack: false }))
  await button(page, '不同意').tap()
  await expect(sure).toContainText('退出')
  // Refusing only asks once more; the app is left by the second button.
  expect(await called(page, 'App.exitApp')).toHaveLength(0)
  await button(page, '退出应用').tap()
  await expect.poll(() => called(page, 'App.exitApp')).toHaveLength(1)
  // Covers the whole refused start, up to the exit.
  expect(asked).toEqual([])

  // The next start asks again, and the one after the consent doesn't.
  await page.reload()
  await expect(prompt).toBeVisible()
  await button(page, '同意并继续').tap()
  await expect(page.getByText('干饭日记')).toBeVisible()
  // Nothing plants a consent at this load, so the app must have kept the one just given.
  await page.reload()
  await expect(page.getByText('干饭日记')).toBeVisible()
  // Comes after the check for the app's content, since on a page still empty the prompt would be
  // hidden too.
  await expect(prompt).toBeHidden()
})

test.describe('with the household', () => {
  test.use({ household: true })

  test('an Android phone opens its camera or its album, also for the community in its frame', async ({
    page,
    host,
  }) => {
    async function choose(within: Page | FrameLocator, way: string) {
      // Waiting starts before the tap, or the event could be missed. It comes from the page even
      // when the button is in a frame.
      const chooser = page.waitForEvent('filechooser')
      await within.getByRole('button', { name: way, exact: true }).tap()
      // `environment` asks for the camera on the back; null means that the input has no `capture`,
      // as for the album.
      return (await chooser).element().getAttribute('capture')
    }
    await inShell(page, 'android')
    await startWith(page, { userid: host.signUp() })
    await page.goto('/package_accounting/pages/vuzurezo/feedback')
    await button(page, '添加附件').tap()
    // The second tap of a double tap chooses nothing of what is asked next.
    await button(page, '图片').dblclick()
    expect(await choose(page, '拍照')).toBe('environment')

    await page.goto('/pages/common/webview/webview-community')
    const community = page.frameLocator('iframe[title=社区]')
    await community.getByRole('button', { name: /^消息/ }).tap()
    await community.getByRole('button', { name: /^橘座在上.*2条未读/ }).tap()
    await community.getByRole('button', { name: '选图' }).tap()
    expect(await choose(community, '从相册选择')).toBeNull()
  })

  test('inside a shell a document is handed to the phone, and the app stays where it is', async ({ page, host }) => {
    await inShell(page, 'android')
    await startWith(page, { userid: host.signUp() })
    await button(page, 'AI问诊').tap()
    await page.getByRole('radio', { name: '布丁' }).tap()
    await button(page, '下一步').tap()
    await page.getByRole('tab', { name: '生成报告' }).tap()
    await button(page, '生成报告').tap()
    await button(page, '预览').tap()
    // The address is what the played `Filesystem.writeFile` answers, not the path it was given, so
    // the app must hand on that answer.
    await expect.poll(() => called(page, 'Share.share')).toMatchObject([{ files: ['file:///cache/report.pdf'] }])
    const [file] = (await called(page, 'Filesystem.writeFile')) as { path: string; data: string }[]
    expect(file!.path).toMatch(/^health_report_.*\.pdf$/)
    // The plugin gets the file as base64; decoded, a PDF starts with these five characters.
    expect(atob(file!.data).slice(0, 5)).toBe('%PDF-')
    await expect(button(page, '开始问诊')).toBeVisible()
  })
})
