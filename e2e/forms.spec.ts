/*
 * Fills in the diary forms as a user would, and then reads the host's `record` table, the log or
 * the device's storage to see what was really kept. Most tests begin with two cats from
 * `startWithCats`, whose `petids` give the expected rows. `diaries` turns the table into short
 * lists that are compared whole, so a record too many fails as surely as a missing one. Double
 * taps, a refusal and a lost network are put in the way of saving.
 */
import type { Page } from '@playwright/test'
import type { TestHost } from '../host/testing'
import { cards, chooseAllPets, choosePhoto, chooseTime, keepEntry, startWithCats } from './entering'
import { button, expect, says, stored, test } from './fixtures'

/**
 * A row as far as the tests read it. `content` and `photos` are JSON text and must be parsed
 * before they are compared.
 */
interface Stored {
  petid: number
  kind: string
  /**
   * Comes in two scales: above 1e9 it is a time in seconds, below that it stands for a day without
   * a time.
   */
  at: number
  name: string | null
  content: string
  photos: string
}
/** What the diaries hold, oldest first: pet, time or day, and what else is asked for. */
function diaries(host: TestHost, of: (record: Stored) => unknown = () => []) {
  // Swedish writes the time as 07:25:00, of which the first five characters stay. The fixed time
  // zone keeps the result the same on any machine.
  const clock = (at: number) => new Date(at * 1000).toLocaleTimeString('sv', { timeZone: 'Asia/Shanghai' }).slice(0, 5)
  // Sorted by pet first, then by `at`, so a pet's records without a time come before those with
  // one. `flat` opens one level: [1, '07:25', []] becomes [1, '07:25'], and a list given by `of`
  // is joined on, while an object in it stays whole.
  return host.db
    .all<Stored>('SELECT * FROM record ORDER BY petid, at, id')
    .map(record => [record.petid, record.at > 1e9 ? clock(record.at) : '', of(record)].flat())
}

/** Opens a form by its picture on the home page. */
async function open(page: Page, label: string) {
  // The whole name must fit, unlike with `button`, which also takes a name with a value after it.
  await page.getByRole('button', { name: label, exact: true }).tap()
  await expect(button(page, '返回')).toBeVisible()
}
/** Takes what the picker offers first. */
async function take(page: Page, label: string) {
  // The space at the end asks for a field with something after its name, and the start of the
  // pattern keeps 药物 from matching 具体药物.
  await button(page, new RegExp(`^${label} `)).tap()
  await button(page, '确认').tap()
}

/**
 * Each row becomes a test of its own. Food and supplements are written as entries that are added
 * to the form first; the other two are filled in on the form itself.
 */
const forms: [label: string, fill: (page: Page) => Promise<void>][] = [
  ['干饭日记', page => addEntry(page, '饮食', '用餐时间')],
  ['保健品', page => addEntry(page, '保健品', '服用时间', '保健品')],
  ['玩乐日记', page => fillIn(page, '玩乐时间', '玩乐项目')],
  ['尿便日记', page => fillIn(page, '记录时间', '尿量')],
]
/**
 * Without a `field` no picker is opened, as for food.
 */
async function fillIn(page: Page, time: string, field?: string) {
  await chooseTime(page, time, '07:25')
  if (field) await take(page, field)
  await choosePhoto(page)
  // The photo must have arrived before the form is saved, or the record could go without it.
  await expect(button(page, '查看第1张图片')).toBeVisible()
}
/**
 * The fields appear once an entry is begun, and `keepEntry` has to come last to put it into the
 * form.
 */
async function addEntry(page: Page, name: string, time: string, field?: string) {
  await button(page, `+ 添加${name}项目`).tap()
  await fillIn(page, time, field)
  await keepEntry(page)
}

for (const [label, fill] of forms)
  test(`${label}: written for two pets and saved with two taps, it stands once in the diary of each`, async ({
    page,
    host,
  }) => {
    const { petids } = await startWithCats(page, host)
    await open(page, label)
    await chooseAllPets(page)
    await fill(page)
    await button(page, '保存').dblclick()
    await says(page, '已成功保存到记录中')
    await expect(button(page, '返回')).toBeHidden()
    const photos = ({ photos }: Stored) => (JSON.parse(photos) as string[]).length
    // For pets 1 and 2 this is [[1, '07:25', 1], [2, '07:25', 1]]: one record each with one photo,
    // though 保存 was tapped twice.
    expect(diaries(host, photos)).toEqual(petids.map(petid => [petid, '07:25', 1]))
  })

