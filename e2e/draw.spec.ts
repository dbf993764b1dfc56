/*
 * Plays whole journeys through the page that draws a meal for two cats from the food in stock, by
 * wish or by chance. `standBefore` signs somebody in, opens the page and ticks the foods; the
 * tests then draw, record, reload and leave. What the page shows is compared with the host's
 * database: `before` is set ahead of each test, and `meals` reads the eat records with a higher
 * id. `host.faults` and the deletion of rows provide the trouble on the way.
 */
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { findChromium } from '../scripts/chromium.mjs'
import { arrives, button, expect, finger, listen, says, signUp, startWith, test } from './fixtures'

const PAGE = '/package_vip/food-gacha/pages/index'
const PLAN = '/voveruzore_cat/doc_recipe_creation'
const BATCH = '/daily_data/ndj_eat_insert'

/** A second of silence for the microphone. */
function silence() {
  // The 44 bytes are the WAV header. One second at 48,000 samples of two bytes each gives 96,000
  // bytes, and `Buffer.alloc` fills them with zeros, which is silence for signed 16-bit sound.
  const wav = Buffer.alloc(44 + 96_000)
  wav.write('RIFF\0\0\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0', 'latin1')
  // The length in a RIFF header leaves out its own first 8 bytes: 96,044 - 8 = 96,036.
  wav.writeUInt32LE(wav.length - 8, 4)
  wav.writeUInt32LE(48_000, 24)
  wav.writeUInt32LE(96_000, 28)
  wav.write('\x02\0\x10\0data', 32, 'latin1')
  wav.writeUInt32LE(96_000, 40)
  // A fresh directory for each call, so that workers running side by side don't write to the same
  // file.
  const file = join(mkdtempSync(join(tmpdir(), 'tabiro-')), 'silence.wav')
  writeFileSync(file, wav)
  return file
}

