/*
 * Plays consultations through against the test host, whose model repeats the question, so that an
 * answer shows what it belongs to. Most tests start from twoConsultations and go on with ask,
 * which returns only when the answer is complete. Faults delay, refuse or cut off single requests,
 * to bring about the moments in which two decisions overlap. The table at the end checks the days
 * of a report without any of this.
 */
import { expect, test } from 'vitest'
import { modals } from '../../platform/notices'
import { useTestApp } from '../../testing'
import { conversation, messageLists } from '../conversation'
import { handleModeChange } from '../modes'
import { handleSendMessage } from '../sending'
import {
  beginConsultation,
  closeConsultationHistory,
  consultation,
  conversations,
  loadMoreConsultationHistory,
  openConsultationHistory,
  removeConsultation,
  selectConsultation,
  startNewConsultation,
} from './consultation'
import { whyNotReport } from './reportDays'

const app = useTestApp({
  async *model([...messages]) {
    // JSON.stringify puts the quotes around the text: 咳嗽 is answered with 关于"咳嗽".
    yield `关于${JSON.stringify(messages.at(-1)!.content)}`
  },
})
const said = () => messageLists.consultation.map(message => message.content)
const named = (name: string) => conversations.value.find(conv => conv.conv_name === name)!
const HISTORY = '/voveruzore_cat/get_consultation_history'
const broken = { body: { code: 400, error_code: 400, msg: '稍后再试' } }

async function ask(text: string) {
  expect(handleSendMessage({ text })).toBe(true)
  await expect.poll(() => conversation.isProcessing).toBe(false)
}
/** Two consultations of one pet; the second is open. */
async function twoConsultations() {
  const { new_petid } = await app.host.post(
    '/account_sys/regist_pet',
    { petname: '布丁', gender: '女' },
    app.host.signUp(),
  )
  const session = { petid: String(new_petid), petname: '布丁', hpStartDate: '', hpEndDate: '' }
  handleModeChange('consultation')
  // A new account has no consultation to go on with, so the set-up begins with the pet.
  await expect.poll(() => consultation.setupStep).toBe(1)
  // Without a consultation there is nothing the question could belong to, so it is refused.
  expect(handleSendMessage({ text: '没有宠物' })).toBe(false)
  for (const text of ['咳嗽', '掉毛']) {
    beginConsultation(session)
    await ask(text)
  }
  // The list is reloaded after a first answer without anyone waiting for it, so it can lag behind
  // ask.
  await expect.poll(() => conversations.value.length).toBe(2)
  return session
}
async function remove(name: string) {
  const removed = removeConsultation(named(name))
  // The removal waits for this question, so awaiting it before the answer would never end.
  await expect.poll(() => modals.length).toBeTruthy()
  modals[0]!.answer(true)
  // The row goes as soon as the deletion is on its way. The promise returned below settles only
  // after the host has replied.
  await expect.poll(() => named(name)).toBeFalsy()
  return removed
}

test('a question goes on in the consultation that is open, which changes only once the other one is there', async () => {
  await twoConsultations()
  await ask('还在掉')
  expect(said()).toEqual(['掉毛', '关于"掉毛"', '还在掉', '关于"还在掉"'])

  // The reading of 咳嗽 fails, so 掉毛 has to stay open and the history in sight.
  app.host.faults.add({ path: HISTORY, times: 1, answer: broken })
  openConsultationHistory()
  await selectConsultation(named('咳嗽'))
  expect([consultation.session?.convName, said()[0], consultation.historyVisible]).toEqual(['掉毛', '掉毛', true])

  // The one that was chosen last wins, however long the other takes.
  let goOn!: () => void
  const until = new Promise<void>(resolve => (goOn = resolve))
  app.host.faults.add({ path: HISTORY, times: 1, until })
  const first = selectConsultation(named('咳嗽'))
  // Beginning a new one clears the mark that the pending selection compares, so its late reply is
  // dropped.
  beginConsultation({ petid: '1', petname: '年糕', hpStartDate: '', hpEndDate: '' })
  goOn()
  await first
  expect([consultation.session?.petname, said()]).toEqual(['年糕', []])
})

test('a deleted consultation leaves its place to the next, and gets it back when the host refuses', async () => {
  await twoConsultations()
  let refuse!: () => void
  const until = new Promise<void>(resolve => (refuse = resolve))
  const path = '/voveruzore_cat/delete_consultation'
  app.host.faults.add({ path, times: 1, until, answer: broken })
  openConsultationHistory()
  const removed = remove('掉毛')
  await expect.poll(() => conversations.value.length).toBe(1)
  // The deleted one stays on the page behind the history; only closing the history opens the next.
  expect(said()).toEqual(['掉毛', '关于"掉毛"'])
  closeConsultationHistory()
  await expect.poll(() => said()[0]).toBe('咳嗽')
  // The refusal comes after 咳嗽 has taken the place, so both the row and the messages must return.
  refuse()
  await removed
  expect([said()[0], conversations.value.map(conv => conv.conv_name), app.toasts.at(-1)]).toEqual([
    '掉毛',
    ['掉毛', '咳嗽'],
    '稍后再试',
  ])

  openConsultationHistory()
  await remove('咳嗽')
  await remove('掉毛')
  // Nobody comes back to it from a new one, either.
  startNewConsultation()
  // With both gone, closing the history finds no successor and empties the page before the set-up
  // starts.
  expect([consultation.session, said(), consultation.setupStep]).toEqual([undefined, [], 1])
})

test('after an answer that broke off, the first one too, it is still the same consultation', async () => {
  beginConsultation(await twoConsultations())
  app.host.faults.add({ path: '/voveruzore_cat/doctor_cat_consultation', times: 1, cut: 2 })
  await ask('打喷嚏')
  await ask('又打了')
  await expect.poll(() => conversations.value.length).toBeGreaterThan(2)
  // Three are the two from before and this one: a second question without the number from the
  // first would have made a fourth.
  expect([conversations.value.length, said()]).toEqual([3, ['打喷嚏', '关于"打喷嚏"', '又打了', '关于"又打了"']])
})

test('what was said long ago comes in before the rest, once', async () => {
  await twoConsultations()
  for (let time = 1; time <= 11; time++) await ask(`第${time}次`)
  const all = said()
  // Going away and back makes the page read 掉毛 from the host again.
  await selectConsultation(named('咳嗽'))
  await selectConsultation(named('掉毛'))
  // Twelve questions with their answers make 24 messages. The first page brings 20, which leaves 4
  // for the next.
  expect(said()).toEqual(all.slice(-20))
  // The second call finds the first still loading and returns, otherwise the 4 would stand there
  // twice.
  await Promise.all([loadMoreConsultationHistory(), loadMoreConsultationHistory()])
  expect(said()).toEqual(all)
})

// Three months after 2026-01-01 is 2026-04-01, which is still allowed; one day more is not. Days
// in the wrong order get the same words as too long a range.
test.each([
  ['2026-01-01', '2026-04-01', undefined],
  ['2026-01-01', '2026-04-02', '日期区间不能超过3个月'],
  ['2026-04-02', '2026-04-01', '日期区间不能超过3个月'],
  ['', '2026-04-01', '请选择日期区间'],
])('a report from %s to %s', (start, end, refusal) => expect(whyNotReport(start, end)).toBe(refusal))
