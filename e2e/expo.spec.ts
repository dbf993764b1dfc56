/*
 * Plays a visitor and the staff of a fair at the same time, each on a phone of their own. `visit`
 * opens the fair on the host and leaves the visitor on their card; `openDesk` signs in a member of
 * staff and returns `scan`, which hands a picture of the visitor's code to the desk. Stamps thus
 * travel from page to page through the host, and the visitor sees them after refreshing.
 */
import type { Browser, Page } from '@playwright/test'
import { openExpo } from '../host/expo'
import type { TestHost } from '../host/testing'
import { button, expect, says, signUpWithCats, startWith, test } from './fixtures'
import { phone } from './phone'

/**
 * A moment within the fair. The browsers' clocks are set to it before the app loads, as the app
 * goes by them.
 */
const DURING = new Date('2026-08-20T10:00:00+08:00')
const FAIR = '/package_vip/yachong-expo/pages/index'

/** A visitor at the fair, on their card. */
async function visit(page: Page, host: TestHost) {
  openExpo(host.db, host.now)
  await page.clock.install({ time: DURING })
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid })
  await button(page, '我的').tap()
  await button(page, '展会活动').tap()
  await says(page, '二维码已就绪')
}

/** Somebody of the staff, on their own phone. Answers how they scan what the visitor shows. */
async function openDesk(browser: Browser, host: TestHost, number: string, visitor: Page) {
  // A context of its own keeps the session and storage apart from the visitor's, so both stay
  // signed in. It isn't made by the fixture, so the phone's settings and the address of the host
  // are passed along.
  const page = await (await browser.newContext({ ...phone, baseURL: host.url })).newPage()
  await page.clock.install({ time: DURING })
  // The telephone number decides which desk this person gets.
  await startWith(page, { userid: host.signUp(number) })
  await page.goto(FAIR)
  await expect(page.getByText('官方盖章台')).toBeVisible()
  async function scan(action: string) {
    // Whatever was said over the code is gone by then.
    await expect(visitor.getByText('已刷新')).toBeHidden()
    // The picture taken of the visitor's screen goes to the desk as if chosen from its album, so
    // no camera is needed.
    const code = await visitor.getByRole('img', { name: '我的二维码' }).screenshot()
    await button(page, action).tap()
    const chooser = page.waitForEvent('filechooser')
    await button(page, '从相册选择').tap()
    await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer: code })
  }
  return { page, scan }
}

test('the stamps of three desks lead to the last gift, whose place yellow tells', async ({ page, host, browser }) => {
  await visit(page, host)
  const yellow = await openDesk(browser, host, '13700137004', page)
  await yellow.scan('结算最终大奖')
  // The card counts to four, but three are missing here: the last step is the yellow desk's own.
  await says(yellow.page, '还差3枚印章，集齐后再来')
  await yellow.page.getByPlaceholder('例如：N1馆xxx旁').fill('N1馆咖啡店旁')
  await button(yellow.page, '保存位置').tap()
  await says(yellow.page, '位置已保存')

  const blue = await openDesk(browser, host, '13700137001', page)
  // The answer gets lost on its way; the stamp and its gift don't.
  await blue.page.route('**/gf_scan_qrcode', async route => void (await route.fetch(), await route.abort()), {
    times: 1,
  })
  // One answer is dropped after the host has stamped. The desk must still announce the first stamp
  // with its gift, and count it once.
  await blue.scan('扫码盖章')
  await expect(blue.page.getByRole('dialog', { name: '第一枚印章，请送出见面礼' })).toBeVisible()
  await blue.page.keyboard.press('Escape')
  await expect(blue.page.getByText('1', { exact: true })).toBeVisible()

  await button(page, '刷新集章进度').tap()
  await expect(page.getByText('1/4')).toBeVisible()
  for (const number of ['13700137002', '13700137003']) {
    const desk = await openDesk(browser, host, number, page)
    await desk.scan('扫码盖章')
    await says(desk.page, '盖章成功')
  }
  // Moves the visitor's clock ahead by five seconds instead of waiting before the next refresh.
  await page.clock.fastForward(5000)
  await button(page, '刷新集章进度').tap()
  // The place that yellow saved at the beginning shows up on the card once the three stamps are
  // there.
  await expect(page.getByText('终极大奖位置 N1馆咖啡店旁')).toBeVisible()
  await yellow.scan('结算最终大奖')
  await expect(yellow.page.getByRole('dialog', { name: '请送出终极奖励' })).toBeVisible()
  await page.clock.fastForward(5000)
  await button(page, '刷新集章进度').tap()
  await expect(page.getByText('已经成功领取终极奖励')).toBeVisible()
})

test('the card and its code are there without a network, and a desk that was taken away is a visitor’s', async ({
  page,
  host,
  browser,
}) => {
  await visit(page, host)
  // The code is part of the page as a `data:` address, so showing it takes no request.
  await expect(page.getByRole('img', { name: '我的二维码' })).toHaveAttribute('src', /^data:/)
  await page.route('**/ad/temp_ad/**', route => route.abort())
  await page.route('**/cdn/**', route => route.abort())
  await page.reload()
  const code = page.getByRole('img', { name: '我的二维码' })
  // An image that failed to load counts as complete too, so the width below has to prove that
  // there is a picture.
  await expect(code).toHaveJSProperty('complete', true)
  expect(await code.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)

  const blue = await openDesk(browser, host, '13700137001', page)
  // The desk is still open on the phone when the right to it goes. The host refuses the scan, and
  // after a reload the same person gets a visitor's card.
  host.db.run('DELETE FROM expo_official')
  await blue.scan('扫码盖章')
  await says(blue.page, '非官方工作人员，不能使用盖章台')
  await blue.page.reload()
  await expect(blue.page.getByText('我的二维码', { exact: true })).toBeVisible()
})

test('after its last day the fair is over', async ({ page, host }) => {
  // Midnight in Shanghai, the first moment after the last day. The way in through 我的 has to be
  // gone, and the page itself, opened by its address, says that it is over.
  await page.clock.install({ time: new Date('2026-08-24T00:00:00+08:00') })
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid })
  await button(page, '我的').tap()
  await expect(button(page, '社区')).toBeVisible()
  await expect(button(page, '展会活动')).toBeHidden()
  await page.goto(FAIR)
  await expect(page.getByText('活动已结束')).toBeVisible()
  await expect(button(page, '干饭日记')).toBeVisible()
})
