/*
 * Checks when the review gate asks the phone for a review, with a faked clock and a mock as the
 * phone's dialog. Each start loads the modules anew, which forgets what the gate holds in memory
 * for one run, while its stored state is carried over. The tests report successes, let the gate's
 * pause pass and count the calls.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { storage as Storage } from '../../platform/storage'
import type * as Gate from './reviewGate'

const DAY = 24 * 60 * 60_000
const asked = vi.fn<() => Promise<void>>(async () => {})
let gate: typeof Gate
let storage: typeof Storage

/** The app starts, on an iPhone if nothing else is said, with what was stored before. */
async function start(phone: object = { askForReview: asked }) {
  // Read before the reset, from the old module; on the very first start there is none yet.
  const stored = storage?.get('in_app_review_gate_v1')
  vi.resetModules()
  Object.assign((await import('../../platform/phone')).phone, phone)
  storage = (await import('../../platform/storage')).storage
  storage.set('in_app_review_gate_v1', stored)
  gate = await import('./reviewGate')
}
const save = (times: number) => {
  for (let time = 0; time < times; time++) gate.onManualSaveSuccess()
  // Longer than the gate's pause of 700 ms, so a request that was planned has gone out or been
  // dropped.
  vi.advanceTimersByTime(1000)
}

beforeEach(async () => {
  // Months count from 0: this is 20 May 2026, on which the dates of the streak below depend.
  vi.useFakeTimers({ now: new Date(2026, 4, 20, 9) })
  asked.mockClear()
  await start()
  // The start has just carried over the state of the test before, so it is cleared afterwards.
  storage.clear()
})

test('the fifth record asks, and nothing more does for ninety days', async () => {
  save(4)
  expect(asked).not.toHaveBeenCalled()
  save(1)
  expect(asked).toHaveBeenCalledTimes(1)
  // A new run: otherwise the gate's memory of having asked would hold back the second request too.
  await start()
  save(3)
  // The cycle is over and the count begins at 0, so the three saves before it no longer help: four
  // don't ask, the fifth does.
  vi.setSystemTime(Date.now() + 90 * DAY)
  save(4)
  expect(asked).toHaveBeenCalledTimes(1)
  save(1)
  expect(asked).toHaveBeenCalledTimes(2)
})

test.each<[string, number, () => void]>([
  ['a first record on the third day in a row', 1, () => (gate.markActiveDay('2026-05-18'), save(1))],
  ['the same with a day between', 0, () => (gate.markActiveDay('2026-05-17'), save(1))],
  ['a second sentence that zor wrote down', 1, () => [1, 2].forEach(gate.onSmartEntrySessionSuccess)],
  ['a drawn meal that was written down', 1, () => gate.onGachaResultClosed(1)],
  ['one that wasn’t', 0, () => gate.onGachaResultClosed(0)],
])('%s: asks %i times', (_, times, happens) => {
  // Marks today, the 20th; with the 19th, each case starts one day short of a streak.
  gate.markActiveDay()
  gate.markActiveDay('2026-05-19')
  happens()
  vi.advanceTimersByTime(1000)
  expect(asked).toHaveBeenCalledTimes(times)
})

test('what opens right after a success is never covered, and the next success asks', () => {
  for (let time = 0; time < 5; time++) gate.onManualSaveSuccess()
  // The fifth save has set the timer, and the panel opens within the pause. The request is dropped
  // without being marked as made.
  gate.setBlocker('panel', true)
  gate.onGachaResultClosed(1)
  vi.advanceTimersByTime(1000)
  expect(asked).not.toHaveBeenCalled()
  gate.setBlocker('panel', false)
  gate.onGachaResultClosed(1)
  vi.advanceTimersByTime(1000)
  expect(asked).toHaveBeenCalledTimes(1)
})

test('nobody is asked in a browser, in a family’s account, or after a review of their own', async () => {
  await start({})
  save(5)
  await start()
  storage.set('userid', 'family:1')
  // The five saves in the browser were carried over, so this sixth would ask if the account
  // weren't a family's.
  save(1)
  storage.remove('userid')
  gate.markManualReviewedForever()
  // A new cycle resets the counts, but not the mark of a review of their own.
  vi.setSystemTime(Date.now() + 90 * DAY)
  save(5)
  expect(asked).not.toHaveBeenCalled()
})
