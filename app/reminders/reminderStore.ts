import { shallowReactive } from 'vue'
import type { RemindTask } from '../../api/reminders'
import { askTogether } from '../core/lists/askTogether'
import { events } from '../platform/events'
import {
  getCompletedSnapshotsNotInList,
  loadTodayCompletedMap,
  markCompletedToday,
  removeCompletedToday,
  type CompletedTask,
} from './rings/completions'
import { syncRemindOverdueBadgeFromList } from './rings/overdueBadge'
import { deleteRemindTask, getRemindTaskList, openCloseRemindTask } from './remindApi'
import { ringAfter, ruleOf } from './rings/rings'
import { isOnce, repeatTicks, tickOff, withTicks } from './rings/ticks'

const MOST = 36

const state = shallowReactive({ tasks: [] as readonly RemindTask[] })

/** Just saved: some hosts don't list it at once. */
let saved: RemindTask | undefined

function take(list: readonly RemindTask[]) {
  const tasks = withTicks(list)
  const time = ({ next_trigger_ts }: RemindTask) => Number(next_trigger_ts)
  const last = tasks.filter(task => Number.isNaN(time(task)))
  const sorted = tasks.filter(task => !last.includes(task)).sort((one, other) => time(one) - time(other))
  state.tasks = [...sorted, ...last]
  syncRemindOverdueBadgeFromList(state.tasks)
}

function takeAnswer(tasks: readonly RemindTask[]) {
  take(saved && !tasks.some(task => isSame(task, saved!)) ? [...tasks, saved] : tasks)
  saved = undefined
  repeatTicks(tasks)
}

/** Not every host tells the id of a new reminder at once. It has one of ours until then. */
const UNSYNCED = 'local_'
export const isUnsynced = ({ task_uuid }: RemindTask) => task_uuid.startsWith(UNSYNCED)
const contentOf = ({ petid, target, cron_expr, end_ts, notes }: RemindTask) =>
  JSON.stringify([String(petid), target, cron_expr, String(end_ts), notes])
const isSame = (one: RemindTask, other: RemindTask) =>
  one.task_uuid === other.task_uuid || (isUnsynced(other) && contentOf(one) === contentOf(other))

/** The reminders of the account that is open. */
export const reminderStore = {
  MOST,
  /** The next one first. */
  get tasks() {
    return state.tasks
  },
  get completed(): CompletedTask[] {
    const map = loadTodayCompletedMap()
    const done = state.tasks.flatMap(task => {
      const { snapshot, completedAt } = map[task.task_uuid] ?? {}
      return completedAt ? [{ ...(snapshot ?? task), _completedAt: completedAt }] : []
    })
    return [...done, ...getCompletedSnapshotsNotInList(state.tasks.map(({ task_uuid }) => task_uuid))]
  },
  find: (taskUuid: string) => state.tasks.find(({ task_uuid }) => task_uuid === taskUuid),

  refresh: askTogether(
    () => state.tasks,
    async () => (await getRemindTaskList()).remind_task_list,
    takeAnswer,
  ),

  /** It was made or changed on the host. */
  saved(task: Omit<RemindTask, 'task_uuid'> & { task_uuid?: string }) {
    saved = { ...task, task_uuid: task.task_uuid ?? `${UNSYNCED}${Date.now()}` }
    take([...state.tasks.filter(({ task_uuid }) => task_uuid !== saved!.task_uuid), saved])
  },

  async remove({ task_uuid }: RemindTask) {
    await deleteRemindTask(task_uuid)
    removeCompletedToday(task_uuid)
    take(state.tasks.filter(task => task.task_uuid !== task_uuid))
  },

  /** Switches it on or off at once, and back if the host refuses. */
  async toggle(task: RemindTask, on: boolean) {
    const set = (status: RemindTask['status']) => {
      take(state.tasks.map(each => (each.task_uuid === task.task_uuid ? { ...each, status } : each)))
    }
    set(on ? 'enable' : 'disable')
    try {
      await openCloseRemindTask(task.task_uuid, on ? 'enable' : 'disable')
    } catch (error) {
      set(task.status)
      throw error
    }
  },

  /** It was done for one of its rings. It counts as done also when the host can't be told. */
  async complete(task: RemindTask, ring: number) {
    const until = ringAfter(ruleOf(task), ring)
    markCompletedToday(task.task_uuid, isOnce(task) ? task : null, undefined, until)
    const tell = tickOff(task, ring, until)
    take(state.tasks)
    await tell()
    // An answer that is on its way may be from before.
    take(state.tasks)
  },
}

events.on('accountChanged', () => {
  saved = undefined
  state.tasks = []
})
