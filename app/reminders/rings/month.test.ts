/*
 * Plays a month of doses against a test host and compares what both phones show as due with a
 * small model. Each event moves the clocks, then either lets a medicine ring or has one phone give
 * it, often with a fault on the way. `rung` and `settled` keep the latest ring of each medicine,
 * and what must be due follows from these two alone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { testHost, type TestHost } from '../../../host/testing'

/** Two medicines a day, two phones, one month. */

const HOUR = 3600_000
const DAY = 24 * HOUR
const DONE = '/daily_data/remind_task/update_record_ts'
let host: TestHost
beforeEach(async () => {
  vi.stubEnv('TZ', 'Asia/Shanghai')
  host = await testHost({ now: '2027-03-01T00:00:00+08:00' })
})
afterEach(async () => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
  await host.close()
})

/**
 * Without fake timers `setSystemTime` replaces only the date, so requests and polling still run in
 * real time. The host's clock has to move by the same step.
 */
function goTo(time: number) {
  vi.setSystemTime(time)
  host.pass(time - host.now)
}

/** A phone has an app and a storage of its own. */
async function phone(userid: string) {
  // Has to come before the imports, or the second phone would get the first one's modules, with
  // the same session and `reminderStore`.
  vi.resetModules()
  const { globalData } = await import('../../core/requests/globalData')
  const { patience } = await import('../../core/writing/keeper')
  const { switchAccount } = await import('../../core/session/session')
  const { reminderStore } = await import('../reminderStore')
  const { ringFor, ruleOf } = await import('./rings')
  const { isDue } = await import('./overdueBadge')
  globalData.host_http = host.url
  patience.pause = 1
  switchAccount(userid)
  return {
    /** Those that are due, as this phone has them now. */
    async due() {
      await reminderStore.refresh()
      return reminderStore.tasks.filter(isDue).map(({ task_uuid }) => task_uuid)
    },
    async give(id: string) {
      await reminderStore.refresh()
      const task = reminderStore.find(id)!
      await reminderStore.complete(task, ringFor(ruleOf(task), Date.now() / 1000)!)
    },
  }
}

/** How long after its ring a dose is given. */
const habits = [5 / 60, -0.5, 3, 4.4, undefined, -5, 9, undefined, undefined, 0]

test('each dose rings until it is given, whoever gives it and when, and no other tick settles it', async () => {
  const userid = host.signUp()
  const { new_petid: petid } = await host.post('/account_sys/regist_pet', { petname: '布丁', gender: '女' }, userid)
  const phones = [await phone(userid), await phone(userid)] as const
  const medicines = await Promise.all(
    [9, 20].map(async hour => {
      const rule = { trigger_type: 'cron', cron_expr: `0 ${hour} * * *` } as const
      const body = { petid, target: { edit_fc: 'medication' }, ...rule } as const
      return { hour, id: (await host.post('/daily_data/remind_task/insert', body, userid)).task_uuid! }
    }),
  )
  const begin = host.now
  const events = Array.from({ length: 31 }, (_, day) => day).flatMap(day =>
    medicines.flatMap(({ hour, id }, index) => {
      const ring = begin + day * DAY + hour * HOUR
      // `ringFor` finds the meant ring only from 6 hours before it to just under 18 hours after
      // it, a quarter and three quarters of a day. A new habit has to stay in that range: -5 is 5
      // hours early and still counts for the coming ring.
      const late = habits[(day + index * 3) % habits.length]
      // The third case is undefined, no fault. Ten habits and three cases meet in every
      // combination within 30 days.
      const fault = [{ loseAnswer: true }, { answer: { status: 502, body: '' } }][(day + index) % 3]
      const given = { id, ring, by: phones[(day + index) % 2]!, fault }
      return [
        { at: ring, id, ring, by: undefined },
        ...(late === undefined ? [] : [{ at: ring + late * HOUR, ...given }]),
      ]
    }),
  )
  const settled = new Map<string, number>()
  const rung = new Map<string, number>()
  // The sort is stable, so with a delay of 0 the ring still comes before its dose.
  for (const { at, id, ring, ...given } of events.sort((one, other) => one.at - other.at)) {
    goTo(at)
    if (given.by) {
      // One answer in three gets lost, and one question.
      if (given.fault) host.faults.add({ path: DONE, times: 1, ...given.fault })
      await given.by.give(id).catch(() => {})
      settled.set(id, ring)
      // The phone that gave it must know at once, even if the host never heard of it; below, both
      // get time to agree.
      expect(await given.by.due()).not.toContain(id)
    } else rung.set(id, ring)
    // A dose given early settles a ring still to come. When that one rings both times are equal,
    // so it isn't due.
    const due = medicines.map(each => each.id).filter(each => (rung.get(each) ?? 0) > (settled.get(each) ?? 0))
    for (const phone of phones) await expect.poll(async () => (await phone.due()).sort()).toEqual(due.sort())
  }
}, 120_000)
