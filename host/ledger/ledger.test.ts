/*
 * Checks the ledger through its addresses on a fresh host for each test: paging, repeated and
 * competing changes, sums by period, categories and who sees what. The helpers read `host` and
 * `token` when they are called, so a test changes who is speaking by assigning `token`. Times are
 * written as Shanghai's, while the host is set to New York, so a day cut in the wrong zone shows.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { BodyOf } from '../../api'
import type { LedgerRecord } from '../../api/ledger'
import { testHost, type TestHost } from '../testing'

let host: TestHost
let token: string
beforeEach(async () => {
  // Neither the machine's zone nor the host's own decides on which day money was spent.
  host = await testHost({ timeZone: 'America/New_York' })
  token = host.signUp()
})
afterEach(() => host.close())

type NewEntry = BodyOf<'/ledger_sys/insert_new_record'>['insert_record_list'][number]
/**
 * The offset is spelled out, so the machine's zone has no say: '2026-05-10 00:00:00' is 16:00 of
 * the day before in Greenwich.
 */
const at = (time: string) => Date.parse(`${time.replace(' ', 'T')}+08:00`) / 1000

/**
 * Takes yuan and sends hundredths, so 12 becomes an amount of 1200.
 */
const entry = (time: string, yuan: number, more: Partial<NewEntry> = {}): NewEntry => ({
  record_ts: at(time),
  amount: yuan * 100,
  type: 2,
  category: '食品',
  ...more,
})
const insert = async (insert_record_list: NewEntry[]) =>
  (await host.post('/ledger_sys/insert_new_record', { insert_record_list }, token)).insert_record_list
const add = async (...what: Parameters<typeof entry>) => (await insert([entry(...what)]))[0]!
const search = (search_params = {}, more = {}) =>
  host.post('/ledger_sys/search_record', { search_params, ...more }, token)
/**
 * `record_time` and `record_before` stay those of the entry as the caller knew it, even if
 * `changes` moves it. Passing an old entry thus plays a phone that has missed something.
 */
const edit = (entry: LedgerRecord, changes: Partial<LedgerRecord>) =>
  host.post(
    '/ledger_sys/edit_record',
    { ...entry, ...changes, record_time: entry.record_time, record_before: entry },
    token,
  )

test('pages join without a gap, whatever is added, moved and deleted while they are read', async () => {
  // All at the same second, so only the ids put them in order; at 30 a page they take three pages.
  const all = await insert(Array.from({ length: 70 }, (_, index) => entry('2026-05-10 00:00:00', 1 + index)))
  const first = await search({ start_date: 20260510, end_date: 20260510 })
  // Gets the highest id, which places it before the part still to be read.
  await add('2026-05-10 00:00:00', 100)
  // This is the very entry at which the next page begins, so the position must hold without its
  // row.
  await edit(first.result_data.at(-1)!, { record_ts: at('2026-05-10 09:00:00') })
  await host.post(
    '/ledger_sys/del_record',
    { del_datalist: [{ id: String(all[69]!.id), record_time: all[69]!.record_time }] },
    token,
  )

  const ids = first.result_data.map(({ id }) => id)
  for (let page = first; page.has_next;) {
    const { last_id, last_record_time } = page
    page = await search({ start_date: 20260510, end_date: 20260510 }, { last_id, last_record_time })
    ids.push(...page.result_data.map(({ id }) => id))
  }
  // The newcomer must not appear, and the moved and the deleted entry were read before, so exactly
  // the first 70 remain, newest first.
  expect(ids).toEqual(all.map(({ id }) => id).reverse())
})

test('an answer that got lost neither doubles an entry nor blocks it', async () => {
  const saved = await add('2026-05-10 00:00:00', 12, { entry_id: 'a' })
  // The same `entry_id` changes the entry it made before: the id stays, the amount is the later
  // one.
  expect(await add('2026-05-10 00:00:00', 13, { entry_id: 'a' })).toEqual({ ...saved, amount: 1300 })

  const moved = { record_ts: at('2026-05-11 00:00:00') }
  await edit(saved, moved)
  // Names the old time again, but the entry already has the time asked for, so this passes as a
  // repetition.
  expect(await edit(saved, moved)).toMatchObject({ code: 200 })
  // A phone that hasn't heard of it doesn't undo it.
  const later = { record_time: '2026-05-11 00:00:00', remark: '旧的' }
  // Only the remark differs from what this caller knew, so the new day stays.
  expect(await edit(saved, { remark: '旧的' })).toMatchObject({ insert_record_list: [later] })
  const del_datalist = [{ id: saved.id, record_time: saved.record_time }]
  // Deleting is stricter: under the old time the entry counts as changed elsewhere and stays.
  expect(await host.post('/ledger_sys/del_record', { del_datalist }, token)).toMatchObject({ code: 409 })
  del_datalist[0]!.record_time = '2026-05-11 00:00:00'
  // The second time there is nothing left to delete, which is answered like a success.
  for (const time of ['first', 'second'])
    expect(await host.post('/ledger_sys/del_record', { del_datalist }, token), time).toEqual({
      code: 200,
      status: 'SUCCESS',
    })
  expect((await search()).result_data).toEqual([])
})

