import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { BodyOf } from '../../api'
import type { RemindTask } from '../../api/reminders'
import { patience, write } from '../core/writing/keeper'
import { enterFamilyMode, exitFamilyMode } from '../core/session/familyMode'
import { cacheManager } from '../core/storage/cacheManager'
import { useTestApp } from '../testing'
import { getCompletedAtToday } from './rings/completions'
import { dismissRemindOverdueBadge, getRemindOverdueBadge, refreshRemindOverdueBadge } from './rings/overdueBadge'
import { insertRemindTask, type NewRemindTask } from './remindApi'
import { reminderStore } from './reminderStore'
import { ringFor, ruleOf } from './rings/rings'

const app = useTestApp()
const DONE = '/daily_data/remind_task/update_record_ts'
let petid: number

/** For the app and its host. */
function goTo(time: string) {
  const now = new Date(`${time}+08:00`)
  vi.setSystemTime(now)
  app.host.pass(now.getTime() - app.host.now)
}
beforeEach(async () => {
  vi.stubEnv('TZ', 'Asia/Shanghai')
  goTo('2026-05-20T10:00:00')
  petid = await app.newPet('布丁')
})
afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

async function remind(rule: Pick<NewRemindTask, 'trigger_type' | 'cron_expr' | 'end_ts'>) {
  const { task_uuid } = await insertRemindTask({
    petid,
    target: { edit_fc: 'medication' },
    ...rule,
    entry_id: rule.trigger_type,
  })
  return async () => {
    await reminderStore.refresh()
    return reminderStore.find(task_uuid!)!
  }
}
/** As who taps it now and confirms. */
const complete = (task: RemindTask) => reminderStore.complete(task, ringFor(ruleOf(task), Date.now() / 1000)!)
const atNight = { trigger_type: 'cron', cron_expr: '30 23 * * *' } as const

test('the dot shows what is due until somebody looks or does it, and again on the next day', async () => {
  const pill = await remind(atNight)
  goTo('2026-05-20T23:40:00')
  expect(await refreshRemindOverdueBadge()).toBe(true)
  // Without an answer, it stays as it was.
  app.host.faults.add({ path: '/daily_data/remind_task/get', answer: { status: 502, body: '' }, times: 1 })
  expect(await refreshRemindOverdueBadge()).toBe(true)
  dismissRemindOverdueBadge()
  expect(await refreshRemindOverdueBadge()).toBe(false)
  goTo('2026-05-21T08:00:00')
  expect(await refreshRemindOverdueBadge()).toBe(true)
  await complete(await pill())
  expect(getRemindOverdueBadge()).toBe(false)
})

test('a pill given after midnight is to be given again that night', async () => {
  const pill = await remind(atNight)
  goTo('2026-05-21T00:10:00')
  await complete(await pill())
  expect(reminderStore.completed).toMatchObject([{ _completedAt: '2026-05-21 00:10' }])
  goTo('2026-05-21T23:30:00')
  expect(await pill()).toMatchObject({ tag: 1 })
  expect(reminderStore.completed).toEqual([])
})

test('what is done stays done when caches are cleared, a family is visited, or the host couldn’t be told', async () => {
  const pill = await remind(atNight)
  goTo('2026-05-20T23:40:00')
  const task = await pill()
  app.host.faults.add({ path: DONE, answer: { body: { code: 500, msg: '系统繁忙' } }, times: 1 })
  await expect(complete(task)).rejects.toThrow('系统繁忙')
  cacheManager.clearForSettings()
  enterFamilyMode(app.host.visitFamily(), { family_id: 1 })
  exitFamilyMode()
  expect(getCompletedAtToday(task.task_uuid)).toBe('2026-05-20 23:40')
  // The next look at the list tells the host.
  await pill()
  await expect.poll(async () => (await pill()).tag).toBe(0)
})

test('what is told late settles nothing that it wasn’t meant for', async () => {
  const path = '/daily_data/remind_task'
  const once = await remind({ trigger_type: 'once', end_ts: Date.parse('2026-05-20T12:00:00+08:00') / 1000 })
  const daily = await remind({ trigger_type: 'cron', cron_expr: '0 12 * * *' })
  goTo('2026-05-20T12:05:00')
  const tasks = [await once(), await daily()]
  for (const call of ['delete', 'update_record_ts'])
    app.host.faults.add({ path: `${path}/${call}`, answer: { status: 502, body: '' }, times: patience.times + 1 })
  for (const task of tasks) await complete(task).catch(() => {})
  expect(reminderStore.tasks).toMatchObject([{ tag: 0 }])

  // On the other phone, one is put off until tomorrow, and of the other there is a second dose in the evening.
  const rules = [{ end_ts: Date.parse('2026-05-21T12:00:00+08:00') / 1000 }, { cron_expr: '0 20 * * *' }]
  for (const [index, rule] of rules.entries())
    await write(`${path}/update`, { ...tasks[index]!, ...rule } as BodyOf<'/daily_data/remind_task/update'>)
  expect(await once()).toMatchObject({ tag: 0 })
  goTo('2026-05-20T20:01:00')
  expect(await daily()).toMatchObject({ tag: 1 })
  goTo('2026-05-21T12:01:00')
  expect(await once()).toMatchObject({ tag: 1 })
})
