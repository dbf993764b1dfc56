import type { RemindTask } from '../../../api/reminders'
import { getCurrentDate, convertYYYYMMDDToYYYY_MM_DD, toDate } from '../../core/values/dates'
import { failureText } from '../../core/failure'
import { ApiError } from '../../core/requests/client'
import { showActionSheet } from '../../platform/notices'
import { addRecord } from '../../diary/diaryWriter'
import { newRecord } from '../../diary/editor/newRecord'
import { createRecord } from '../../diary/editor/recordEditor'
import { ringText } from '../form/remindForm'
import { reminderStore } from '../reminderStore'
import { editFcToRecordType, getSubtypeFromTarget } from '../remindTypes'
import { isOpen, ringAfter, ringFor, ruleOf } from './rings'
import { isOnce, meantBy } from './ticks'

const DAY = 24 * 3600
const now = () => Math.floor(Date.now() / 1000)

/** The ring for which something was done at a record's time. Some records only know their day, "YYYYMMDD". */
function ringOf(task: RemindTask, time: string) {
  if (time.length > 8) return ringFor(ruleOf(task), Number(time))
  const start = toDate(time)!.getTime() / 1000
  return convertYYYYMMDDToYYYY_MM_DD(time) === getCurrentDate()
    ? ringFor(ruleOf(task), now())
    : ringFor(ruleOf(task), start + DAY - 1, start)
}

/** Whether there is something to do by now, or soon. */
export function isToDo(task: RemindTask) {
  const ring = ringFor(ruleOf(task), now())
  return ring === undefined || isOpen(task, ring)
}

/** Whether a ring of this reminder was a moment ago or comes soon, so that what is done now would be done for it. */
function isNear(task: RemindTask, ring: number) {
  const next = ringAfter(ruleOf(task), ring) ?? NaN
  return ring >= Number(task.first_trigger_ts) && Math.abs(now() - ring) <= (next - ring) / 4
}

/** Whoever opened the sheet for one dose and confirms it when the next is due may have given either. */
async function askWhich(rings: number[]) {
  const texts = rings.map(time => ringText(time * 1000))
  const ring = rings[await showActionSheet(texts, '这是哪一次的？')]
  if (!ring) throw new Error('选一下是哪一次的，再记录')
  return ring
}

/**
 * Lets the user write down what a reminder asks for. What they write settles the ring for which they opened it, or the one
 * that belongs to the time they chose. Answers whether nothing is left to do by now, or nothing at all when they thought
 * better of it. Throws when the host couldn't be told; the record is written all the same.
 */
export async function completeReminder(task: RemindTask) {
  const kind = editFcToRecordType(task.target.edit_fc)
  if (!kind) throw new Error('暂不支持该提醒类型的记录')
  const subtype = getSubtypeFromTarget(task.target)
  const begin = () => newRecord(kind, subtype ? [subtype] : task.target.irtype_list)
  const record = begin()
  const opened = ringFor(ruleOf(task), now())

  let warned = false
  let settles = false
  let failure: unknown
  const add: typeof addRecord = async (petIds, written, id) => {
    await reminderStore.refresh().catch(error => {
      // Whoever is signed out has no reminders; why, they read already.
      if (error instanceof ApiError && error.kind === 'expired') throw error
      console.warn('[reminders]', error)
    })
    const held = reminderStore.find(task.task_uuid)
    let ring = ringOf(task, written.time)
    const latest = ringFor(ruleOf(task), now())
    if (written.time === record.time) {
      ring = opened && latest && latest > opened ? await askWhich([opened, latest]) : opened
      if (ring !== opened) written = { ...written, time: begin().time }
    }
    const same = held && meantBy(held) === meantBy(task)
    settles = ring !== undefined && same === true && isOpen(held, ring)
    // Whoever gave it all the same can write that down, too.
    if (!settles && !warned && (!same || isOpen(task, ring!) || isNear(task, ring!))) {
      warned = true
      throw new Error('该提醒已完成或有改动，再点一次仍会写入记录')
    }
    // By another id than its draft's: it isn't finished without its reminder, but stands there again.
    await addRecord(petIds, written, `${id} done`)
    if (settles) await reminderStore.complete(task, ring!).catch(error => (failure = error))
  }
  const saved = await createRecord(Number(task.petid), record, add, `reminder ${task.task_uuid}`)
  if (!saved) return
  const left = reminderStore.find(task.task_uuid)
  reminderStore.refresh().catch(error => console.warn('[reminders]', error))
  if (failure) {
    const what = isOnce(task) ? '已记录，但删除提醒失败' : '已记录，但更新提醒时间失败'
    throw new Error([what, failureText(failure)].filter(Boolean).join('：'), { cause: failure })
  }
  return { settled: settles && !(left && isToDo(left)) }
}
