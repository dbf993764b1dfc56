/*
 * Tests of the log of daily records, as a list and as a calendar. `openLog` writes records
 * straight into the host's database before the page starts, so a test begins with known contents
 * and then works through swipes, scrolling, filters and photos. Since the list draws just the rows
 * near the screen, tests that need the whole of it scroll and collect what they have seen inside
 * `toPass`, which repeats a block until its checks hold. Dates are reckoned in Shanghai time where
 * the page shows them.
 */
import type { Page } from '@playwright/test'
import { RECORD_TYPE_LIST, getTypeTitle } from '../app/diary/kinds'
import { writeOneOfEach } from '../host/diary/oneOfEach'
import { saveRecord } from '../host/diary/records'
import type { TestHost } from '../host/testing'
import { button, drag, expect, says, signUpWithCats, startWith, test } from './fixtures'

const READ = '/daily_data/get_date_msg'
const rows = (page: Page) => page.locator('.record-row')
/**
 * The text may stand anywhere in the row, so several rows can match; callers choose a text that is
 * unique or pick one with `last`.
 */
const row = (page: Page, text: string) => rows(page).filter({ hasText: text })

/**
 * Signs up with the cats 布丁 and 年糕 and calls `write` with the id of the first, the time, and the
 * id of the second. The records must be written before `startWith`, so that the first load finds
 * them. The view mode is stored beforehand as if it had been chosen earlier.
 */
async function openLog(
  page: Page,
  host: TestHost,
  write: (petid: number, now: number, other: number) => void,
  record_view_mode = 'range',
) {
  const { userid, petids } = await signUpWithCats(host, '布丁', '年糕')
  // The host's clock counts milliseconds, records count seconds.
  write(petids[0]!, Math.floor(host.now / 1000), petids[1]!)
  await startWith(page, { userid, record_view_mode })
  await button(page, '日志').tap()
}

test('every kind has its section; one row at a time is swiped open, and what is deleted there is gone', async ({
  page,
  host,
}) => {
  await openLog(page, host, (petid, now) => writeOneOfEach(host, petid, now))
  await expect(row(page, '主食')).toBeVisible()
  await drag(page, row(page, '主食'), -120, 4)
  await expect(row(page, '主食')).toHaveClass(/open/)
  // Opening a second row has to close the first, which is checked by its class.
  await drag(page, row(page, '少量'), -120, 4)
  await expect(row(page, '少量')).toHaveClass(/open/)
  await expect(row(page, '主食')).not.toHaveClass(/open/)

  // Headings leave the page as it scrolls, so they are collected. A Set keeps the order of first
  // sight, which makes the comparison below check the order of the sections as well as their
  // presence.
  const seen = new Set<string>()
  await page.mouse.move(180, 400)
  await expect(async () => {
    for (const head of await page.locator('.head').allTextContents()) seen.add(head.replace('▲', ''))
    await page.mouse.wheel(0, 200)
    // Fails until the last section has come into sight; each failure leads to another 200 pixels
    // of scrolling.
    expect([...seen]).toEqual(RECORD_TYPE_LIST.map(getTypeTitle))
  }).toPass({ intervals: [50] })

  // A key works on the delete button without swiping the row open first.
  await row(page, '4.3 kg').getByRole('button', { name: '删除' }).press('Enter')
  await button(page, '确认删除').tap()
  await says(page, '删除成功')
  await expect(row(page, '4.3 kg')).toHaveCount(0)
  await expect(row(page, '猫三联')).toBeVisible()
})

test('a refresh that fails leaves the records where they are', async ({ page, host }) => {
  await openLog(page, host, (petid, now) => writeOneOfEach(host, petid, now))
  await expect(row(page, '主食')).toBeVisible()
  host.faults.add({ path: READ, answer: { status: 502, body: '' }, times: 1 })
  // Pulling a row 300 pixels down asks for a refresh. The fault is used up by this one, so the
  // second pull below succeeds.
  await drag(page, row(page, '主食'), 0, 300)
  await says(page, '刷新失败')
  await expect(row(page, '主食')).toBeVisible()
  await drag(page, row(page, '主食'), 0, 300)
  await says(page, '刷新成功')
})

test('of ten thousand records only those in sight are drawn', async ({ page, host }) => {
  await openLog(page, host, (petid, now) =>
    host.db.transaction(() => {
      // Each record is a second older and a little heavier than the one before: index 0 weighs
      // 4.0, index 9999 weighs 13.999 and is shown as 14.0. The first and last rows can thus be
      // told by their text.
      for (let index = 0; index < 10_000; index++)
        saveRecord(host.db, host.now, { petid, kind: 'weight', name: '', at: now - index, content: 4 + index / 1000 })
    }),
  )
  await expect(rows(page).first()).toContainText('4.0 kg')
  await page.mouse.move(180, 400)
  await expect(async () => {
    await page.mouse.wheel(0, 999_999)
    // Several of the oldest records round to 14.0, hence `last`. The short timeout lets the next
    // scroll come soon.
    await expect(row(page, '14.0 kg').last()).toBeVisible({ timeout: 100 })
  }).toPass()
  expect(await rows(page).count()).toBeLessThan(40)
})

