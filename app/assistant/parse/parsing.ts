import { shallowReactive, watch } from 'vue'
import { onSmartEntrySessionSuccess, setBlocker } from '../../core/start/reviewGate'
import type { Entry } from '../../diary/diaryWriter'
import type { RecordKind } from '../../diary/kinds'
import { events } from '../../platform/events'
import { showNotice } from '../../platform/notices'
import { askOnce, conversation, messageLists } from '../conversation'
import { createAssistantMessage, createUserMessage } from '../messages'
import { understand } from '../understanding'
import { keepUnsent } from '../unsent'
import { readRecords, type Proposal } from './readRecords'
import { batchInsertRecords, entryOf, type InsertResult } from './recordInput'
import { getTypeName } from './recordTexts'

/** What was read out of one message, until it stands in the diaries or isn't wanted any more. */
export interface ParseData {
  /** What can't wait. */
  alarm?: string
  respText: string
  records: readonly Proposal[]
  /** Written already, and not reported yet. */
  saved: readonly Entry[]
}

/** Written records of one kind, under the message that reports them. */
export interface InsertResultGroup {
  kind: RecordKind
  count: number
  first: Entry
}

declare module '../messages' {
  interface DoctorCatMessage {
    insertResults?: readonly InsertResultGroup[]
    /** What couldn't be written: the message leads back to it. */
    parseData?: ParseData
  }
}

const start = () => ({
  showParseConfirmPanel: false,
  parseData: undefined as ParseData | undefined,
  /** While any of it is being written, also from a form that was left, nobody changes it. */
  isSubmitting: false,
})
export const parsing = shallowReactive(start())
events.on('accountChanged', () => Object.assign(parsing, start()))
events.on('doctorCat:recordSaving', saving => (parsing.isSubmitting = saving))
watch(
  () => parsing.showParseConfirmPanel && conversation.showChatWindow,
  open => setBlocker('doctor_cat_parse_confirm', open),
  { flush: 'sync' },
)

export const openParseConfirmPanel = (parseData: ParseData) =>
  Object.assign(parsing, { parseData, showParseConfirmPanel: true })
const closeParseConfirmPanel = () => void (parsing.showParseConfirmPanel = false)
keepUnsent<ParseData>(
  'records',
  () => (parsing.parseData?.records.length ? { ...parsing.parseData } : undefined),
  parseData => {
    openParseConfirmPanel(shallowReactive(parseData))
    conversation.currentInputMode = 'parse'
  },
)

/** What was put down in words has become records by now, or was dropped. What couldn't be written stays. */
export function clearParseList() {
  const list = messageLists.parse
  list.splice(0, list.length, ...list.filter(({ parseData }) => parseData?.records.length))
}

/** Each message begins anew. */
export function sendParseMessage(text: string) {
  clearParseList()
  return askOnce('parse', createUserMessage(text), async () => {
    const said = { user_input_text: text }
    const { edit_msg_list = [], words, alarm = '' } = await understand('/voveruzore_cat/parse_text2input', said)
    if (!edit_msg_list.length) return createAssistantMessage(words || '未能识别出有效内容')
    const respText = words.replace(alarm, '').trim()
    openParseConfirmPanel(shallowReactive({ alarm, respText, records: readRecords(edit_msg_list), saved: [] }))
  })
}

/** Writes all that the panel holds. */
export async function handleParseConfirm() {
  const { parseData } = parsing
  if (!parseData?.records.length || parsing.isSubmitting) return
  parsing.isSubmitting = true
  const { results, success, failCount, message } = await batchInsertRecords(parseData.records)
  if (parsing.parseData !== parseData) return
  parsing.isSubmitting = false
  const failures = results.filter(each => !each.success)
  for (const { record } of results.filter(each => each.success)) leaveList(parseData, record.key, [entryOf(record)])
  const whys = new Map(failures.map(({ record, message: why }) => [record.key, why]))
  parseData.records = parseData.records.map(record => ({ ...record, failure: whys.get(record.key) }))
  showNotice({ title: message, icon: !success ? 'error' : failCount ? 'none' : 'success', duration: 2000 })
  report(parseData, failures, message)
  if (success) onSmartEntrySessionSuccess()
}

export function handleParseCancelWithMessage() {
  parsing.parseData!.records = []
  messageLists.parse.push(createAssistantMessage('您已取消本次录入'))
  closeParseConfirmPanel()
}

export function handleRemoveRecord({ key }: Proposal) {
  leaveList(parsing.parseData!, key)
  endIfEmpty(parsing.parseData!)
}

/** Somebody corrected it in its form and saved it there. */
events.on('doctorCat:recordSaved', ({ originalRecord: { key }, saved }) => {
  const { parseData } = parsing
  if (!parseData?.records.some(record => record.key === key)) return
  leaveList(parseData, key!, saved)
  endIfEmpty(parseData)
})

function leaveList(parseData: ParseData, key: string, saved: readonly Entry[] = []) {
  parseData.records = parseData.records.filter(record => record.key !== key)
  parseData.saved = [...parseData.saved, ...saved]
}

function endIfEmpty(parseData: ParseData) {
  if (parseData.records.length) return
  if (!parseData.saved.length) return closeParseConfirmPanel()
  report(parseData)
  onSmartEntrySessionSuccess()
}

const numbered = (title: string, lines: string[]) =>
  lines.length ? ['', title, ...lines.map((line, index) => `  ${index + 1}. ${line}`)] : []

/** Says what was saved since the last report, and what wasn't and why. */
function report(parseData: ParseData, failures: readonly InsertResult[] = [], message = '') {
  const { saved } = parseData
  const groups = new Map<RecordKind, InsertResultGroup>()
  for (const entry of saved) {
    const { kind } = entry.record
    const { first, count } = groups.get(kind) ?? { first: entry, count: 0 }
    groups.set(kind, { kind, first, count: count + 1 })
  }
  const lines = [
    saved.length ? `录入完成！已成功保存 ${saved.length} 条记录` : `录入失败：${message}`,
    ...numbered(
      '✓ 成功录入的记录：',
      [...groups.values()].map(({ kind, count }) => getTypeName(kind) + (count > 1 ? ` ${count}条` : '')),
    ),
    ...numbered(
      '✗ 录入失败的记录：',
      failures.map(({ record, message: why }) => `${getTypeName(record.record?.kind)}: ${why}`),
    ),
  ]
  messageLists.parse.push(
    Object.assign(createAssistantMessage(lines.join('\n')), {
      insertResults: [...groups.values()],
      ...(parseData.records.length && { parseData }),
    }),
  )
  Object.assign(parseData, { respText: '', saved: [] })
  closeParseConfirmPanel()
}
