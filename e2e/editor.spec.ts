/*
 * Opens records from the log in their editor and checks that a change touches exactly what it
 * should. `openLog` writes one record of each kind, and `diary` flattens the whole record table
 * into a map from place to value. A test takes such a map, acts on the page and compares it with a
 * new one, so an unwanted change anywhere shows up as a differing entry. The table `changes`
 * drives both the editing and the deleting of the kinds.
 */
import type { Page } from '@playwright/test'
import { writeOneOfEach } from '../host/diary/oneOfEach'
import type { TestHost } from '../host/testing'
import { choosePhoto, startWithCats } from './entering'
import { button, expect, says, test } from './fixtures'

const row = (page: Page, text: string) => page.locator('.record-row').filter({ hasText: text })
const editor = (page: Page) => page.getByRole('dialog', { name: /^编辑/ })
const save = (page: Page) => editor(page).getByRole('button', { name: '保存' }).tap()

/** Opens the log of a cat that has one record of each kind, written today at noon and seven seconds. */
async function openLog(page: Page, host: TestHost) {
  const today = new Date(host.now).toLocaleDateString('sv', { timeZone: 'Asia/Shanghai' })
  // All of them are in sight.
  await page.setViewportSize({ width: 375, height: 2400 })
  const { petids } = await startWithCats(page, host, { record_view_mode: 'range' })
  // The odd seven seconds are there for the comparison: an editor that cut the time to whole
  // minutes would change `at`.
  writeOneOfEach(host, petids[0]!, Date.parse(`${today}T12:00:07+08:00`) / 1000)
  await button(page, '日志').tap()
  // The day as a number, such as 20260519, the form in which a vaccination keeps its date.
  return { petid: petids[0]!, today: Number(today.replaceAll('-', '')) }
}

/** Each value that the diary holds, by where it stands. */
function diary(host: TestHost) {
  // Keys are paths such as `drink 2 content 5`: kind, id, column and then the position within it.
  // Values that aren't objects, and null, end a path. An empty list leaves no entry at all.
  const values = new Map<string, unknown>()
  const add = (place: string, value: unknown) => {
    if (typeof value !== 'object' || !value) return values.set(place, value)
    for (const [name, each] of Object.entries(value)) add(`${place} ${name}`, each)
  }
  // `content` and `photos` are JSON text and are parsed first. Content that is a single object or
  // number lands at position 0, hence places like `pupuniao 7 content 0 notes` and `weight 12
  // content 0`.
  for (const { id, kind, at, name, content, photos } of host.db.all<Record<string, string>>('SELECT * FROM record'))
    // Some hosts wrap a list once more.
    add(`${kind} ${id}`, { at, name, content: [JSON.parse(content!)].flat(2), photos: JSON.parse(photos!) })
  return values
}

async function edit(page: Page, text: string) {
  await row(page, text).tap()
  await expect(editor(page)).toBeVisible()
}
/** Turns the first wheel behind a row of the editor. */
async function turn(page: Page, label: RegExp, key: 'ArrowDown' | 'ArrowUp' = 'ArrowDown') {
  // One key press moves the wheel by one row. 确认 closes the wheel alone; the record isn't written
  // until `save`.
  await editor(page).getByRole('button', { name: label }).first().tap()
  await page.getByRole('listbox').first().press(key)
  await button(page, '确认').tap()
}
const note = (page: Page) => editor(page).getByRole('textbox', { name: '备注' }).fill('改过了')

/**
 * Each line gives the text that finds the row in the log, the change to make, the place in `diary`
 * where it must arrive and the value expected there. `undefined` means that the place has to
 * disappear, as with the removed photo. The ids follow the order in which the records were
 * written; number 11, the vaccination, has its own test.
 */
const changes: [row: string, change: (page: Page) => Promise<unknown>, place: string, value: unknown][] = [
  ['主食', page => turn(page, /^用量选择/), 'eat 1 content 3', '大量'],
  ['少量', note, 'drink 2 content 5', '改过了'],
  ['益生菌', note, 'health 3 content 5', '改过了'],
  ['蒙脱石散', note, 'medication 4 content 5', '改过了'],
  ['多喝水', page => turn(page, /^白细胞/), 'treatment 5 content 0 cat_health_indicators 血常规 白细胞', '高于正常值'],
  ['跑酷', page => button(page, '移除第1张图片').tap(), 'playplay 6 photos 0', undefined],
  ['尿便记录', note, 'pupuniao 7 content 0 notes', '改过了'],
  ['洗澡', note, 'cleaningcare 8 content 0', '改过了'],
  ['换猫砂', note, 'cleaningdisinf 9 content 0', '改过了'],
  ['内驱', page => turn(page, /^驱虫方式/), 'insectrepellent 10 name', '外驱'],
  ['4.3 kg', page => editor(page).getByRole('textbox', { name: '体重' }).fill('4.5'), 'weight 12 content 0', 4.5],
]

test('of each kind one value can be changed, and nothing else changes with it', async ({ page, host }) => {
  await openLog(page, host)
  for (const [text, change, place, value] of changes) {
    // Taken anew for each kind, so the changes made before are part of what is expected.
    const wanted = diary(host)
    await edit(page, text)
    await change(page)
    await save(page)
    await says(page, '已成功保存到记录中')
    await expect(editor(page)).toBeHidden()
    if (value === undefined) wanted.delete(place)
    else wanted.set(place, value)
    expect(diary(host)).toEqual(wanted)
  }
})