test('medicines keep their own times, and those that were saved are not sent again after a refusal', async ({
  page,
  host,
}) => {
  const { userid, petids } = await startWithCats(page, host)
  const unknown = { gram_weight: -1, production_date: -1, overdue_date: -1, expiration_preday: -1, remind_date: -1 }
  const item_json = {
    itemname: '消炎片',
    itembigclass: '药品',
    itemclass: '抗生素',
    stock_amount: 2,
    price: 900,
    ...unknown,
  }
  // Put into the cupboard before the form is opened, so that the picker 具体药物 has 消炎片 to offer.
  await host.post('/item_inv_pro/insert_item_inv', { item_json }, userid)
  const stock = () => host.post('/item_inv_pro/get_all_item_inv', {}, userid)
  // Compared again at the end: writing down three doses, one of them after a refusal, must leave
  // the stock as it was.
  const before = await stock()

  await open(page, '用药')
  for (const time of ['08:00', '09:30', '21:15']) {
    await button(page, '+ 添加用药项目').tap()
    await chooseTime(page, '用药时间', time)
    await take(page, '药物')
    await take(page, '具体药物')
    await keepEntry(page)
  }
  await expect(cards(page).last()).toContainText('消炎片')
  const refusal = { code: 500, error_msg: '写不进去' }
  // The first request passes and the second is refused. Of three entries one is saved, so two
  // cards stay.
  host.faults.add({ path: '/daily_data/single_eat_and_drink', skip: 1, times: 1, answer: { body: refusal } })
  await button(page, '保存').tap()
  await says(page, '写不进去')
  await expect(cards(page)).toHaveCount(2)
  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  // Three times, each once. Had the second 保存 sent the first entry again, 08:00 would stand here
  // twice.
  expect(diaries(host)).toEqual(['08:00', '09:30', '21:15'].map(time => [petids[0], time]))
  expect(await stock()).toEqual(before)
})

test('vaccines are one record for each pet and name, also after the network was gone', async ({ page, host }) => {
  const { petids } = await startWithCats(page, host)
  await open(page, '疫苗')
  await chooseAllPets(page)
  await button(page, '保存').tap()
  await says(page, '请选择至少一种疫苗')
  await button(page, /^疫苗选择/).tap()
  await page.getByText('猫三联', { exact: true }).tap()
  // A name typed into the search counts as a choice beside the one tapped before, so two vaccines
  // are saved.
  await page.getByPlaceholder('搜索或输入').fill('新疫苗')
  await button(page, '确认').tap()

  await page.context().setOffline(true)
  await button(page, '保存').tap()
  await says(page, '保存失败，请重试')
  await page.context().setOffline(false)
  await button(page, '返回').tap()
  // The failed attempt must leave the form unsaved, so going back asks first, and 取消 keeps what
  // was chosen.
  await expect(page.getByText('您为布丁、年糕录入的疫苗记录还未保存，是否退出？')).toBeVisible()
  await button(page, '取消').tap()

  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  // Two pets with two names make four rows, pet by pet. The time is empty because a vaccine
  // belongs to a day.
  const names = petids.flatMap(petid => ['猫三联', '新疫苗'].map(name => [petid, '', name]))
  expect(diaries(host, ({ name }) => name)).toEqual(names)
})

test('treated inside and outside, a pet has two records that go one by one', async ({ page, host }) => {
  await startWithCats(page, host)
  await open(page, '驱虫')
  await button(page, /^驱虫方式/).tap()
  // Goes to the last choice, which stands for both ways at once and is saved as two records.
  await page.getByRole('listbox').press('End')
  await button(page, '确认').tap()
  await button(page, '保存').tap()
  await expect(button(page, '返回')).toBeHidden()
  await button(page, '日志').tap()
  const rows = page.locator('.record-row')
  // A list of two patterns asks for exactly two rows; each pattern takes either kind, so their
  // order is free.
  await expect(rows).toHaveText([/内驱|外驱/, /内驱|外驱/])
  for (const left of [1, 0]) {
    // The key goes straight to the button, whereas a tap would need it to lie uncovered. `first`
    // is looked up anew each round, so the second round finds the row that is left.
    await rows.first().getByRole('button', { name: '删除' }).press('Enter')
    await button(page, '确认删除').tap()
    await expect(rows).toHaveCount(left)
  }
})

