import { onScopeDispose, readonly, ref } from 'vue'
import type { RemindTask } from '../../../api/reminders'
import { credential, isFamilyMode } from '../../core/session/session'
import { events } from '../../platform/events'
import { launched } from '../../platform/phone/launchScreen'
import { storage } from '../../platform/storage'
import { getTodayYmd } from './completions'
import { getRemindTaskList } from '../remindApi'
import { withTicks } from './ticks'

/** The red dot beside the ways to the reminders: something is due, and nobody has looked today. */

declare module '../../platform/storage' {
  interface StoredValues {
    /** "1" or "0". */
    'remind_overdue_badge_v1_*': string | number | boolean
    'remind_overdue_seen_ymd_v1_*': string
  }
}
declare module '../../platform/events' {
  interface AppEvents {
    remindOverdueBadgeUpdated: boolean
  }
}

export const REMIND_OVERDUE_BADGE_EVENT = 'remindOverdueBadgeUpdated'
const badgeKey = () => `remind_overdue_badge_v1_${credential() || '0'}` as const
const seenKey = () => `remind_overdue_seen_ymd_v1_${credential() || '0'}` as const

/** It has rung and isn't done, as the host knows it. */
export const isDue = ({ tag }: Pick<RemindTask, 'tag'>) => Number(tag) === 1

export const isRemindOverdueDismissedToday = () => storage.get(seenKey()) === getTodayYmd()

export const computeHasOverdue = (tasks: readonly RemindTask[]) =>
  !isRemindOverdueDismissedToday() && withTicks(tasks).some(task => task.task_uuid && isDue(task))

export const getRemindOverdueBadge = () =>
  !isRemindOverdueDismissedToday() && ['1', 'true'].includes(String(storage.get(badgeKey())))

export function setRemindOverdueBadge(on: boolean) {
  const shown = on && !isRemindOverdueDismissedToday()
  storage.set(badgeKey(), shown ? '1' : '0')
  events.emit(REMIND_OVERDUE_BADGE_EVENT, shown)
  return shown
}

export const syncRemindOverdueBadgeFromList = (tasks: readonly RemindTask[]) =>
  setRemindOverdueBadge(computeHasOverdue(tasks))

/** The user has looked: the dot is off for the rest of the day. */
export function dismissRemindOverdueBadge() {
  storage.set(seenKey(), getTodayYmd())
  return setRemindOverdueBadge(false)
}

export async function refreshRemindOverdueBadge() {
  if (!credential() || isRemindOverdueDismissedToday()) return setRemindOverdueBadge(false)
  try {
    return syncRemindOverdueBadgeFromList((await getRemindTaskList()).remind_task_list)
  } catch (error) {
    console.warn('[remind-badge] refresh failed', error)
  }
  return getRemindOverdueBadge()
}

/** For pages with a way to the reminders, which check each time that they are shown. A family's guest has none. */
export function useOverdueBadge() {
  const overdue = ref(false)
  const show = (on: boolean) => void (overdue.value = on && !isFamilyMode())
  onScopeDispose(events.on(REMIND_OVERDUE_BADGE_EVENT, show))
  function check() {
    show(getRemindOverdueBadge())
    if (!isFamilyMode()) void launched.then(refreshRemindOverdueBadge)
  }
  return { overdue: readonly(overdue), check }
}