test('two who change an entry at once lose nothing without a word', async () => {
  const before = await add('2026-05-10 00:00:00', 12)
  await edit(before, { amount: 1300 })
  // Amount and remark were changed by different callers, so both changes stand.
  expect(await edit(before, { remark: '一箱' })).toMatchObject({
    insert_record_list: [{ ...before, amount: 1300, remark: '一箱' }],
  })
  // Here both changed the amount, one to 1300 and one to 1400 from the same 1200, so the later one
  // is refused.
  expect(await edit(before, { amount: 1400 })).toMatchObject({ code: 409 })
})

test('an entry that nobody could write like that today can still be put right', async () => {
  const { id } = await add('2026-05-10 00:00:00', 12)
  // Put straight into the table, past the handlers. The edit sends these values back in
  // `record_before`, which must not get it refused.
  host.db.run("UPDATE ledger_entry SET amount = 1000000000, remark = '一箱 ' WHERE id = ?", id)
  const [before] = (await search()).result_data
  expect(await edit(before!, { amount: 1200, remark: '两箱' })).toMatchObject({
    insert_record_list: [{ amount: 1200, remark: '两箱' }],
  })
})

test('week, month and year cut the days where Shanghai does, and agree with the list', async () => {
  // One second before the new year, on the day of the week that New Year's Day shares with it. The
  // last entry below falls on the following Monday.
  await add('2025-12-31 23:59:59', 1)
  await add('2026-01-01 00:00:00', 2, { category: '' })
  await add('2026-01-04 23:00:00', 4, { type: 1 })
  await add('2026-01-05 00:00:00', 8)
  const sums = async (
    answer: Promise<{ category_expense_amount: { all: number }; category_income_amount: { all: number } }>,
  ) => {
    const { category_expense_amount, category_income_amount } = await answer
    return [category_expense_amount.all / 100, category_income_amount.all / 100]
  }
  const week = { start_yyyymmdd: 20251229, end_yyyymmdd: 20260104 }
  const weekly = host.post('/ledger_sys/search_week_stat', { search_params: week }, token)
  // 1 and 2 spent, 4 received; the 8 belongs to the next week.
  expect(await sums(weekly)).toEqual([3, 4])
  expect((await weekly).result_data).toMatchObject([
    { category: '未分类', expense_amount: 200, week_start_date: 20251229 },
    { category: '食品', expense_amount: 100, income_amount: 400, week_start_date: 20251229 },
  ])
  const month = { start_year_month: 202601, end_year_month: 202601 }
  // January has 2 and 8, but not the 1 from December.
  expect(await sums(host.post('/ledger_sys/search_month_stat', { search_params: month }, token))).toEqual([10, 4])
  const year = { start_year: 2026, end_year: 2026, categories: ['食品'] }
  // The 2 has no category and the 1 lies in the year before, which leaves 8.
  expect(await sums(host.post('/ledger_sys/search_year_stat', { search_params: year }, token))).toEqual([8, 4])
  const { result_data } = await search({ categories: ['未分类'], start_date: 20260101, end_date: 20260104 })
  expect(result_data).toMatchObject([{ amount: 200, record_time: '2026-01-01 00:00:00' }])
})

test('a deleted category leaves the order, not its entries', async () => {
  const change = (classname: string, control: '1' | '2') =>
    host.post('/ledger_sys/edit_class', { classname, control }, token)
  await change('玩具', '1')
  await add('2026-05-10 00:00:00', 5, { category: '玩具' })
  const { rank_class_list } = await host.post('/ledger_sys/edit_rank', { rank_class_list: ['玩具', '没有'] }, token)
  // The unknown name is dropped, and the categories that weren't named follow in their old order.
  expect(rank_class_list).toEqual(['玩具', '食品', '用品', '医疗', '洗护', '保健', '其他'])
  expect(await change('食品', '1')).toMatchObject({ code: 400, msg: '该类别已存在' })
  expect(await change('食品', '2')).toMatchObject({ code: 400 })
  await change('玩具', '2')
  const classes = await host.post('/ledger_sys/get_user_class', {}, token)
  // The object's keys must come in the same order as the list.
  expect([Object.keys(classes.user_define_class), classes.rank_class_list]).toEqual([
    rank_class_list.slice(1),
    rank_class_list.slice(1),
  ])
  expect((await search({ categories: ['玩具'] })).result_data).toHaveLength(1)
})

test('somebody else’s entries stay theirs, and a family shares its book', async () => {
  const theirs = await add('2026-05-10 00:00:00', 5)
  const owner = token
  token = host.signUp('13900139000')
  expect((await search()).result_data).toEqual([])
  // Answered as not found rather than as changed, so nothing tells that the entry exists.
  expect(await edit(theirs, { amount: 1 })).toMatchObject({ code: 404 })
  // The answer isn't looked at; that the entry survived shows in the searches below.
  await host.post(
    '/ledger_sys/del_record',
    { del_datalist: [{ id: theirs.id, record_time: theirs.record_time }] },
    token,
  )
  token = host.visitFamily()
  expect((await search()).result_data).toEqual([theirs])
  token = owner
  expect((await search()).result_data).toEqual([theirs])
})
