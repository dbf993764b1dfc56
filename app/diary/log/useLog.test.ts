/*
 * Runs the log against a test host with two pets, each with one record at noon. Tests write
 * straight to the host's database, then drive the log and poll until its list or calendar has
 * caught up. Added faults delay or fail chosen requests, to bring about the orders of answers that
 * are hard to meet by chance. The clock, the pets and the stored view are set before each log
 * opens.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import { saveRecord } from '../../../host/diary/records'
import { storage } from '../../platform/storage'
import { petStore } from '../../pets/petStore'
import { useTestApp } from '../../testing'
import { dayWritten } from '../changes'
import { oneDay } from '../days'
import { fetchWeightInRange } from '../weight/weights'
import { useLog } from './useLog'

const app = useTestApp()
/**
 * Reads the list across kinds. Further pages of one kind go through that kind's own path, so the
 * two can be disturbed separately.
 */
const READ = '/daily_data/get_date_msg'
const noon = Date.parse('2026-05-20T12:00:00+08:00') / 1000
let pudding: number
let ricecake: number
let scope: EffectScope

const save = (petid: number, at: number, playname: string) =>
  saveRecord(app.host.db, app.host.now, { petid, kind: 'playplay', at, content: { playtype: '', playname } })

beforeEach(async () => {
  // This sets the date alone and leaves timers running, which the delays and polls below depend
  // on.
  vi.setSystemTime('2026-05-20T13:00:00+08:00')
  ;[pudding, ricecake] = [await app.newPet('布丁'), await app.newPet('年糕')]
  save(pudding, noon, '布丁的')
  save(ricecake, noon, '年糕的')
  await petStore.refresh()
  petStore.select(pudding)
  // Must be stored before the log opens, which reads it once and otherwise starts in the calendar.
  storage.set('record_view_mode', 'range')
  scope = effectScope()
})
afterEach(() => {
  // Takes the log's listeners off the shared events, or it would go on reacting during the next
  // test.
  scope.stop()
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

const open = () => scope.run(useLog)!
/**
 * No entry for the kind gives an empty list, the same as an entry without records.
 */
const shown = ({ records }: ReturnType<typeof useLog>) =>
  records.value.playplay?.records.map(record => 'playname' in record && record.playname) ?? []

test('pets change while an answer is on its way: no record stands under the other’s name', async () => {
  // Only the first request is slow, so the answer for the first pet arrives after the one for the
  // second.
  app.host.faults.add({ path: READ, delay: 150, times: 1 })
  const log = open()
  petStore.select(ricecake)
  await expect.poll(() => shown(log)).toEqual(['年糕的'])
  // Long enough for the answer delayed by 150 ms to come in; the poll above may well have ended
  // before it.
  await new Promise(done => setTimeout(done, 800))
  expect(shown(log)).toEqual(['年糕的'])

  // The late answer was kept for its own pet. Without the host, what is known of each is there.
  petStore.select(pudding)
  // Checked without waiting, so the record must come from what is already kept.
  expect(shown(log)).toEqual(['布丁的'])
  app.host.faults.add({ path: READ, answer: { status: 502, body: '' } })
  petStore.select(ricecake)
  expect(shown(log)).toEqual(['年糕的'])
  // A failed load answers false instead of throwing, and the list keeps what it had.
  expect(await log.load()).toBe(false)
  expect(shown(log)).toEqual(['年糕的'])
})

test('older pages stay and join without a gap while new records come in', async () => {
  // One a minute backwards from noon: 119 of these and the one from the setup make 120, more than
  // two pages of 50.
  for (let index = 1; index < 120; index++) save(pudding, noon - index * 60, String(index))
  const log = open()
  await expect.poll(() => shown(log).length).toBe(50)
  await log.loadMore('playplay')
  expect(shown(log)).toHaveLength(100)

  save(pudding, noon + 60, '新的')
  // The record went past the app into the database, so the log has to be told of it.
  dayWritten('2026-05-20', 'playplay', [pudding])
  await expect.poll(() => shown(log)[0]).toBe('新的')
  // Two calls at once must not append the same page twice.
  await Promise.all([log.loadMore('playplay'), log.loadMore('playplay')])
  // Newest first: the new one, the one at noon, then 1 to 119, which makes 121 without a repeat or
  // a gap.
  const all = ['新的', '布丁的', ...Array.from({ length: 119 }, (_, index) => String(index + 1))]
  expect(shown(log)).toEqual(all)

  // A page that was asked for before the list began anew doesn't follow its end any more.
  await log.load({ fromStart: true })
  // Holds up the page alone, so that the list can begin anew while it is on its way.
  app.host.faults.add({ path: '/daily_data/get_date_playplay', delay: 100, times: 1 })
  const late = log.loadMore('playplay')
  save(pudding, noon + 120, '更新的')
  await log.load({ fromStart: true })
  await late
  // Reads on to the end, where a stray page would show as a repeat or in the wrong place.
  while (log.records.value.playplay?.next) await log.loadMore('playplay')
  expect(shown(log)).toEqual(['更新的', ...all])
})

test('a deleted record is gone, also when nothing can be read after it', async () => {
  const log = open()
  await expect.poll(() => shown(log)).toEqual(['布丁的'])
  app.host.faults.add({ path: READ, answer: { status: 502, body: '' } })
  await log.remove(log.records.value.playplay!.records[0]!)
  // The failure shows that reading was tried after the removal. Only then does the empty list
  // prove that the record doesn't return.
  await expect.poll(() => log.failure.value).toBeDefined()
  expect(shown(log)).toEqual([])
})

test('a day that somebody asks for shows all that it holds, in the list and in the calendar', async () => {
  // Forty days before 20 May is 10 April: outside the last seven days and in another month than
  // the calendar opens with.
  save(pudding, noon - 40 * 86_400, '四月的')
  const log = open()
  // Hides the record by its kind, so showDay has to widen the kinds as well as move the days.
  log.handleFilterConfirm({ dateMode: 'range', selectedTypes: ['weight'] })
  log.showDay('20260410')
  await expect.poll(() => shown(log)).toEqual(['四月的'])
  log.toggleViewMode()
  await expect.poll(() => shown(log)).toEqual(['布丁的'])
  log.showDay('20260410')
  await expect.poll(() => shown(log)).toEqual(['四月的'])
  await expect.poll(() => log.calendarDayMap.value).toEqual({ 20260410: ['playplay'] })
})

test('a phone abroad has its own days', async () => {
  // In May London is an hour ahead of UTC, so 19:00 there is already 02:00 on 21 May at +08:00.
  // The record must still count for the 20th.
  vi.stubEnv('TZ', 'Europe/London')
  const evening = '2026-05-20T19:00:00+01:00'
  vi.setSystemTime(evening)
  save(pudding, Date.parse(evening) / 1000, '伦敦的晚上')
  const log = open()
  log.toggleViewMode()
  await expect.poll(() => shown(log)).toEqual(['伦敦的晚上', '布丁的'])
  await expect.poll(() => log.calendarDayMap.value).toEqual({ 20260520: ['playplay'] })

  const at = Date.parse(evening) / 1000
  saveRecord(app.host.db, app.host.now, { petid: pudding, kind: 'weight', name: '', at, content: 4.2 })
  expect(await fetchWeightInRange(pudding, oneDay('20260520'))).toEqual([{ ts: at, w: 4.2 }])
})

test('after midnight the week ends on the new day', async () => {
  const log = open()
  await expect.poll(() => shown(log)).toEqual(['布丁的'])
  vi.setSystemTime('2026-05-21T08:00:00+08:00')
  // Eighteen hours after noon is 06:00 on the 21st, two hours before the clock's new time.
  save(pudding, noon + 18 * 3600, '清晨')
  log.enter()
  // Seven days with both ends counted: 15 to 21 May.
  expect(log.days.value).toMatchObject({ start: '20260515', end: '20260521' })
  await expect.poll(() => shown(log)).toEqual(['清晨', '布丁的'])
})

test('the calendar marks the days of a month, and lists the one that is chosen', async () => {
  save(pudding, noon - 86_400, '昨天的')
  saveRecord(app.host.db, app.host.now, { petid: pudding, kind: 'weight', at: noon, name: '', content: 4.2 })
  const log = open()
  log.toggleViewMode()
  const marks = { 20260519: ['playplay'], 20260520: ['playplay', 'weight'] }
  await expect.poll(() => log.calendarDayMap.value).toEqual(marks)
  await expect.poll(() => shown(log)).toEqual(['布丁的'])
  log.handleCalendarDayClick('20260519')
  await expect.poll(() => shown(log)).toEqual(['昨天的'])

  // Somebody who leafs through the months waits for the last of them only.
  const PATH = '/daily_data/check_record_data_sqlserver'
  app.host.faults.add({ path: PATH, answer: { status: 502, body: '' }, times: 1, skip: 1 })
  // Ends on May, where the calendar began. A change of month waits 300 ms before it asks, so the
  // months passed over needn't be read.
  for (const month of [4, 3, 5]) log.handleCalendarMonthChange({ year: 2026, month })
  // Changing the month drops the chosen day, and without a day there is nothing to list.
  expect(shown(log)).toEqual([])
  await expect.poll(() => log.calendarDayMap.value).toEqual(marks)

  // In the calendar only the kinds are taken from this filter. It also closes the chosen day,
  // which is why today is picked again below.
  log.handleFilterConfirm({ dateMode: 'range', selectedTypes: ['weight'] })
  expect(log.filterInfoText.value).toBe('已选 1 种类型')
  await expect.poll(() => log.calendarDayMap.value).toEqual({ 20260520: ['weight'] })
  log.handleCalendarToday()
  await expect.poll(() => Object.keys(log.records.value)).toEqual(['weight'])
  log.clearFilters()
  expect(log.filterInfoText.value).toBe('')
})