test('more and more of a kind can be loaded down to the first, while another phone writes', async ({ page, host }) => {
  let another = () => {}
  await openLog(page, host, (petid, now) => {
    // A higher number means a later time: number 1 lies 199 seconds back and number 120 lies 80
    // seconds back.
    const play = (name: number, at: number) =>
      saveRecord(host.db, host.now, { petid, kind: 'playplay', at, content: { playtype: '', playname: `第${name}次` } })
    host.db.transaction(() => {
      for (let name = 1; name <= 120; name++) play(name, now - 200 + name)
    })
    // Kept for later: it writes a record newer than the 120, as another phone would while this one
    // is still loading older ones.
    another = () => play(121, now)
  })
  await page.setViewportSize({ width: 375, height: 2400 })
  const more = button(page, '加载更多玩乐记录')
  const seen: string[] = []
  // Sorts by the number in the title, highest first, so 第120次 comes before 第119次.
  const latestFirst = (one: string, other: string) => Number(/\d+/.exec(other)) - Number(/\d+/.exec(one))
  await expect(row(page, '第120次')).toBeVisible()
  await page.mouse.move(180, 400)
  await expect(async () => {
    const titles = await rows(page).locator('b').allTextContents()
    // Whatever part of the list is drawn must be in order, without a title out of place where two
    // loads meet.
    expect(titles).toEqual(titles.toSorted(latestFirst))
    for (const title of titles) if (!seen.includes(title)) seen.push(title)
    if (await more.isVisible()) {
      // Runs before the first loading of more and is then replaced by an empty function, so
      // repeating the block doesn't write again. If the paging counted rows from the top, the new
      // one would shift them and a record would come twice.
      another()
      another = () => {}
      await more.tap({ timeout: 1000 })
    } else await page.mouse.wheel(0, 1800)
    // Exactly 120: number 121 would make it one too many, and a record skipped between two loads
    // one too few.
    expect(seen).toHaveLength(120)
  }).toPass({ intervals: [50] })
  // A busy machine may see some only on the way back.
  expect(seen.toSorted(latestFirst)).toEqual(Array.from({ length: 120 }, (_, index) => `第${120 - index}次`))
})

test('the calendar shows a day on request, and the log comes back as it was left', async ({ page, host }) => {
  const yesterday = new Date(host.now - 86_400_000)
  // The Swedish locale writes dates as 2024-03-01, so the first seven characters are year and
  // month.
  const monthOf = (date: Date) => date.toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).slice(0, 7)
  await openLog(page, host, (petid, now) => writeOneOfEach(host, petid, now - 86_400), 'calendar')
  await expect(page.getByText('暂时没有记录哦~')).toBeVisible()
  // On the first of a month yesterday's record lies in the month before, which the calendar
  // doesn't show at first.
  if (monthOf(yesterday) !== monthOf(new Date(host.now))) {
    await button(page, '选择月份').tap()
    const [year, month] = [page.getByRole('listbox').first(), page.getByRole('listbox').last()]
    // From January the way back leads to December: on 1 January 2025 the year goes one up to 2024
    // and the month to the end of its list.
    if (monthOf(yesterday).endsWith('12')) {
      await year.press('ArrowUp')
      await month.press('End')
    } else await month.press('ArrowUp')
    await button(page, '确认').tap()
  }
  const day = button(page, /饮食.*饮水.*保健品.*用药/)
  await day.tap()
  await expect(row(page, '主食')).toBeInViewport()
  // A second tap on the same day closes it again.
  await day.tap()
  await expect(rows(page)).toHaveCount(0)

  await button(page, '列表视图').tap()
  await expect(row(page, '主食')).toBeVisible()
  await page.mouse.move(180, 400)
  await page.mouse.wheel(0, 9999)
  await expect(row(page, '主食')).not.toBeInViewport()
  // The first round leaves from the scrolled end of the list and the second from its start,
  // because coming back shows the list from the top. Either way the calendar must begin at its own
  // top.
  for (const from of ['the end of the list', 'its start']) {
    await button(page, '日历视图').tap()
    await expect(page.getByText('暂时没有记录哦~')).toBeVisible()
    await expect(button(page, '选择月份'), `seen from ${from}`).toBeInViewport()
    await button(page, '列表视图').tap()
    await expect(row(page, '主食')).toBeInViewport()
  }
  await page.reload()
  await button(page, '日志').tap()
  await expect(button(page, '日历视图')).toBeVisible()
})

test('whoever looks at a photo is known to the host alone', async ({ page, host }) => {
  const elsewhere: string[] = []
  // Notes any request that gets out to the foreign address and stops it, so the test never depends
  // on that address.
  await page.route('https://example.com/**', route => (elsewhere.push(route.request().url()), route.abort()))
  const photos = ['https://example.com/cat.jpg']
  await openLog(page, host, (petid, at) =>
    saveRecord(host.db, host.now, { petid, kind: 'drink', at, content: ['水'], photos }),
  )
  // Listening starts before the tap, or the message could be missed. Once the refusal has come, an
  // empty `elsewhere` means that the browser blocked the picture before asking for it.
  const refused = page.waitForEvent('console', message => message.text().includes('Content Security Policy'))
  await row(page, '水').getByRole('button', { name: '看1张照片' }).tap()
  await refused
  expect(elsewhere).toEqual([])
})

