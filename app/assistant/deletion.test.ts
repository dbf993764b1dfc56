import { expect, test } from 'vitest'
import { modals } from '../platform/notices'
import { useTestApp } from '../testing'
import { conversation, messageLists } from './conversation'
import { confirmDeleteChatRecords, deletion, enterChatDeleteMode, isChatPairSelected, toggleChatPair } from './deletion'
import { createAssistantMessage, createUserMessage } from './messages'
import { handleSendMessage } from './sending'

const app = useTestApp({
  async *model() {
    yield '喵'
  },
})
const REMOVE = '/voveruzore_cat/delete_chat_record'
const said = () => messageLists.text.map(message => message.content)
const ask = (text: string) => {
  handleSendMessage({ text })
  return expect.poll(() => conversation.isProcessing).toBe(false)
}
async function confirm() {
  const removed = confirmDeleteChatRecords()
  await expect.poll(() => modals.length).toBeTruthy()
  modals[0]!.answer(true)
  await removed
}

test('a question goes with its answer, here and on the host, or both stay', async () => {
  const greeting = Object.assign(createAssistantMessage('我是zor'), { isPersistent: true })
  messageLists.text.push(greeting)
  await ask('一')
  await ask('二')
  // The host kept this one, but its answer never came.
  app.host.faults.add({ path: '/voveruzore_cat/doctor_cat_stream_qa', cut: 1 })
  await ask('三')
  expect(said()).toEqual(['我是zor', '一', '喵', '二', '喵', '三'])

  toggleChatPair(greeting)
  expect(app.toasts.at(-1)).toBe('该消息暂不可删除')
  enterChatDeleteMode(messageLists.text[2]!)
  toggleChatPair(messageLists.text[5]!)
  expect(messageLists.text.map(isChatPairSelected)).toEqual([false, true, true, false, false, true])

  app.host.faults.add({ path: REMOVE, times: 1, answer: { body: { code: 400, error_code: 400, msg: '稍后再试' } } })
  await confirm()
  expect([said().length, deletion.chosen.length, app.toasts.at(-1)]).toEqual([6, 2, '稍后再试'])
  await confirm()
  expect([said(), deletion.on]).toEqual([['我是zor', '二', '喵'], false])
  const history = '/voveruzore_cat/get_history_conversation_of_voveruzore_cat'
  const { before_contents } = await app.host.post(history, { lastestdate: '20260520' }, app.host.signUp())
  expect(before_contents.map(({ content }) => content)).toEqual(['喵', '二'])
})

test('two questions that were never sent are two', () => {
  messageLists.text.push(createUserMessage('一'), createUserMessage('二'), createAssistantMessage('喵'))
  enterChatDeleteMode(messageLists.text[0]!)
  expect(messageLists.text.map(isChatPairSelected)).toEqual([true, false, false])
})
