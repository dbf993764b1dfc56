import type { RemindTask, Ring } from '../../../api/reminders'
import { credential } from '../../core/session/session'
import { storage } from '../../platform/storage'
import { deleteRemindTask, updateRemindRecordTs } from '../remindApi'

/** What was done here and the host may not know yet. It is told until it does, each time for the very ring that was meant. */

declare module '../../platform/storage' {
  interface StoredValues {
    /** By `task_uuid`. */
    'remind_untold_v1_*': Record<string, Tick>
  }
}

interface Tick {
  ring: Ring
  /** What the reminder was for, and when it rang. */
  meant: string
  /** When it rings again, in Unix seconds. */
  until?: number
}

/** One that rings once is gone when it is done; any other is due again at its next time. */
export const isOnce = ({ trigger_type }: Pick<RemindTask, 'trigger_type'>) => trigger_type === 'once'

/** Equal as long as nobody gave a reminder another pet, kind or time. */
export const meantBy = ({ petid, target, trigger_type, cron_expr, end_ts }: RemindTask) =>
  JSON.stringify([Number(petid), target, trigger_type, cron_expr, Number(end_ts)])

const key = () => `remind_untold_v1_${credential() || '0'}` as const
const untold = () => storage.get(key()) ?? {}

function forget(task_uuid: string, tick: Tick) {
  const { [task_uuid]: stored, ...others } = untold()
  // Meanwhile it may have been done again.
  if (stored?.ring.ring_ts === tick.ring.ring_ts) storage.set(key(), others)
}

async function tell(task_uuid: string, once: boolean, tick: Tick) {
  await (once ? deleteRemindTask(task_uuid, { ring: tick.ring }) : updateRemindRecordTs(task_uuid, tick.ring))
  forget(task_uuid, tick)
}

/** It was done for one of its rings, after which it rings again at `until`. */
export function tickOff(task: RemindTask, ring_ts: number, until?: number) {
  const tick = { ring: { petid: Number(task.petid), target: task.target, ring_ts }, meant: meantBy(task), until }
  storage.set(key(), { ...untold(), [task.task_uuid]: tick })
  return () => tell(task.task_uuid, isOnce(task), tick)
}

/** Tells the host again what it doesn't know, by the reminders as it has them now. */
export function repeatTicks(tasks: readonly RemindTask[]) {
  for (const [id, tick] of Object.entries(untold())) {
    const task = tasks.find(({ task_uuid }) => task_uuid === id)
    if (!task || meantBy(task) !== tick.meant) forget(id, tick)
    else tell(id, isOnce(task), tick).catch(error => console.warn('[reminders]', error))
  }
}

/** The host's reminders as they are after what was done here. */
export function withTicks(tasks: readonly RemindTask[]) {
  const ticks = untold()
  return tasks.flatMap(task => {
    const tick = ticks[task.task_uuid]
    if (tick?.meant !== meantBy(task)) return task
    if (isOnce(task)) return []
    const next = Math.max(tick.until ?? 0, Number(task.next_trigger_ts))
    return (tick.until ?? 0) * 1000 > Date.now() ? { ...task, tag: 0, next_trigger_ts: next } : task
  })
}
