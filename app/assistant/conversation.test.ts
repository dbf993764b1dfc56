/*
 * Follows questions from the input to the list of messages while the test itself decides when the
 * model speaks. The model waits at each step for a bit, write hands it over, and free waits until
 * the next question may be asked. That makes half-written answers visible, so stopping, losing the
 * connection and switching accounts can be tried in the middle of one. The last test takes the
 * parsing of the stream by itself.
 */
import { readFile } from 'node:fs/promises'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { patience } from '../core/writing/keeper'
import { credential, switchAccount } from '../core/session/session'
import { dropFile, keepFile } from '../platform/files'
import { storage } from '../platform/storage'
import { useTestApp } from '../testing'
import { remainingQuestions } from './askCount'
import { conversation, messageLists } from './conversation'
import { loadHistoryMessages } from './history'
import { handleAbortStream, handleRetryMessage, handleSendMessage } from './sending'
import { parseLine, textPieces } from './streamEvents'

const ASK = '/voveruzore_cat/doctor_cat_stream_qa'

/** What the host says, bit by bit, each when the test wants it; without words the answer ends. */
let bits: ((text?: string) => void)[]
/**
 * Polls before every bit, because the model asks for the next one only after the last was taken
 * from it. An undefined at the end finishes the answer.
 */
async function write(...texts: (string | undefined)[]) {
  for (const text of texts) {
    await expect.poll(() => bits.length).toBeTruthy()
    bits.shift()!(text)
  }
}

const app = useTestApp({
  async *model(_, signal) {
    // An abort ends whatever the model waits for and empties the queue, so an empty queue tells a
    // test that the old answer is over.
    signal!.addEventListener('abort', () => bits.splice(0).forEach(end => end()))
    for (;;) {
      const text = await new Promise<string | undefined>(resolve => bits.push(resolve))
      if (text === undefined) return
      yield text
    }
  },
})
// A bit left waiting by an earlier test would swallow the first word of the next.
beforeEach(() => void (bits = []))

const chat = () => messageLists.text.map(message => message.content)
const free = () => expect.poll(() => conversation.isProcessing).toBe(false)

test('an answer can be read while it is written, and both are there tomorrow on another phone', async () => {
  expect(handleSendMessage({ text: '猫咪不爱吃饭怎么办' })).toBe(true)
  // Refused, as the first question is still being answered.
  expect(handleSendMessage({ text: '再问一次' })).toBe(false)
  await write('先看看', '\n精神')
  await expect.poll(() => chat()[1]).toBe('先看看\n精神')
  expect(messageLists.text[1]).toMatchObject({ isStreaming: true, avatar: 'thinking' })
  await write(undefined)
  await free()
  expect(messageLists.text[1]).toMatchObject({ displayContent: '先看看\n精神', isStreaming: false, avatar: 'complete' })
  // One of the 100 daily questions is used.
  expect(remainingQuestions()).toBe(99)

  // Takes away what the phone remembers, so the messages compared below have to come from the
  // host.
  storage.remove('doctorCatHistory')
  const said = chat()
  const token = storage.get('userid')
  conversation.currentMessage = '那喝水'
  // Lets Vue's pending watchers see the draft before the account changes, as it must be back when
  // the account is.
  await nextTick()
  switchAccount()
  expect([chat(), conversation.currentMessage]).toEqual([[], ''])
  switchAccount(token)
  expect(conversation.currentMessage).toBe('那喝水')
  // Without fake timers this moves only the date, to the host's own; polling goes on in real time.
  vi.setSystemTime(app.host.now)
  await loadHistoryMessages()
  expect(chat()).toEqual(said)
  vi.useRealTimers()
})

test('a question that the host tells of before its own number is here stands there once', async () => {
  vi.setSystemTime(app.host.now)
  app.host.faults.add({ path: ASK, pace: 300 })
  handleSendMessage({ text: '第一个' })
  // The host has the question now, but no answer has begun. Loading the history at this moment
  // brings a message that already stands in the list.
  await expect.poll(() => app.host.db.all('SELECT 1 FROM chat')).toHaveLength(1)
  await loadHistoryMessages()
  await write('一', undefined)
  await free()
  expect(chat()).toEqual(['第一个', '一'])
  vi.useRealTimers()
})

test('stopped in the middle, the next question gets its own answer', async () => {
  handleSendMessage({ text: '第一个' })
  await write('一')
  await expect.poll(() => chat()[1]).toBeTruthy()
  handleAbortStream()
  await free()
  // Until the stopped answer has let go of the queue, 二 could be handed to it instead of the
  // second one.
  await expect.poll(() => bits.length).toBeFalsy()
  handleSendMessage({ text: '第二个' })
  await write('二', undefined)
  await free()
  expect(chat()).toEqual(['第一个', '一', '第二个', '二'])
  expect(messageLists.text.map(({ isAborted = false }) => isAborted)).toEqual([false, true, false, false])
})

