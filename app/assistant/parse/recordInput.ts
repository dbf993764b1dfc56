import { failureText } from '../../core/failure'
import { isLoggedIn } from '../../core/session/session'
import { writeEntries, type Entry } from '../../diary/diaryWriter'
import type { Proposal } from './readRecords'

// Writes into the diary what was said and not filled in.

export interface InsertResult {
  record: Proposal
  success: boolean
  /** For the user. */
  message: string
}

export interface BatchInsertResult {
  /** At least one was written. */
  success: boolean
  message: string
  successCount: number
  failCount: number
  /** In the order in which they were given. */
  results: InsertResult[]
}

export const entryOf = ({ key, petId, record }: Proposal): Entry => ({ id: key, petIds: [petId], record: record! })

/** Why there is nothing that could be sent. */
function refusal({ record, petId, kindName }: Proposal) {
  if (!record) return `不支持的记录类型: ${kindName}`
  if (!petId) return '请先选择宠物'
  if (record.kind === 'weight' && !record.weight) return '体重须大于0且为一位小数'
  if ('names' in record && !record.names.length) return record.kind === 'vaccinum' ? '疫苗信息为空' : '请选择驱虫方式'
}

const texts = { failed: '录入失败', unanswered: '网络请求失败' }

/** One after another. One that fails holds up nobody. */
export async function batchInsertRecords(records: readonly Proposal[]): Promise<BatchInsertResult> {
  if (!isLoggedIn.value)
    return { success: false, message: '用户未登录', successCount: 0, failCount: records.length, results: [] }
  const sent = records.filter(record => !refusal(record)).map(entryOf)
  const { failures } = await writeEntries(sent, 'inTurn')
  const results = records.map(record => {
    const failure = failures.find(({ entry }) => entry.id === record.key)
    const why = refusal(record) ?? (failure && (failureText(failure.error, texts) || texts.failed))
    return { record, success: !why, message: why ?? '录入成功' }
  })
  const successCount = results.filter(({ success }) => success).length
  const failCount = results.length - successCount
  const message = `成功录入${successCount}条，失败${failCount}条`
  return { success: successCount > 0, message, successCount, failCount, results }
}
