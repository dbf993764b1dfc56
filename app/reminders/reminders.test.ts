import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { apiPost } from '../core/requests/client'
import { enterFamilyMode, exitFamilyMode } from '../core/session/familyMode'
import { cacheManager } from '../core/storage/cacheManager'
import { useTestApp } from '../testing'
import { getCompletedAtToday } from './completions'
import { dismissRemindOverdueBadge, getRemindOverdueBadge, refreshRemindOverdueBadge } from './overdueBadge'
import { insertRemindTask, type NewRemindTask } from './remindApi'
import { reminderStore } from './reminderStore'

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
  petid = (await apiPost('/account_sys/regist_pet', { petname: '布丁', gender: '女' })).new_petid
})
afterEach(() => {
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

async function remind(rule: Pick<NewRemindTask, 'trigger_type' | 'cron_expr' | 'end_ts'>) {
  const { task_uuid } = await insertRemindTask({ petid, target: { edit_fc: 'medication' }, ...rule })
  return async () => {
    await reminderStore.refresh()
    return reminderStore.find(task_uuid!)!
  }
}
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
  await reminderStore.complete(await pill())
  expect(getRemindOverdueBadge()).toBe(false)
})

test('a pill given after midnight is to be given again that night', async () => {
  const pill = await remind(atNight)
  goTo('2026-05-21T00:10:00')
  await reminderStore.complete(await pill())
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
  await expect(reminderStore.complete(task)).rejects.toThrow('系统繁忙')
  cacheManager.clearForSettings()
  enterFamilyMode(app.host.visitFamily(), { family_id: 1 })
  exitFamilyMode()
  expect(getCompletedAtToday(task.task_uuid)).toBe('2026-05-20 23:40')
  // The next look at the list tells the host.
  await pill()
  await expect.poll(async () => (await pill()).tag).toBe(0)
})
