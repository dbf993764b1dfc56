/*
 * Takes the drink form from the first entry to the saved diary, and puts trouble in between: lost
 * answers, refused requests, a deleted pet, an ended session, a restart. `openForm` starts each
 * journey that has cats and returns `diaries`, which asks the host directly, so that the outcome
 * doesn't rest on what the page claims. `write` leaves the sheet of an entry open, while `add`
 * also closes it; the cards then wait in the form until its own 保存 sends them.
 */
import type { Page, Route } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { cards, chooseAllPets, choosePhoto, chooseTime, keepEntry, startWithCats } from './entering'
import { arrives, button, expect, leaveGuide, says, signUp, startWith, test } from './fixtures'

const SAVE = '/daily_data/single_eat_and_drink'

/** Opens the form as somebody with two cats, from the home page. */
async function openForm(page: Page, host: TestHost) {
  const { userid, petids } = await startWithCats(page, host)
  await button(page, '吨水日记').tap()
  await expect(page.getByText('在吨水')).toBeVisible()

  /** What the diaries of both say of today, oldest first. */
  return async function diaries() {
    // Swedish dates are written 2026-05-19, which becomes 20260519 without the dashes. The time
    // zone is named so that the machine running the test has no say in which day it is.
    const today = new Date(host.now).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' }).replaceAll('-', '')
    const search = { start_date: today, end_date: today, search_params: {} }
    const answers = await Promise.all(
      petids.map(petid => host.post('/daily_data/get_date_msg', { petid, ...search }, userid)),
    )
    // The host lists the newest first, hence the `reverse`.
    return answers.map(({ drink }) =>
      drink!.msg_text_list.reverse().map(({ record_ts, msgtext, pic_datas }) => {
        // `record_ts` counts seconds and `Date` wants milliseconds. A drink at eight with the
        // notes 早上 and one photo comes out as `08:00 早上 1`.
        const time = new Date(Number(record_ts) * 1000).toLocaleTimeString('sv', { timeZone: 'Asia/Shanghai' })
        return `${time.slice(0, 5)} ${msgtext[5]} ${pic_datas.length}`
      }),
    )
  }
}

/**
 * Leaves the sheet open, for tests that add a photo, tap 保存 in their own way or break off here.
 */
async function write(page: Page, hour: number, notes: string) {
  await button(page, '+ 添加饮水项目').tap()
  await chooseTime(page, '饮水时间', `${hour}:00`)
  await page.getByPlaceholder('可以记录一下详细情况哦~').fill(notes)
}

async function add(page: Page, hour: number, notes: string) {
  await write(page, hour, notes)
  await keepEntry(page)
}

