import type { RemindTask } from '../../api/reminders'
import { failureText } from '../core/failure'
import { addRecord } from '../diary/diaryWriter'
import { newRecord } from '../diary/editor/newRecord'
import { createRecord } from '../diary/editor/recordEditor'
import { getTodayYmd } from './completions'
import { isDue } from './overdueBadge'
import { reminderStore } from './reminderStore'
import { editFcToRecordType, getSubtypeFromTarget } from './remindTypes'

/** The reminder as the host has it now. It may have been done on another phone since it was shown here. */
async function stillOpen(task: RemindTask) {
  await reminderStore.refresh().catch(error => console.warn('[reminders]', error))
  const now = reminderStore.find(task.task_uuid)
  const done = !now || (!isDue(now) && (isDue(task) || now.next_trigger_ts !== task.next_trigger_ts))
  if (done) throw new Error('该提醒已在别处完成或修改')
  return now
}

/**
 * Lets the user write down what a reminder asks for, after which it is done. False: they thought better of it. Throws
 * when the host couldn't be told; the record is written all the same.
 */
export async function completeReminder(task: RemindTask) {
  const kind = editFcToRecordType(task.target.edit_fc)
  if (!kind) throw new Error('暂不支持该提醒类型的记录')
  const subtype = getSubtypeFromTarget(task.target)
  const record = newRecord(kind, subtype ? [subtype] : task.target.irtype_list)

  let id: string | undefined
  let failure: unknown
  const saved = await createRecord(Number(task.petid), record, async (petIds, written) => {
    const { next_trigger_ts } = await stillOpen(task)
    // Two phones that do the same thing at the same moment write one record.
    id ??= [task.task_uuid, next_trigger_ts, getTodayYmd()].join(' ')
    await addRecord(petIds, written, id)
    await reminderStore.complete(task).catch(error => (failure = error))
  })
  if (!saved) return false
  reminderStore.refresh().catch(error => console.warn('[reminders]', error))
  if (failure) {
    const what = task.trigger_type === 'once' ? '已记录，但删除提醒失败' : '已记录，但更新提醒时间失败'
    throw new Error([what, failureText(failure)].filter(Boolean).join('：'), { cause: failure })
  }
  return true
}
