/*
 * Follows the year calendar's marks through a change of kinds, a write and a change of pet. One
 * set of marks is kept throughout, so each step also checks that nothing of the step before is
 * left.
 */
import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref, shallowRef } from 'vue'
import { saveRecord } from '../../../host/diary/records'
import { useTestApp } from '../../testing'
import { dayWritten } from '../changes'
import { RECORD_TYPE_LIST } from '../kinds'
import { useMarks } from './useMarks'

const app = useTestApp()
const MONTH = '/daily_data/check_record_data_sqlserver'

test('the days of one pet are marked, of the kinds that are looked for, also those written meanwhile', async () => {
  vi.setSystemTime('2026-05-20T13:00:00+08:00')
  const [pudding, ricecake] = [await app.newPet('布丁'), await app.newPet('年糕')]
  const play = (petid: number, day: string) =>
    saveRecord(app.host.db, app.host.now, {
      petid,
      kind: 'playplay',
      at: Date.parse(`${day}T12:00:00+08:00`) / 1000,
      content: { playtype: '', playname: '' },
    })
  play(pudding, '2026-03-02')
  play(ricecake, '2026-05-04')
  // A vaccination is dated by the day as a number, not by seconds.
  saveRecord(app.host.db, app.host.now, {
    petid: pudding,
    kind: 'vaccinum',
    name: '猫三联',
    at: 20260401,
    content: null,
  })

  const [petId, types] = [ref(pudding), shallowRef(RECORD_TYPE_LIST)]
  const scope = effectScope()
  const { markedDates, loadMarksForYear } = scope.run(() => useMarks(petId, types, ref(true)))!
  const marked = () => expect.poll(() => [...markedDates.value].sort())
  // Waits for April alone; the other months up to May follow by themselves, hence the polling.
  await loadMarksForYear(2026, 4)
  await marked().toEqual(['20260302', '20260401'])
  types.value = ['vaccinum']
  await marked().toEqual(['20260401'])

  // What the host was asked before the write doesn't know of it, and comes later than the answer that does.
  const nothing = { code: 200, status: 'SUCCESS', record_list: [], has_next: 0, last_date: '-1' }
  // April is asked first after a change of kinds, so this late, empty answer falls to the month
  // written to below.
  app.host.faults.add({ path: MONTH, delay: 200, times: 1, answer: { body: nothing } })
  types.value = ['playplay']
  // Lets the watcher send its request before the write happens.
  await nextTick()
  play(pudding, '2026-04-09')
  dayWritten('2026-04-09', 'playplay', [pudding])
  await marked().toEqual(['20260302', '20260409'])
  // Outlasts the 200 ms delay: the empty answer has arrived and must not wipe out 9 April.
  await new Promise(done => setTimeout(done, 300))
  await marked().toEqual(['20260302', '20260409'])

  petId.value = ricecake
  await marked().toEqual(['20260504'])
  scope.stop()
  vi.useRealTimers()
})