test('two drinks of two pets stand in both diaries once, at their own times', async ({ page, host }) => {
  const diaries = await openForm(page, host)
  await chooseAllPets(page)

  for (const [hour, notes] of [
    [8, '早上'],
    [18, '晚上'],
  ] as const) {
    await write(page, hour, notes)
    await choosePhoto(page)
    // The upload has to be finished first: an entry whose photo is still on its way is refused.
    await expect(button(page, '查看第1张图片')).toBeVisible()
    await page.getByRole('dialog').getByRole('button', { name: '保存' }).tap()
    await says(page, '添加成功')
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  // The second click must not send the form again. Two entries for two pets make four records, two
  // in each diary.
  await button(page, '保存').dblclick()
  await says(page, '已成功保存到记录中')
  await expect(page.getByText('在吨水')).toBeHidden()
  expect(await diaries()).toEqual([
    ['08:00 早上 1', '18:00 晚上 1'],
    ['08:00 早上 1', '18:00 晚上 1'],
  ])

  await button(page, '日志').tap()
  // The patterns are matched in order, so the log must show the later drink above the earlier one.
  const inLog = () => expect(page.locator('.record-row')).toContainText([/晚上.*18:00/, /早上.*08:00/])
  await inLog()
  await button(page, '布丁').tap()
  // One step down the wheel leads from 布丁 to 年糕, whose log has to show the same two drinks.
  await page.getByRole('listbox').press('ArrowDown')
  await button(page, '确认').tap()
  await expect(button(page, '年糕')).toBeVisible()
  await inLog()
})

test('what could not be saved stays in the form until it is, and nothing is doubled', async ({ page, host }) => {
  const diaries = await openForm(page, host)
  for (const [index, notes] of ['一', '二', '三'].entries()) await add(page, 8 + index, notes)

  // The network goes when the host has written them down, before it could say so.
  await page.route(`**${SAVE}`, async route => {
    // The request really reaches the host, and just the answer is thrown away. The page has to
    // keep all three cards, though their drinks are already written; the next attempt sends them
    // again, and the host must not store them twice.
    await route.fetch()
    await route.abort()
  })
  await button(page, '保存').tap()
  await says(page, '连接失败，请重试')
  await expect(cards(page)).toHaveCount(3)
  await page.unroute(`**${SAVE}`)

  // One request is let through, the next is refused and the rest pass. Of three entries two
  // succeed, and the refused one stays as the single card.
  host.faults.add({ path: SAVE, skip: 1, times: 1, answer: { body: { code: 500, error_msg: '写不进去' } } })
  await button(page, '保存').tap()
  await says(page, '部分失败：成功2条，失败1条')
  await expect(cards(page)).toHaveCount(1)

  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  // Three drinks after three attempts. The second list is empty because the form was opened for 布丁
  // alone.
  expect(await diaries()).toEqual([['08:00 一 0', '09:00 二 0', '10:00 三 0'], []])
})

test('the slow second tap on an entry’s 保存 doesn’t meet the form’s own behind it', async ({ page, host }) => {
  await openForm(page, host)
  await write(page, 8, '早上')
  const save = page.getByRole('dialog').getByRole('button', { name: '保存' })
  const met = await save.evaluate(async button => {
    const { left, top } = button.getBoundingClientRect()
    // A point 20 pixels inside the button's corner, used both for the click and for looking at
    // what lies there afterwards.
    const [x, y] = [left + 20, top + 20]
    // The phone is busy for a while before it answers.
    const busy = ({ timeStamp }: Event) => {
      // Blocks the page until 200 ms after the tap. The listener sits on the document in the
      // capture phase, so this happens before the button's own handler gets its turn.
      while (performance.now() - timeStamp < 200);
    }
    document.addEventListener('click', busy, { capture: true, once: true })
    button.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX: x, clientY: y }))
    const under = () => document.elementFromPoint(x, y)
    // Looks again at each frame until the button no longer lies under that point.
    while (under() === button) await new Promise(requestAnimationFrame)
    return under()?.textContent
  })
  await expect(cards(page)).toHaveCount(1)
  // Whatever takes the place of the button must be empty. The form's own 保存 would give its label
  // here, and a slow second tap would then send the form.
  expect(met).toBe('')
})

test('a pet that another phone deleted doesn’t hold up the others', async ({ page, host }) => {
  await openForm(page, host)
  await chooseAllPets(page)
  await add(page, 8, '早上')
  // Deleted behind the page's back: the form still has both cats chosen when it saves.
  host.db.run("DELETE FROM pet WHERE petname = '年糕'")
  await button(page, '保存').tap()
  await says(page, '所有记录保存失败')
  // The first attempt fails for both, but the form drops the missing cat by itself. The same 保存
  // then works for the one that is left.
  await expect(page.getByText('布丁、年糕')).toBeHidden()
  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  await button(page, '日志').tap()
  await expect(page.locator('.record-row')).toContainText('早上')
})