test('photos open at one tap of two, before they have come, and take their own shape then', async ({ page, host }) => {
  await openLog(page, host, (petid, now) => writeOneOfEach(host, petid, now))
  let send = () => {}
  // Holds back the photo until `send` is called, so that the viewer has to open without knowing
  // the picture's size.
  const sent = new Promise<void>(resolve => (send = resolve))
  await page.route('**/photos/*', async route => {
    await sent
    const body =
      '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="100"><rect width="400" height="100"/></svg>'
    await route.fulfill({ contentType: 'image/svg+xml', body })
  })
  await row(page, '主食').getByRole('button', { name: '看1张照片' }).dblclick()
  const viewer = page.locator('.picture-viewer')
  await expect(viewer).toHaveCount(1)
  send()
  const photo = viewer.locator('img.pswp__img')
  // The picture is 400 by 100, so its box must become four times as wide as high, whatever shape
  // it had while waiting. Before there is a box the value is null and the poll goes on.
  await expect.poll(async () => (box => box && box.width / box.height)(await photo.boundingBox())).toBeCloseTo(4, 1)
  await page.goBack()
  await expect(viewer).toHaveCount(0)
})

test('the filter leads to the day of a vaccination', async ({ page, host }) => {
  // Day 0 of a month is the last day of the one before: from 15 March it gives the end of
  // February. In a month that is over, days 10, 15 and 20 all lie in the past.
  const month = new Date(new Date(host.now).setDate(0)).toISOString().slice(0, 7)
  const noon = (day: number) => Date.parse(`${month}-${day}T12:00:00+08:00`) / 1000
  await openLog(page, host, (petid, _, other) => {
    writeOneOfEach(host, petid, noon(20))
    saveRecord(host.db, host.now, { petid, kind: 'weight', name: '', content: 4.1, at: noon(10) })
    writeOneOfEach(host, other, noon(15))
  })
  await button(page, '筛选').tap()
  await button(page, '疫苗').tap()
  await button(page, / 至 /).tap()

  const calendar = page.getByRole('dialog', { name: '选择日期' })
  // If the month before belongs to last year, as it does in January, the calendar has to go back a
  // year first.
  if (!(await calendar.getByText(`${month.slice(0, 4)}年`, { exact: true }).isVisible()))
    await button(page, '上一年').tap()
  const day = (name: number) => calendar.getByRole('button', { name: `${month.slice(5)}月${name}日` })
  // The marks follow the chosen filter. Day 20 has a record of every kind, a vaccination among
  // them, while day 10 has just a weight.
  await expect(day(20)).toHaveAccessibleName(/有记录/)
  await expect(day(10)).not.toHaveAccessibleName(/有记录/)
  await day(20).tap()
  await expect(button(page, '确认')).toBeDisabled()
  // An earlier day begins the period anew.
  await day(10).tap()
  await expect(button(page, '确认')).toBeDisabled()
  // The period now runs from the 10th to the 20th. Had the 20th stayed its beginning, this tap
  // would have given a single day.
  await day(20).tap()
  await button(page, '确认').tap()
  await button(page, '确定').tap()
  // An array asks for exactly this many rows, so the weight of the 10th and the other kinds of the
  // 20th must be filtered out.
  await expect(rows(page)).toHaveText([/猫三联/])
  await button(page, '选择全部类型').tap()
  await expect(row(page, '主食')).toBeVisible()

  await button(page, '布丁').tap()
  // The last in the list is 年糕, whose records lie on the 15th. The marks in the calendar must
  // change with the cat.
  await page.getByRole('listbox').press('End')
  await button(page, '确认').tap()
  await button(page, '筛选').tap()
  await button(page, / 至 /).tap()
  await expect(day(15)).toHaveAccessibleName(/有记录/)
  await expect(day(20)).not.toHaveAccessibleName(/有记录/)
})

test('three taps lead to the day of the last vaccination', async ({ page, host }) => {
  const day = new Date(host.now - 100 * 86_400_000)
  await openLog(
    page,
    host,
    (petid, now) => {
      writeOneOfEach(host, petid, Math.floor(day.getTime() / 1000))
      // A record of today makes sure that the newest record of another kind doesn't decide which
      // month is shown.
      saveRecord(host.db, host.now, { petid, kind: 'weight', name: '', content: 4.1, at: now })
    },
    'calendar',
  )
  await button(page, '筛选').tap()
  await button(page, '疫苗').tap()
  await button(page, '确定').tap()
  const date = day.toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' })
  // The calendar has gone to the month of the vaccination without a date being chosen.
  await expect(button(page, '选择月份')).toHaveText(date.slice(0, 7))
  await expect(button(page, `${date.slice(5, 7)}月${date.slice(8)}日 疫苗`)).toBeVisible()
})