test('of each kind one record can be deleted, and its neighbours stay', async ({ page, host }) => {
  const { petid } = await openLog(page, host)
  const today = diary(host)
  // A second set exactly one day (86,400 seconds) earlier, so that each kind has a neighbour that
  // must survive.
  writeOneOfEach(host, petid, Math.floor(host.now / 1000) - 86_400)
  // The new records have ids of their own, so their places are those that the first map doesn't
  // know.
  const neighbours = [...diary(host)].filter(([place]) => !today.has(place))
  await page.reload()
  await button(page, '日志').tap()
  // Eleven kinds come from the table and the vaccination is added, which makes twelve; as many
  // rows are left at the end.
  for (const [text] of [...changes, ['猫三联']]) {
    await expect(row(page, text!)).toHaveCount(2)
    // The newest stands first.
    await row(page, text!).first().getByRole('button', { name: '删除' }).press('Enter')
    await button(page, '确认删除').tap()
    await expect(row(page, text!)).toHaveCount(1)
  }
  // Compared as lists, so the order of the remaining entries counts as well.
  expect([...diary(host)]).toEqual(neighbours)
  await page.reload()
  await button(page, '日志').tap()
  await expect(page.locator('.record-row')).toHaveCount(12)
})

test('a vaccination moved to another day leaves the one on which it stood', async ({ page, host }) => {
  const { today } = await openLog(page, host)
  await edit(page, '猫三联')
  // The first wheel is the year, and one step up is the year before.
  await turn(page, /^日期/, 'ArrowUp')
  await save(page)
  await expect(row(page, '猫三联')).toHaveCount(0)
  await expect(row(page, '内驱')).toBeVisible()
  // In a date written as a number a year is 10,000: 20260519 becomes 20250519.
  expect(diary(host).get('vaccinum 11 at')).toBe(today - 10_000)
})

test('what was begun in the editor and left changes nothing, not even a photo that arrives later', async ({
  page,
  host,
}) => {
  await openLog(page, host)
  const before = diary(host)
  // Uploads wait until `arrive` is called, which happens when another record is open in the
  // editor.
  const arrive = host.faults.hold('/daily_data/upload_file')
  await edit(page, '少量')
  await note(page)
  await choosePhoto(page)
  await expect(page.getByText('上传中 0/1')).toBeVisible()
  // Refused while the photo is on its way, so the editor stays open and has to be cancelled.
  await save(page)
  await says(page, '图片上传中，请稍候')
  await editor(page).getByRole('button', { name: '取消' }).tap()

  await edit(page, '主食')
  const arrived = page.waitForResponse('**/upload_file')
  arrive()
  await arrived
  // Saves 主食 without a change just after the photo has come in. Had the photo slipped into this
  // editor, the comparison below would find it.
  await save(page)
  await expect(editor(page)).toBeHidden()
  expect(diary(host)).toEqual(before)

  await edit(page, '少量')
  await choosePhoto(page)
  await expect(button(page, '查看第2张图片')).toBeVisible()
  await save(page)
  await expect(editor(page)).toBeHidden()
  // The record already has a photo at position 0; the new one stands behind it at 1.
  expect(diary(host)).toEqual(new Map([...before, ['drink 2 photos 1', expect.stringMatching(/^photos\//)]]))
})

test('without the host a record stays as it was, and what was typed stays for another try', async ({ page, host }) => {
  await openLog(page, host)
  const before = diary(host)
  await edit(page, '少量')
  await note(page)
  // First the browser itself is offline. Further down it counts as online and the connection
  // breaks during the request. Both must be reported and leave the record alone.
  await page.context().setOffline(true)
  await save(page)
  await says(page, '网络')
  expect(diary(host)).toEqual(before)
  await page.context().setOffline(false)

  // It goes away while it is asked.
  await page.route('**/daily_data/**', route => route.abort('connectionreset'))
  await save(page)
  await says(page, '网络')
  await expect(row(page, '少量')).toBeVisible()
  expect(diary(host)).toEqual(before)
  await page.unroute('**/daily_data/**')

  // The editor has stayed open with the note in it, so nothing is typed again. The second click
  // must not do any harm either.
  await editor(page).getByRole('button', { name: '保存' }).dblclick()
  await expect(row(page, '改过了')).toBeVisible()
  expect(diary(host)).toEqual(new Map([...before, ['drink 2 content 5', '改过了']]))
})

test('a link that names a record opens the editor for it, and leads back', async ({ page, host }) => {
  const { petid, today } = await openLog(page, host)
  // The link names the vaccination by its type and day, where `id` is 猫三联 and not the number of
  // the record.
  const data = JSON.stringify({ type: 'vaccinum', date: String(today), id: '猫三联', petId: petid })
  await page.goto(`/package_daily_data/record-edit/record-edit?data=${encodeURIComponent(data)}`)
  await expect(button(page, '疫苗类型 猫三联')).toBeVisible()
  await editor(page).getByRole('button', { name: '取消' }).tap()
  await expect(button(page, '日志')).toBeVisible()
})
