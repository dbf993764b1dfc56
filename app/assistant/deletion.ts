import { shallowReactive } from 'vue'
import { write } from '../core/writing/keeper'
import { useAction } from '../core/useAction'
import { askToDelete } from '../core/writing/questions'
import { events } from '../platform/events'
import { showNotice } from '../platform/notices'
import { conversation, messageLists, say } from './conversation'
import { saveChatHistory } from './history'
import type { DoctorCatMessage } from './messages'

/** Choosing what goes of the free chat. */
export const deletion = shallowReactive({
  on: false,
  /** The first message of each chosen exchange. */
  chosen: [] as readonly DoctorCatMessage[],
})

/** A question with its answer: they are kept together and go together. Nothing for what can't be deleted. */
export function exchangeOf(message: DoctorCatMessage) {
  const list = messageLists.text
  const place = list.indexOf(message)
  if (place < 0 || message.isStreaming || message.isPersistent) return
  const belongs = (other?: DoctorCatMessage) => other?.recordId === message.recordId && !other?.isStreaming
  if (message.role === 'your') {
    const answer = list[place + 1]
    return answer?.role === 'assistant' && belongs(answer) ? [message, answer] : [message]
  }
  const question = list[place - 1]
  if (question?.role === 'your' && belongs(question)) return [question, message]
  // Its question is out of sight, and would go, too.
  return message.recordId ? undefined : [message]
}

export const isChatPairSelected = (message: DoctorCatMessage) => {
  const first = exchangeOf(message)?.[0]
  return first !== undefined && deletion.chosen.includes(first)
}

export function toggleChatPair(message: DoctorCatMessage) {
  const first = exchangeOf(message)?.[0]
  if (!first) return say('该消息暂不可删除', 1500)
  deletion.chosen = deletion.chosen.includes(first)
    ? deletion.chosen.filter(each => each !== first)
    : [...deletion.chosen, first]
}

export function enterChatDeleteMode(message: DoctorCatMessage) {
  if (conversation.answer) return say('请等待回复完成后再删除', 1500)
  if (!exchangeOf(message)) return say('该消息暂不可删除', 1500)
  deletion.chosen = []
  toggleChatPair(message)
  deletion.on = true
}

export const exitChatDeleteMode = () => void Object.assign(deletion, { on: false, chosen: [] })
events.on('accountChanged', exitChatDeleteMode)

/** Asks first. What the host keeps goes there before it goes here. */
export const confirmDeleteChatRecords = useAction(
  async () => {
    const { chosen } = deletion
    const content = `确定删除选中的 ${chosen.length} 项？`
    if (!chosen.length || !(await askToDelete({ title: '删除消息', content }))) return
    await remove(chosen)
  },
  { failed: '删除失败' },
)

async function remove(chosen: readonly DoctorCatMessage[]) {
  const gone = new Set(chosen.flatMap(first => exchangeOf(first) ?? []))
  const record_id_list = chosen.flatMap(({ recordId }) => recordId ?? [])
  if (record_id_list.length) await write('/voveruzore_cat/delete_chat_record', { record_id_list })
  const left = messageLists.text.filter(message => !gone.has(message))
  messageLists.text.splice(0, Infinity, ...left)
  saveChatHistory()
  exitChatDeleteMode()
  showNotice({ title: '已删除', icon: 'success', duration: 1200 })
}
