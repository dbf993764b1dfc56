/*
 * Tests messaging against a test host without a live connection. What needs one must fail with its
 * reason, while notices and synced messages that are handed in directly must end up in the stores.
 * Each test starts with the same phone number in storage. The stores and the event bus are shared
 * by the modules under test, so the hooks below matter to what the next test sees.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { accountOf } from '../../../../host/account/accounts'
import { storage } from '../../../platform/storage'
import { useTestApp } from '../../../testing'
import { getConvsCommonMsg } from '../conversationList'
import { generateClientMessageId } from '../checks/ids'
import { serviceEvents } from '../events/serviceEvents'
import { getConversationList, saveConversationList } from '../../store/conversations'
import { getMessages, saveMessages } from '../../store/messages'
import { createConversation, disconnect, initializeCustomerService } from './connection'
import { createMQTTPayload } from './messageHandler'
import { onMQTTMessage } from './notices'
import { getChatHistory, retryMessage, sendMessage, submitUserReview } from './sending'
import { syncMessageHistory, syncNewMessages } from './sync'

const app = useTestApp()
beforeEach(() => storage.set('im_user_phone_number', '13800138000'))
afterEach(() => {
  // Cleared first, so the conversation_ended that disconnect() tells reaches no listener of the
  // finished test.
  serviceEvents.clear()
  disconnect()
})

const NOT_LIVE = '当前版本暂不支持客服/IM实时消息'
const ids = () => getConversationList().map(row => row.conversation_id)

test('whatever would need a live connection says why it can’t be done, and changes nothing', async () => {
  saveConversationList([{ conversation_id: 'c1', shop_id: '7' }])
  const before = JSON.stringify(getConversationList())
  const heard = vi.fn<() => void>()
  serviceEvents.on('message_received', heard)
  // Pairs of a call and a part of its error message. The third text has 499 characters, but its &
  // is escaped to &amp;, which makes 503 and breaks the limit of 500.
  const tries: [() => Promise<unknown>, string][] = [
    [() => sendMessage('在吗'), NOT_LIVE],
    [() => sendMessage(' '), '消息内容验证失败: 长度必须在1-500之间'],
    [() => sendMessage(`&${'喵'.repeat(498)}`), '消息内容验证失败: 长度必须在1-500之间'],
    [() => retryMessage({ status: 'failed', text: '在吗' }), NOT_LIVE],
    [() => retryMessage({ status: 'sent', text: '在吗' }), '无效的重试消息'],
    [() => getChatHistory('c1'), '此接口已过时，请使用 get_im_history_sync 接口'],
    [() => getChatHistory('c2'), '无法确定店铺ID，无法获取聊天历史'],
    [() => initializeCustomerService({}, '7'), `获取MQTT基本信息失败: ${NOT_LIVE}`],
    [() => createConversation('7'), `获取会话信息失败: ${NOT_LIVE}`],
    [() => submitUserReview({ conversation_id: 'c1', assignment_id: '' }), '分配ID不能为空'],
  ]
  for (const [attempt, text] of tries) await expect(attempt()).rejects.toThrow(text)
  // Compared as text taken beforehand, so a change made in place would show as well.
  expect(JSON.stringify(getConversationList())).toBe(before)
  expect(heard).not.toHaveBeenCalled()
})

test('the host tells of nobody’s conversations but the asker’s own', async () => {
  app.host.signUp('13900139000')
  for (const [id, phone] of [
    ['c1', '13800138000'],
    ['c2', '13900139000'],
  ] as const)
    app.host.db.run(
      'INSERT INTO shop_conversation VALUES (?, ?, ?)',
      id,
      accountOf(app.host.db, app.host.now, phone).id,
      '7',
    )
  // c2 belongs to the other account and c3 to nobody. Both are left out of the answer instead of
  // failing the whole request.
  expect(await getConvsCommonMsg(['c1', 'c2', 'c3'])).toEqual({ c1: '7' })
})

test('what a shop writes arrives once, and reads as it was written', async () => {
  const said = { text: '5 < 6 & "好"', senderId: '7' }
  const { content } = createMQTTPayload({ ...said, clientMessageId: generateClientMessageId() })
  expect(content).toBe('5 &lt; 6 &amp; &quot;好&quot;')
  const pictures = ['https://shop.example/a.png', 'shops/b.png']
  const message = { message_id: 3, content, sender_role: 'seller', msg_time_ms: 50, pic_url_list: pictures }
  // Keeps the rest of the real answer and puts one message in for c1.
  const sync = async () => ({ ...(await syncMessageHistory()), convidMsgs: { c1: [message] } })
  await syncNewMessages('c1', sync)
  // The same message_id again: unread must stay at 1 and the message must be stored once.
  await syncNewMessages('c1', sync)
  expect(getConversationList()).toMatchObject([{ last_msg: said.text, last_msg_at_ms: 50, unread_for_buyer: 1 }])
  // A full address stays as it is, and a relative path is put under the host's /cdn/.
  const addresses = [pictures[0], `${app.host.url}/cdn/shops/b.png`]
  expect(getMessages('c1')).toMatchObject([{ text: said.text, sender: '客服', pic_url_list: addresses }])
})

test('whoever answers for a shop takes over what was said to it, and nothing of another', () => {
  const fill = () => {
    for (const [id, shop_id] of [
      ['101', '7'],
      ['102', '8'],
      ['103', ''],
    ] as const) {
      // 103 has no shop in its row, but its message names shop 7, so it can be matched through the
      // message alone.
      saveConversationList([{ conversation_id: id, shop_id }])
      saveMessages(id, [{ id: `m${id}`, shop_id: id === '103' ? '7' : shop_id }])
    }
  }
  fill()
  const notice = { source_type: 'assign', conv_id: 'new', agent_name: '小毛' }
  onMQTTMessage('', JSON.stringify(notice))
  // This notice names no shop, so nothing is taken over: the three rows stay and new holds just
  // its greeting.
  expect(ids().sort()).toEqual(['101', '102', '103', 'new'])
  expect(getMessages('new').map(({ text }) => text)).toEqual(['客服 小毛 已接入，将为您提供服务'])

  // Given as an object this time, and with the number 7 where the rows hold '7': both forms must
  // be understood.
  onMQTTMessage('', { ...notice, conv_id: 'newer', shop_id: 7 })
  // 101 went by its row and 103 by its message. 102 belongs to shop 8, and new has no known shop,
  // so both stay.
  expect(ids().sort()).toEqual(['102', 'new', 'newer'])
  expect(getMessages('newer').map(({ id }) => id)).toEqual(expect.arrayContaining(['m101', 'm103']))
})

test('a notice that comes again is told once, and one that can’t be read is no matter', () => {
  const heard = vi.fn<(told: unknown) => void>()
  for (const event of ['review_requested', 'conversation_ended', 'error_occurred'] as const)
    serviceEvents.on(event, heard)
  const notice = { source_type: 'complete', conv_id: 'c1', need_review: '1', assignment_id: 'a1' }
  for (const told of [notice, notice, { ...notice, type: 'heartbeat' }]) onMQTTMessage('', told)
  // One listener counts for all three events. The first notice brings both calls; its repeat and
  // the heartbeat add none.
  expect(heard).toHaveBeenCalledTimes(2)
  expect(getConversationList()[0]!.last_msg).toBe('客服已结束本次咨询，请为本次服务进行评价')
  onMQTTMessage('', '<html>')
  // Text that isn't JSON ends as an error_occurred event and doesn't throw at the caller.
  expect(heard.mock.lastCall).toMatchObject([{ code: 9999 }])
})

test('no two messages get the same id, however fast they are written', () => {
  const given = Array.from({ length: 5000 }, generateClientMessageId)
  // Made in a tight loop, so many fall within the same millisecond and the clock alone couldn't
  // tell them apart.
  expect(new Set(given).size).toBe(5000)
  // Beyond the safe integers, neighbouring ids could round to the same number.
  expect(Number.isSafeInteger(given.at(-1))).toBe(true)
})