test('a question right after an answer has a picture of its own, and can be stopped', async () => {
  handleSendMessage({ text: '第一个' })
  await write('一', undefined)
  await free()
  handleSendMessage({ text: '第二个' })
  await write('二')
  // By now the picture of the first answer has come to rest.
  await new Promise(resolve => setTimeout(resolve, 1100))
  // Questions have no picture and that of the first answer is gone, so only the last message still
  // shows one.
  expect(messageLists.text.map(({ avatar }) => avatar)).toEqual([undefined, undefined, undefined, 'thinking'])
  handleAbortStream()
  // Checked without waiting: stopping marks the message at once, and only the one being written.
  expect(messageLists.text.map(({ isAborted = false }) => isAborted)).toEqual([false, false, false, true])
})

test('whoever isn’t signed in any more reads so', async () => {
  app.host.expire(credential())
  handleSendMessage({ text: '你好' })
  await free()
  expect([app.toasts, credential()]).toEqual([[expect.stringContaining('请重新登录')], ''])
})

// An empty reply has to outlast the repeated attempts, hence one more than patience.times. Code
// 51002 is told in the app's own words, not in the host's 够了.
test.each([
  ['the host goes away before the first word', { cut: 1 }, '网络连接失败'],
  ['it ends without a word', { answer: { body: '' }, times: patience.times + 1 }, '网络连接失败'],
  [
    'it says no',
    { answer: { body: { code: 51002, error_code: 51002, msg: '够了' } } },
    '今日提问次数已达上限，请明天再试',
  ],
  ['it is broken', { answer: { status: 502, body: 'Bad Gateway' } }, '网络连接失败'],
])('%s: the input is free, the reason is read, and the question can be sent again', async (_, fault, text) => {
  // The fault is spread last, so its own times replaces the 1.
  app.host.faults.add({ path: ASK, times: 1, ...fault })
  handleSendMessage({ text: '你好' })
  await free()
  expect(app.toasts).toEqual([text])
  expect(messageLists.text).toMatchObject([{ content: '你好', sendFailed: true }])
  handleRetryMessage(messageLists.text[0]!)
  await write('喵', undefined)
  await free()
  // Two messages, not three: the retry takes up the failed question instead of adding another.
  expect(chat()).toEqual(['你好', '喵'])
})

test('a photo goes along, and again when the host has it already but never answered', async () => {
  // The path is relative, so the tests have to run from the folder that contains app.
  const photo = keepFile(new Blob([await readFile('app/public/static/images/cat_happy.png')], { type: 'image/png' }))
  app.host.faults.add({ path: ASK, times: 1, cut: 2 })
  handleSendMessage({ text: '这是什么', image: photo })
  await free()
  expect(messageLists.text).toMatchObject([{ sendFailed: true, isUploading: false }])
  // With the local file gone, the retry can't read the photo again and the message must end up
  // with an address on the web.
  dropFile(photo)
  handleRetryMessage(messageLists.text[0]!)
  await write('猫', undefined)
  await free()
  expect(messageLists.text).toMatchObject([
    { content: '这是什么', imageUrl: expect.stringMatching(/^http.*png$/) },
    { content: '猫' },
  ])

  // One byte above MAX_IMAGE_SIZE, 5,242,881 in all, and refused before anything is sent.
  const huge = keepFile(new Blob([new Uint8Array(5 * 1024 * 1024 + 1)], { type: 'image/png' }))
  expect(handleSendMessage({ text: '', image: huge })).toBe(false)
  expect(app.toasts.at(-1)).toBe('图片大小超出限制（最大5MB）')
})

test('what was read stays when the rest gets lost', async () => {
  app.host.faults.add({ path: ASK, times: 1, cut: 2 })
  handleSendMessage({ text: '你好' })
  await write('喵，')
  await free()
  // Unlike a failure before the first word, the part that arrived stays as an answer, and the
  // toast tells of the loss.
  expect([chat(), app.toasts]).toEqual([['你好', '喵，'], ['网络连接失败']])
})

test('nothing of an answer reaches the next account', async () => {
  handleSendMessage({ text: '布丁的秘密' })
  await write('秘')
  await expect.poll(() => chat()[1]).toBeTruthy()
  switchAccount(app.host.signUp('13900139000'))
  // Free at once, without polling: the next account doesn't wait for the old answer to end.
  expect(conversation.isProcessing).toBe(false)
  await expect.poll(() => bits.length).toBeFalsy()
  handleSendMessage({ text: '你好' })
  await write('喵', undefined)
  await free()
  expect(chat()).toEqual(['你好', '喵'])
})

test('a line says what it is, and keeps its blanks', () => {
  // The "data: " in front is optional and a carriage return at the end is dropped, but blanks
  // around the text stay. Unreadable data leaves COMPLETE with an empty object, while a
  // PICURL_LIST like that is ignored, as is a line without a tag.
  expect(['data: [RESP]- ', '[RESP] 猫粮\r', '[COMPLETE]?', '[PICURL_LIST]?', '[DONE]', '喵'].map(parseLine)).toEqual([
    { type: 'RESP', data: '- ' },
    { type: 'RESP', data: ' 猫粮' },
    { type: 'COMPLETE', data: {} },
    undefined,
    { type: 'DONE' },
    undefined,
  ])
  // The decoder remembers between pieces. The backslash after 一 is held back until n makes it a
  // line break; the \r after 二 waits too, so that with the following \n it gives one break, not
  // two. The last backslash is still held.
  const decode = textPieces()
  expect(['一\\', 'n二\\r', '\\n三\\r四\\'].map(decode)).toEqual(['一', '\n二', '\n三\n四'])
})
