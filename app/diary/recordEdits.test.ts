/*
 * Checks that changing and deleting records reaches the test host, leaves the rest alone and drops
 * what was kept of the days concerned. Before each test the host gets a new pet with one record of
 * every kind. `read` goes through `getDateRecords`, so a kept answer that should have been dropped
 * shows up as a wrong result; one test compares the rows in the host's database instead.
 */
import { beforeEach, expect, test } from 'vitest'
import { writeOneOfEach } from '../../host/diary/oneOfEach'
import { saveRecord, type NewRecord } from '../../host/diary/records'
import { petStore } from '../pets/petStore'
import { useTestApp } from '../testing'
import { getCacheStats } from './unused/cacheStats'
import { getDateRecords, getMonthSummary, storedRecords } from './diaryData'
import { RECORD_TYPE_LIST } from './kinds'
import type { DiaryRecord } from './record'
import { deleteRecord, editRecord, heldRecord } from './recordEdits'
import { readTime } from './recordTime'

const app = useTestApp()
const noon = Date.parse('2026-05-20T12:00:00+08:00') / 1000

let petId: number
beforeEach(async () => {
  petId = await app.newPet('布丁')
  writeOneOfEach(app.host, petId, noon)
  await petStore.refresh()
})

async function read() {
  // A day more on either side, since records are moved to the 19th and written on the 21st.
  const days = { petId, start: '20260519', end: '20260521' }
  const records = await getDateRecords(days)
  return Object.values(records).flatMap(page => page.records)
}

test('a record of every kind can be read, changed and taken out', async () => {
  const before = await read()
  expect(before.map(({ kind }) => kind)).toEqual(RECORD_TYPE_LIST)

  const later = String(noon + 3600)
  const changes: Partial<Record<DiaryRecord['kind'], object>> = {
    eat: { notes: '剩了一口', quantity: 60, flavours: ['鸡肉', '鸭肉'], time: later },
    drink: { itemName: '羊奶', quantity: 30, unit: 'ml', photos: [], slots: undefined },
    health: { name: '化毛膏' },
    medication: { quantity: 2 },
    treatment: { doctorconclusion: '肠胃炎', time: later },
    playplay: { playname: '钻隧道' },
    pupuniao: { pupu: '正常', notes: '好多了' },
    cleaningcare: { remark: '很配合' },
    cleaningdisinf: { remark: '加了一包' },
    insectrepellent: { name: '外驱', time: '20260519' },
    vaccinum: { name: '狂犬病疫苗' },
    weight: { weight: 4.5 },
  }
  // What a change doesn't name is expected back as it was, ids and photos included.
  const wanted = before.map(record => ({ ...record, ...changes[record.kind] }) as DiaryRecord)
  for (const [index, record] of before.entries()) await editRecord(petId, record, wanted[index]!)
  expect(await read()).toEqual(wanted)
  await expect.poll(() => petStore.find(petId)?.weight).toBe(4.5)

  // A second set one day on: deleting must take the given record and not its neighbour of the same
  // kind.
  writeOneOfEach(app.host, petId, noon + 86_400)
  for (const record of wanted) await deleteRecord(petId, record)
  const left = (await read()).map(({ kind, time }) => [kind, readTime(time)?.day])
  expect(left).toEqual(RECORD_TYPE_LIST.map(kind => [kind, '20260521']))
})

test('what nobody touched goes back as it came, whatever it was', async () => {
  const long = '喵'.repeat(300)
  // The blank photo matters: `normalizePicDatas` reads this list as 'photos/1.jpg', '4', '5', so
  // writing back what was read would lose an entry.
  const write = (record: object) =>
    saveRecord(app.host.db, app.host.now, {
      petid: petId,
      photos: ['photos/1.jpg', '', '4', '5'],
      ...record,
    } as NewRecord)
  write({ kind: 'eat', at: noon + 7, content: ['', '罐头', '鸡肉', null, '', '85'] })
  write({ kind: 'pupuniao', at: noon + 7, content: { urinevolume: '', pupu: '偏软', notes: ` ${long}` } })
  // The seven seconds tell these two apart from the set written at noon, and the order by id puts
  // the meal first.
  const stored = () =>
    app.host.db.all('SELECT kind, at, content, photos FROM record WHERE at = ? ORDER BY id', noon + 7) as object[]
  const [meal, excretion] = stored()

  const edits = { eat: { amount: '少量' }, pupuniao: { pupu: '正常' } }
  for (const record of await read())
    if (record.time === String(noon + 7))
      await editRecord(petId, record, { ...record, ...edits[record.kind as 'eat'] } as DiaryRecord)
  // In the meal just index 3 changes, from null to '少量'; the text '85' must not come back as a
  // number.
  expect(stored()).toEqual([
    { ...meal, content: JSON.stringify(['', '罐头', '鸡肉', '少量', '', '85']) },
    { ...excretion, content: JSON.stringify({ urinevolume: '', pupu: '正常', notes: ` ${long}` }) },
  ])
})

test('a change drops what is kept of its days, and nothing that was asked for before is kept after it', async () => {
  const day = (day: string) => ({ petId, start: day, end: day })
  const week = { petId, start: '20260514', end: '20260520' }
  for (const days of [day('20260519'), day('20260520'), week]) await getDateRecords(days)
  expect(await getMonthSummary(petId, '2026-05')).toEqual({ 20260520: ['eat', 'drink', 'health', 'medication'] })
  // Three reads of days and one of a month make four.
  await expect.poll(() => getCacheStats().totalCount).toBe(4)

  app.host.faults.add({ path: '/daily_data/get_date_msg', delay: 100, times: 1 })
  // Asked before the deletion and answered late, this may still hold the deleted meal, so it must
  // not be kept.
  const late = getDateRecords(week, { forceRefresh: true })
  await deleteRecord(petId, (await read())[0]!)
  await late

  expect(storedRecords(day('20260519'))?.fresh).toBe(true)
  expect(storedRecords(day('20260520'))).toBeUndefined()
  expect(storedRecords(week)).toBeUndefined()
  // With the meal gone, the fifth kind moves up into the four places.
  expect(await getMonthSummary(petId, '2026-05')).toEqual({ 20260520: ['drink', 'health', 'medication', 'treatment'] })
})

test('a vaccine is still found when another phone has moved and renamed it, and what both changed is told', async () => {
  const vaccine = async () => (await read()).find(({ kind }) => kind === 'vaccinum') as DiaryRecord<'vaccinum'>
  const open = await vaccine()
  // Plays the other phone; `open` stays as it was first read, with the old name and day.
  await editRecord(petId, open, { ...open, name: '狂犬病疫苗', time: '20260519' })

  const photos = [`${app.host.url}/cdn/photos/${'1'.repeat(32)}.jpg`]
  await editRecord(petId, open, { ...open, photos })
  expect(await vaccine()).toEqual({ ...open, name: '狂犬病疫苗', time: '20260519', photos })

  // Both sides moved the day away from the 20th, one to the 19th and one to the 21st, so the edit
  // is refused. The photos above went through because one side alone had changed them.
  const error = await editRecord(petId, open, { ...open, time: '20260521' }).catch((error: unknown) => error)
  expect(error).toMatchObject({ message: '时间刚刚被其他人修改，请核对后再保存' })
  expect(heldRecord(error)).toEqual(await vaccine())
  await deleteRecord(petId, open)
  expect(await vaccine()).toBeUndefined()
})
