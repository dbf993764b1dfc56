import type { BodyOf, ReadPath, WritePath } from '../../api'
import type { RemindTask, Ring } from '../../api/reminders'
import { write, type Said as Sent } from '../core/writing/keeper'
import { apiRequest } from '../core/requests/client'
import { DEFAULT_TIMEZONE } from './form/remindRules'

/** The reminders on the host. Whoever asks tells the user when it fails. */

/** Not every host says in the same way that it worked. */
interface Said {
  code?: number
  statdata?: string
  msg?: string
}

function read<Reply>(answer: Reply, failed: string) {
  const reply = answer as Reply & Said
  if (reply.code !== 200 && reply.statdata !== 'SUCCESS') throw new Error(reply.msg || failed)
  return reply
}

const ask = async <P extends ReadPath>(url: P, failed: string) =>
  read(await apiRequest({ url, method: 'POST' }), failed)

const change = async <P extends WritePath>(url: P, data: Sent<P>, failed: string, loadingTitle?: string) =>
  read(await write(url, data, { showLoading: Boolean(loadingTitle), loadingTitle }), failed)

export type NewRemindTask = Omit<BodyOf<'/daily_data/remind_task/insert'>, 'userid' | 'entry_id' | 'revision'>

/** `entry_id` is its draft's. */
export async function insertRemindTask(task: NewRemindTask & { entry_id: string }) {
  const body = { timezone: DEFAULT_TIMEZONE, notes: '', ...task } as const
  const reply = await change('/daily_data/remind_task/insert', body, '创建提醒失败', '创建中...')
  const { data } = reply
  return { ...reply, task_uuid: reply.task_uuid ?? reply.taskUuid ?? data?.task_uuid ?? data?.taskUuid }
}

export async function getRemindTaskList() {
  const reply = await ask('/daily_data/remind_task/get', '获取提醒列表失败')
  const list: unknown = reply.remind_task_list
  return { ...reply, remind_task_list: Array.isArray(list) ? (list as RemindTask[]) : [] }
}

export const updateRemindTask = (task: NewRemindTask & { task_uuid: string; before?: NewRemindTask }) =>
  change(
    '/daily_data/remind_task/update',
    { timezone: DEFAULT_TIMEZONE, notes: '', ...task },
    '更新提醒失败',
    '保存中...',
  )

/** Done for the only time, at its `ring`, it goes without a word. */
export const deleteRemindTask = (task_uuid: string, { ring }: { ring?: Ring } = {}) =>
  change('/daily_data/remind_task/delete', { task_uuid, ring }, '删除提醒失败', ring ? undefined : '删除中...')

export const openCloseRemindTask = (task_uuid: string, status: RemindTask['status']) =>
  change('/daily_data/remind_task/openclose', { task_uuid, status }, '更新开关失败')

export async function getRemindSupportList() {
  const { support_list } = await ask('/daily_data/remind_task/support_list', '获取机型列表失败')
  return Array.isArray(support_list) ? support_list : []
}

/** It has been done: for one of its rings, or just now. The host knows when it is due again. */
export const updateRemindRecordTs = (task_uuid: string, ring?: Ring) =>
  change('/daily_data/remind_task/update_record_ts', { task_uuid, ring }, '更新记录时间失败')
