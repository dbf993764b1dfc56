import type { FeedbackRecord as Sent } from '../../../api/help'
import { pickImages } from '../../core/files/photos'
import { write } from '../../core/writing/keeper'
import { apiPost } from '../../core/requests/client'
import { credential } from '../../core/session/session'
import { fileAt, keepFile } from '../../platform/files'
import type { ImageChoice } from '../../platform/files/pickers'
import { compress } from '../../platform/files/pictures'

const MOST_CHARACTERS = 200
const LARGEST = 5 * 1024 * 1024
const formats = ['jpg', 'jpeg', 'png', 'gif']

export const validateFeedbackContent = (text: string) => {
  const length = text.trim().length
  if (!length) throw new Error('请输入反馈内容')
  if (length > MOST_CHARACTERS) throw new Error(`反馈内容不能超过${MOST_CHARACTERS}个字符`)
}

export function validateImage(path: string) {
  const format = path.split('.').at(-1)!.toLowerCase()
  if (!path.includes('.') || !formats.includes(format))
    throw new Error(`不支持的图片格式，请使用 ${formats.join(', ')} 格式`)
  if ((fileAt(path)?.size ?? 0) > LARGEST) throw new Error(`图片大小不能超过${LARGEST / 1024 / 1024}MB`)
}

/** Sends a word about the assistant, with a picture if there is one. */
export async function submitFeedback(fb_content: string, path?: string) {
  validateFeedbackContent(fb_content)
  if (path) validateImage(path)
  if (!credential()) throw new Error('权限被拒绝')
  const files = path ? [{ name: 'images', filePath: path }] : undefined
  await write('/voveruzore_cat/assistant_cat_feedback_collect', { fb_content }, { files })
}

const statuses = [
  ['submitted', '已提交，等待处理'],
  ['replied', '工程师已回复'],
  ['processed', '工程师已处理'],
  ['read', '已读'],
] as const
type Status = (typeof statuses)[number][0] | 'unknown'

const statusOf = (tag: number): Status => statuses[tag]?.[0] ?? 'unknown'
export const getStatusDescription = (tag: number) => statuses[tag]?.[1] ?? '未知状态'

const toRecord = (sent: Sent) => ({
  recordId: sent.record_id,
  content: sent.fb_content,
  picUrlList: sent.pic_url_list,
  createTime: sent.create_time,
  updateTime: sent.update_time,
  reply: sent.engineer_reply,
  statusTag: sent.status_tag,
  status: statusOf(sent.status_tag),
})
export type FeedbackRecord = ReturnType<typeof toRecord>

/** What was sent before, with the answers, the newest first; the next page with the id at which this one ended. */
export async function getFeedbackRecords(last_record_id = -1) {
  if (!credential()) throw new Error('权限被拒绝')
  const options = { repeatable: true }
  const { recordlist } = await apiPost('/voveruzore_cat/get_feedback_record', { last_record_id }, options)
  const records = recordlist.map(toRecord)
  return { records, count: records.length, lastRecordId: records.at(-1)?.recordId ?? last_record_id }
}

export function getFeedbackStats(records: FeedbackRecord[]) {
  const count = (status: Status) => records.filter(record => record.status === status).length
  const [submitted, replied, processed, read] = statuses.map(([status]) => count(status))
  return { total: records.length, submitted, replied, processed, read, unknown: count('unknown') }
}

/** One picture if not said otherwise. */
export const chooseFeedbackImage = (options: ImageChoice = {}) => pickImages({ count: 1, ...options })

/** `quality` up to 100. Answers the path of a smaller copy. */
export async function compressImage(path: string, quality = 80) {
  const file = fileAt(path)
  const smaller = file && (await compress(file, quality / 100).catch(() => null))
  if (!smaller) throw new Error('图片压缩失败')
  return keepFile(smaller)
}