test('what a vet found is added by search, changed and taken out, and stands in the log with the remark', async ({
  page,
  host,
}) => {
  await startWithCats(page, host)
  await open(page, '看病')
  const find = async (search: string) => {
    await button(page, '+ 添加检查记录').tap()
    await page.getByPlaceholder('搜索检查项目').fill(search)
    // A name given as text matches in part and in either case, so sdma finds SDMA.
    await page.getByRole('dialog').getByRole('button', { name: search }).first().tap()
    await button(page, '确认').tap()
    await says(page, '已添加')
    // The next search starts from the form, so the dialog must be gone first.
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await find('尿糖')
  await find('sdma')
  await button(page, /^尿糖 /).tap()
  await page.getByRole('listbox').press('End')
  await button(page, '确认').tap()
  await expect(button(page, '尿糖 异常')).toBeVisible()
  await button(page, /^清除.*SDMA/).tap()
  await button(page, '确认删除').tap()
  await expect(button(page, /SDMA/)).toHaveCount(0)
  await page.getByPlaceholder('请输入备注').fill('多喝水')
  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  await button(page, '日志').tap()
  await expect(page.locator('.record-row')).toContainText(/就医.*多喝水.*尿糖异常/)
})

test('what the assistant read is corrected before it is written, and nothing of it gets lost', async ({
  page,
  host,
}) => {
  const { petids } = await startWithCats(page, host)
  const correct = async (form: string, data: object) => {
    // Meant for the second cat, which isn't the one on the home page. What `data` brings is spread
    // last and wins over these defaults.
    const given = { isEdit: true, petId: petids[1], date: '20260520', time: '09:05', originalRecord: {}, ...data }
    await page.goto(
      `/package_daily_data_forms/${form}/${form}?edit=true&data=${encodeURIComponent(JSON.stringify(given))}`,
    )
    await expect(button(page, /年糕.*编辑记录/)).toBeVisible()
  }
  const save = async () => {
    await button(page, '保存').tap()
    await says(page, '已成功保存到记录中')
  }

  // The remark 饭后吃 stands in the original record but not in the day's list. It must still be there
  // after the time is changed from 09:05 to 09:10.
  await correct('use-medication', {
    originalRecord: { msg_json: ['抗生素', '多西环素', '', 2, '片', '饭后吃'] },
    allRecordsForDate: { records: { medication: [['抗生素', '多西环素', '', 2, '片', '', '']] } },
  })
  await cards(page).getByRole('button').first().tap()
  await chooseTime(page, '用药时间', '09:10')
  await keepEntry(page)
  await save()
  await correct('to-hospital', { hospitalname: '诊所', doctorconclusion: '感冒', doctortreatment: '休息' })
  await save()
  await correct('vaccinum', { irtype_list: ['猫三联', '狂犬疫苗'], ori_date: '20260520', ori_irtype: '猫三联' })
  await save()

  // A record with a name gives that name, any other the values of its content. The vaccines come
  // first though they were saved last, as they have no time.
  const found = diaries(host, ({ name, content }) => name ?? Object.values(JSON.parse(content) as object))
  expect(found).toEqual([
    [petids[1], '', '猫三联'],
    [petids[1], '', '狂犬疫苗'],
    [petids[1], '09:05', '诊所', {}, '感冒', '休息'],
    [petids[1], '09:10', '抗生素', '多西环素', '', 2, '片', '饭后吃'],
  ])
})

test('a drawn food waits in the form of the pet that it was drawn for, and the draw learns that it was written', async ({
  page,
  host,
}) => {
  // The pet's number is written out because storage is filled before `petids` is known. It has to
  // be that of the second cat.
  const food = { itemId: 'tin', itemname: '鸡肉罐头', itemclass: '罐头', eatmeatlist: ['鸡肉'], petId: '2' }
  const { petids } = await startWithCats(page, host, {
    gacha_eat_prefill: JSON.stringify(food),
    gacha_recipe_session: JSON.stringify({ results: [{ petid: 2, petname: '年糕', item_id: 'tin' }] }),
  })
  await page.goto(`/package_daily_data_forms/eat/eat?from=gacha&petId=${petids[1]}`)
  await says(page, '已添加配餐食物')
  await expect(cards(page)).toContainText('罐头鸡肉罐头适中鸡肉来自扭蛋机')
  await button(page, '保存').tap()
  await says(page, '已成功保存到记录中')
  expect(diaries(host, ({ content }) => (JSON.parse(content) as string[])[4])).toEqual([
    [petids[1], expect.any(String), '鸡肉罐头'],
  ])
  // The draw may learn of it a little after the message is shown, so this is polled. The mark
  // joins pet and item.
  await expect.poll(() => stored(page)).toContain('2:tin')
  expect(await stored(page)).not.toContain('gacha_eat_prefill')
})

test('two sorts of care on one day stand beside each other, for both pets', async ({ page, host }) => {
  const { petids } = await startWithCats(page, host)
  await open(page, '洗澡')
  await chooseAllPets(page)
  await page.getByRole('textbox').fill('window. 边的阳光里吹干')
  await choosePhoto(page)
  await expect(button(page, '查看第1张图片')).toBeVisible()
  await button(page, '保存').dblclick()
  await expect(button(page, '返回')).toBeHidden()
  await open(page, '剔脚毛')
  // The picture on the home page is named 剔脚毛, the form and the record say 剃脚毛; both spellings are
  // needed.
  await expect(button(page, '布丁 剃脚毛了')).toBeVisible()
  await button(page, '保存').tap()
  await expect(button(page, '返回')).toBeHidden()
  // The text is kept as JSON, so its quotation marks belong to the expected value.
  const bath = ['洗澡', '"window. 边的阳光里吹干"', 1]
  // The bath stands for both cats, the second care for 布丁 alone: choosing all pets in one form
  // doesn't carry over to the next.
  expect(diaries(host, ({ name, content, photos }) => [name, content, JSON.parse(photos).length])).toEqual([
    [petids[0], '', ...bath],
    [petids[0], '', '剃脚毛', '"无"', 0],
    [petids[1], '', ...bath],
  ])
})