test('a photo that arrives late stays out of the next entry', async ({ page, host }) => {
  await openForm(page, host)
  // Holds the upload back until the returned function is called.
  const answer = host.faults.hold('/daily_data/upload_file')
  await write(page, 8, '早上')
  await choosePhoto(page)
  await page.getByRole('dialog').getByRole('button', { name: '保存' }).tap()
  await says(page, '图片上传中，请稍候')
  await button(page, '取消').tap()

  await button(page, '+ 添加饮水项目').tap()
  // Set up before the upload is released, so that its answer can't be missed. By then the entry it
  // belongs to is cancelled and a new one is open.
  const late = arrives(page, '/upload_file')
  answer()
  await late
  await expect(button(page, '添加图片')).toBeVisible()
  await expect(button(page, '查看第1张图片')).toBeHidden()
})

test('entries are lost only when their owner says so', async ({ page, host }) => {
  await openForm(page, host)
  await add(page, 8, '早上')
  await add(page, 9, '上午')
  // The second click comes when the first card is gone; it must not take away the one that is
  // left.
  await button(page, '移除水 08:00').dblclick()
  await expect(cards(page)).toContainText('上午')
  const question = page.getByText('您为布丁录入的吃吃喝喝记录还未保存，是否退出？')
  // Going back asks instead of leaving. Going back once more closes just the question, and the
  // card is still there.
  await page.goBack()
  await expect(question).toBeVisible()
  await page.goBack()
  await expect(question).toBeHidden()
  await expect(cards(page)).toHaveCount(1)

  await button(page, '返回').tap()
  // Collects each page that a click lands on from now on. Targets outside a `.page-view` give null
  // and are filtered out. The handle keeps the list alive in the browser, so it can be read after
  // the app has gone back.
  const met = await page.evaluateHandle(() => {
    const pages: Element[] = []
    addEventListener('click', ({ target }) =>
      pages.push(...[(target as Element).closest('.page-view')!].filter(Boolean)),
    )
    return pages
  })
  await button(page, '确认退出').dblclick()
  await expect(button(page, '吨水日记')).toBeVisible()
  expect(await met.evaluate(pages => pages.length), 'the second tap is nobody’s').toBe(0)
})

test('a record that the assistant read is corrected in its place', async ({ page, host }) => {
  const diaries = await openForm(page, host)
  // The list goes by position. The sixth place holds the time in seconds, which is why `host.now`
  // is divided by 1000.
  const record = ['羊奶', '少量', ['舒化羊奶'], 30, 'ml', host.now / 1000, '喝了100%']
  // Pet 2 is 年糕, although the form opens with 布丁 otherwise. So the record has to turn up in the
  // second diary.
  const data = { petId: 2, isEdit: true, originalRecord: {}, allRecordsForDate: { records: { drink: [record] } } }
  const form = `/package_daily_data_forms/drink/drink?edit=true&data=${encodeURIComponent(JSON.stringify(data))}`
  await page.goto(form)
  await expect(cards(page)).toContainText('舒化羊奶少量30ml喝了100%')
  // Nothing was changed, so nothing is asked.
  await button(page, '返回').tap()
  await expect(button(page, '吨水日记')).toBeVisible()

  await page.goto(form)
  await expect(page.getByRole('button', { name: /年糕.*编辑记录/ })).toBeVisible()
  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  expect(await diaries()).toEqual([[], [expect.stringContaining('喝了100%')]])
})

test('whoever has no pet yet makes one from the form, and finds what they wrote', async ({ page, host }) => {
  await startWith(page, { userid: host.signUp() })
  await leaveGuide(page)
  await button(page, '吨水日记').tap()
  // Written before there is any pet to write it for. The entry has to survive the way to the new
  // pet and back.
  await add(page, 8, '第一口')
  await button(page, '选择宠物').tap()
  await page.getByLabel('宠物昵称').fill('团子')
  await button(page, '性别').tap()
  await button(page, '确认').tap()
  await button(page, '保存').tap()
  await expect(button(page, '团子 在吨水')).toBeVisible()
  await expect(cards(page).getByText('第一口')).toBeVisible()
})

