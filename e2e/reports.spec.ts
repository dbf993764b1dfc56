/*
 * Reads weekly and monthly letters as a user does, against a host whose answers the tests control.
 * The first test signs up in a ready household and compares letters with each other. The other two
 * sign up with one cat and decide what the letters can be made of: one record, or none. Failing
 * answers are planted by path through `host.faults`, before the app asks for them.
 */
import type { Page } from '@playwright/test'
import { button, expect, signUpWithCats, startWith, test } from './fixtures'

const LIST = '/report_sys/get_report_date_datas'
const TEXT = '/report_sys/get_report_llm_result'

/** The welcome goes by itself. */
const enter = (page: Page) => expect(page.getByText('记录成长，分享喜悦')).toBeHidden({ timeout: 15_000 })

test.describe('in a household', () => {
  test.use({ household: true })

  test('the letters of a cat: by pages, swiped through, each of its own week', async ({ page, host }) => {
    await startWith(page, { userid: host.signUp() })
    await button(page, '周报').tap()
    await expect(page.getByText('布丁的档案')).toBeVisible()
    await enter(page)
    const reports = page.getByRole('button', { name: /布丁 \d{4}年\d\d月\d\d日周报/ })
    // The count must be seen before scrolling: ten is the first page, and reaching its last letter
    // brings more.
    await expect(reports).toHaveCount(10)
    await reports.last().scrollIntoViewIfNeeded()
    // Twelve or thirteen weeks, by the day.
    await expect.poll(() => reports.count()).toBeGreaterThan(10)

    // Leaves the page on the list again, so that calls can follow each other.
    const read = async (index: number) => {
      await reports.nth(index).tap()
      await button(page, '吃吃喝喝').tap()
      const text = page.locator('.says p').first()
      await expect(text).toBeInViewport()
      const said = await text.textContent()
      await button(page, '返回').tap()
      return said
    }
    const newest = await read(0)
    expect(await read(1)).not.toBe(newest)
    // Going back to the first letter shows that a text belongs to its letter and not to the order
    // of opening.
    expect(await read(0)).toBe(newest)
  })
})

test('what fails says so and comes again, the numbers stand without their text', async ({ page, host }) => {
  const { userid, petids } = await signUpWithCats(host, '布丁')
  // The current calendar week began at most six days ago, so eight days back is in an earlier one
  // on any weekday.
  const day = new Date(host.now - 8 * 24 * 3_600_000)
  const play = { petid: petids[0]!, playtype: '运动', playname: '跑酷', record_ts: String(Math.floor(+day / 1000)) }
  await host.post('/daily_data/playplay', play, userid)
  host.faults.add({ path: LIST, answer: { status: 500, body: '' } })
  await startWith(page, { userid })
  await button(page, '周报').tap()
  await enter(page)
  await expect(button(page, '重试')).toBeVisible({ timeout: 15_000 })
  // A list that failed must not pass for an empty one.
  await expect(page.getByText('还没有周报哦')).toBeHidden()
  host.faults.clear()
  await button(page, '重试').tap()
  const report = page.getByRole('button', { name: /布丁 .*周报/ })

  // The promise runs its function at once, so `write` already resolves `until` when the fault
  // receives it.
  let write = () => {}
  const until = new Promise<void>(resolve => (write = resolve))
  host.faults.add({ path: TEXT, until, answer: { status: 500, body: '' } })
  await report.tap()
  await expect(page.getByText('AI正在生成报告...')).toBeVisible()
  // The way back stays open.
  await button(page, '返回').tap()
  // Opened a second time while the text is still held back, the letter has to cope with the
  // failure that `write()` lets through.
  await report.tap()
  write()
  await expect(page.getByText('AI正在生成报告...')).toBeHidden()
  await button(page, '玩乐时光').tap()
  await expect(page.getByText('跑酷 1次')).toBeInViewport()
  await expect(page.locator('.says')).toHaveCount(0)
})

test('nothing written down, no letter', async ({ page, host }) => {
  const { userid } = await signUpWithCats(host, '布丁')
  await startWith(page, { userid })
  await button(page, '月报').tap()
  await enter(page)
  await expect(page.getByText('还没有月报哦')).toBeVisible()
})