// The browser takes the sound file as a launch argument, so `silence()` has to write it while this
// module loads. The sound itself doesn't matter: `speech` answers with the same sentence whatever
// it is given.
test.use({
  household: true,
  hostOptions: { speech: async () => '年糕别给冻干' },
  launchOptions: {
    executablePath: findChromium(),
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-audio-capture=${silence()}`,
    ],
  },
})

/** Opens the machine for both cats, with these foods ticked. */
async function standBefore(page: Page, host: TestHost, ...foods: string[]) {
  await startWith(page, { userid: host.signUp() })
  // The home page has to show the cat before the test goes on to the machine.
  await button(page, '布丁').first().waitFor()
  await page.goto(PAGE)
  await button(page, '配餐宠物').tap()
  await button(page, '全部选择').tap()
  await button(page, '确认').tap()
  await button(page, /^已选/).tap()
  const sheet = page.getByRole('dialog', { name: '筛选库存' })
  // The sheet starts on 食物. 全部 widens it, which the journey with 豆腐猫砂 needs in order to find
  // something that isn't food.
  await expect(button(page, '食物')).toHaveAttribute('aria-pressed', 'true')
  await button(page, '全部').tap()
  for (const food of foods) {
    await sheet.getByRole('searchbox').fill(food)
    // Waits until the search has narrowed the list to one, so that the tick doesn't land on a list
    // that is still changing.
    await expect(sheet.getByText('共 1 项')).toBeVisible()
    await sheet.getByRole('checkbox', { name: food }).tap()
  }
  await button(page, '确定').tap()
  await expect(button(page, `已选${foods.length}项`)).toBeVisible()
}

/**
 * The dialog's name tells how the meal was drawn: by default that of a planned meal, while the
 * chance draw passes 扭蛋结果.
 */
const result = (page: Page, name = '今日配餐方案') => page.getByRole('dialog', { name })
const row = (page: Page, pet: string) => page.getByRole('listitem').filter({ hasText: pet })

/**
 * Shared by the hook below and `meals`. The table must hold a record when the hook runs: `max(id)`
 * over no rows is NULL, and `id > NULL` would match nothing.
 */
let before = 0
test.beforeEach(({ host }) => {
  before = host.db.get<{ id: number }>('SELECT max(id) AS id FROM record')!.id
})
/** What each cat has been given since. */
const meals = (host: TestHost) =>
  host.db
    .all<{ meal: string }>(
      `SELECT petname || ' ' || (content ->> '$[4]') AS meal FROM record JOIN pet USING (petid)
        WHERE kind = 'eat' AND id > ? ORDER BY petid`,
      before,
    )
    .map(({ meal }) => meal)

test('as wished, each cat gets its own; written at once, without an answer, and then one in the form, each meal stands once', async ({
  page,
  host,
}) => {
  await standBefore(page, host, '金枪鱼主食罐', '鸭肉餐包', '鸡胸肉冻干')
  await button(page, '配餐偏好').tap()
  await page.getByRole('textbox', { name: '配餐偏好' }).fill('给布丁开个罐头')

  // Spoken, it goes behind what was typed. Moved up, nothing is sent.
  await page.getByText('共 27 项').click({ trial: true })
  // A tap elsewhere ends the typing; from here on the wish is a button that can be held down to
  // speak.
  await page.getByRole('heading', { name: '今天吃什么' }).tap()
  const wish = button(page, '配餐偏好')
  const regretting = await finger(page, wish)
  await page.getByText('松手填入').waitFor()
  await regretting.move(0, -70)
  await page.getByText('松开手指，取消').waitFor()
  await regretting.lift()
  // The finger slid 70 pixels up before it was lifted, so that recording has added nothing.
  await expect(wish).toHaveText('给布丁开个罐头')
  const talking = await finger(page, wish)
  await page.getByText('松手填入').waitFor()
  await page.waitForTimeout(300)
  await talking.lift()
  // The spoken sentence is joined to the typed one with a space, and replaces nothing.
  await expect(wish).toHaveText('给布丁开个罐头 年糕别给冻干')

  await button(page, '开始配餐').tap()
  await says(page, '扭蛋中…')
  await expect(row(page, '布丁')).toContainText(/金枪鱼主食罐想吃罐头/)
  // Either food will do for 年糕, as long as it isn't the third one ticked, 鸡胸肉冻干.
  await expect(row(page, '年糕')).toContainText(/(?:金枪鱼主食罐|鸭肉餐包)不给冻干/)

  // It arrives, but nobody hears of it; and the app is started anew.
  host.faults.add({ path: BATCH, loseAnswer: true })
  await button(page, '批量记录').tap()
  // The page can't tell that the meals were written, so the database is asked until both are
  // there. A reload before that could cut the request off.
  await expect.poll(() => meals(host).length).toBe(2)
  await page.reload()
  host.faults.clear()
  // This meal already stands in the diary through the batch whose answer was lost. Saving it from
  // the form must not add a second one.
  await row(page, '布丁').getByRole('button', { name: '记录' }).tap()
  await expect(page.getByRole('article')).toContainText('金枪鱼主食...')
  await button(page, '保存').tap()
  await expect(row(page, '布丁')).toContainText('已保存')
  // Else the form, which goes just now, would open again.
  await expect(page).toHaveURL(PAGE)
  // 已保存 has to outlast the page, so it can't be held in memory alone.
  await page.reload()
  await expect(row(page, '布丁')).toContainText('已保存')
  // Asks once more for meals that are both written: one through the form, the other through the
  // lost batch. The two entries expected below show that neither was doubled.
  await button(page, '批量记录').tap()
  await expect(result(page)).toBeHidden()
  expect(meals(host)).toEqual(['布丁 金枪鱼主食罐', expect.stringMatching(/^年糕 (?:金枪鱼主食罐|鸭肉餐包)$/)])
  await page.reload()
  await button(page, '开始配餐').waitFor()
  await expect(result(page)).toBeHidden()
})

test('chance serves everybody, but no pet that is gone; and another account sees nothing of it', async ({
  page,
  host,
}) => {
  await listen(page)
  // Both cats now have the same name, so the result has to tell them apart by their ids.
  host.db.run("UPDATE pet SET petname = '布丁'")
  await standBefore(page, host, '金枪鱼主食罐', '鸭肉餐包', '鸡胸肉冻干')
  await page.getByRole('tab', { name: '普通扭蛋' }).tap()
  await button(page, '开始扭蛋').tap()
  await expect(result(page, '扭蛋结果').getByRole('listitem')).toContainText(['布丁（ID:1）', '布丁（ID:2）'])
  // The cat goes between the draw and the recording. After the reload its row is still listed,
  // marked as deleted, and the batch has to go through for the other one.
  host.db.run('DELETE FROM pet WHERE petid = 2')
  await page.reload()
  await expect(result(page, '扭蛋结果')).toContainText('宠物已删除')
  await button(page, '批量记录').tap()
  await expect(result(page, '扭蛋结果')).toBeHidden()
  expect(meals(host)).toHaveLength(1)

  // A single step, for those who want less motion.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await button(page, '开始配餐').tap()
  await expect(row(page, '布丁')).toBeVisible()
  // With reduced motion the result comes without 就是它啦 being announced.
  expect(await page.evaluate(() => window.said?.join())).not.toContain('就是它啦')
  // This draw is left unrecorded on purpose: the next account on the same phone must not be shown
  // it.
  await page.goto('/pages/settings/settings')
  await button(page, '退出登录').tap()
  await button(page, '确定').tap()
  await signUp(page, host, '13900139000')
  await page.goto(PAGE)
  await button(page, '开始配餐').waitFor()
  await expect(result(page)).toBeHidden()
})

test('given to another cat in the form, a meal counts for the one that ate it', async ({ page, host }) => {
  await standBefore(page, host, '金枪鱼主食罐', '鸭肉餐包')
  await button(page, '开始配餐').tap()
  await row(page, '布丁').getByRole('button', { name: '记录' }).tap()
  await page.getByRole('button', { name: '选择宠物' }).tap()
  // A tap in the picker switches a pet on or off: the first takes out 布丁, who came with the meal,
  // the second puts in 年糕.
  for (const name of ['布丁', '年糕']) await page.getByRole('dialog').getByText(name, { exact: true }).tap()
  await button(page, '确认').tap()
  await expect(page.getByRole('button', { name: '年糕 在干饭 选择宠物' })).toBeVisible()
  await button(page, '保存').tap()
  // The mark goes to the row of the cat that ate, not to the row from which the form was opened.
  // The batch afterwards has just 布丁 left to record, which makes one meal each.
  await expect(row(page, '年糕')).toContainText('已保存')
  await button(page, '批量记录').tap()
  await expect(result(page)).toBeHidden()
  expect(meals(host)).toEqual([expect.stringMatching(/^布丁/), expect.stringMatching(/^年糕/)])
})

test('where nothing comes out, the machine stands still and says why; left, nothing goes on', async ({
  page,
  host,
}) => {
  const heard = await listen(page)
  await standBefore(page, host, '豆腐猫砂')
  const machine = button(page, '扭一颗')
  // `times: 1` refuses just the first plan. The second tap reaches the real answer, in which the
  // litter is turned down as 不是吃的.
  host.faults.add({
    path: PLAN,
    times: 1,
    answer: { body: { code: 503, error_code: 503, status: 'FAILED', error_msg: '厨师睡着了', msg: '厨师睡着了' } },
  })
  await machine.tap()
  await says(page, '厨师睡着了')
  await expect(button(page, '开始配餐')).toBeEnabled()
  expect(await page.evaluate(() => window.said?.join())).not.toContain('就是它啦')

  await machine.tap()
  await expect(row(page, '布丁')).toContainText('不是吃的')
  await expect(button(page, '批量记录')).toBeDisabled()
  await button(page, '关闭').tap()
  await button(page, '关闭').last().tap()

  // With the page's clock in hand, the time after leaving can be run through at once instead of
  // waited for.
  await page.clock.install()
  // Listens before the tap, so that a quick answer can't slip by.
  const answer = arrives(page, PLAN)
  await machine.tap()
  await heard('扭蛋中…')
  await button(page, '返回').tap()
  await answer
  // Lets the timers of the abandoned draw run out. If one of them still kept a result, it would
  // show when the page is opened again.
  await page.clock.runFor(4500)
  await page.goto(PAGE)
  await button(page, '开始配餐').waitFor()
  await expect(result(page)).toBeHidden()
})