test('a form left while it saves tells how that ended, and has kept what it could not save', async ({ page, host }) => {
  const diaries = await openForm(page, host)
  /** Answers how to let the request go on. */
  async function leaveWhileSaving() {
    // Catches one save request and lets it hang, so that the form can be left in the middle of
    // saving. The function returned lets it go on to the host.
    let held: Route | undefined
    await page.route(`**${SAVE}`, route => void (held = route), { times: 1 })
    await button(page, '保存').tap()
    await button(page, '返回').tap()
    await expect(page.getByText('退出后会继续保存')).toBeVisible()
    await button(page, '确认退出').tap()
    return () => held!.continue()
  }
  // Set before the request is held, but it takes effect when the request is let go: the host then
  // refuses it while the form is already closed.
  host.faults.add({ path: SAVE, times: 1, answer: { body: { code: 500, error_msg: '写不进去' } } })
  await add(page, 8, '早上')
  const refused = await leaveWhileSaving()
  await refused()
  await says(page, '饮水记录没能保存，重新打开即可继续')

  await button(page, '吨水日记').tap()
  // The refusal has put the entry back, so that it can be tried again.
  await expect(cards(page)).toContainText('早上')
  const saved = await leaveWhileSaving()
  await button(page, '吨水日记').tap()
  await expect(page.getByText('在吨水')).toBeVisible()
  // While the request is out, a form opened anew must not offer the same entry, or it could be
  // saved twice.
  await expect(cards(page), 'it is on its way').toHaveCount(0)
  await saved()
  await says(page, '已成功保存到记录中')
  expect(await diaries()).toEqual([['08:00 早上 0'], []])
})

test('what was written when the session ended stands there again, for the same person alone', async ({
  page,
  host,
}) => {
  await openForm(page, host)
  await add(page, 8, '早上')
  // The first number is that of the person who wrote the entry and finds it again; the second
  // belongs to somebody new, who must find nothing.
  for (const [phone, found] of [
    ['13800138000', 1],
    ['13900139000', 0],
  ] as const) {
    // Without a session the host no longer knows the phone, so 保存 leads to signing in instead of
    // to the diary.
    host.db.run('DELETE FROM session')
    await button(page, '保存').tap()
    await signUp(page, host, phone)
    if (!found) await leaveGuide(page)
    await button(page, '吨水日记').tap()
    await expect(button(page, '+ 添加饮水项目')).toBeVisible()
    await expect(cards(page)).toHaveCount(found)
  }
})

test('an entry that was being written when the phone dropped the app is written on', async ({ page, host }) => {
  const diaries = await openForm(page, host)
  await add(page, 8, '早上')
  await write(page, 9, '还没写完')
  // Loads the app from scratch with the sheet still open, as if the phone had dropped it.
  await page.goto('/')
  await button(page, '吨水日记').tap()
  await expect(cards(page)).toHaveCount(1)
  // Both come back: the finished card in the form, and the sheet with the half-written notes.
  await expect(page.getByPlaceholder('可以记录一下详细情况哦~')).toHaveValue('还没写完')
  await keepEntry(page)
  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  expect(await diaries()).toEqual([['08:00 早上 0', '09:00 还没写完 0'], []])
})

test('entries stand on the day on which they were written, until one is chosen for all', async ({ page, host }) => {
  await page.clock.install()
  await openForm(page, host)
  // Three minutes before midnight and two minutes after it, in Shanghai time.
  for (const time of ['19T23:57', '20T00:02']) {
    await page.clock.setSystemTime(`2026-05-${time}:00+08:00`)
    await button(page, '+ 添加饮水项目').tap()
    await page.getByRole('dialog').getByRole('button', { name: '保存' }).tap()
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  const times = cards(page).getByText(/\d:\d/)
  // The clock now stands on the 20th, so just the entry of the day before carries its date.
  await expect(times).toHaveText(['5月19日 23:57', '00:02'])
  await button(page, '日期').tap()
  await page.getByRole('listbox', { name: '日' }).press('ArrowUp')
  await button(page, '确认').tap()
  // One step back on the day wheel chooses the 19th for the whole form: the entry of 00:02 moves
  // there and keeps its time.
  await expect(times).toHaveText(['5月19日 23:57', '5月19日 00:02'])
})
