/*
 * Follows rows and messages through the store: how late answers are joined, how a long list is
 * trimmed, and how things kept under "unknown" move to a phone number. Each test goes through the
 * public functions and reads the result back from storage.
 */
import { expect, test } from 'vitest'
import { storage } from '../../platform/storage'
import { useTestApp } from '../../testing'
import { refreshPhoneNumber } from './claim'
import {
  clearUnreadCount,
  getConversationList,
  saveConversationList,
  updateConversationWithMessage,
} from './conversations'
import { getMessages, markAllAsRead, saveMessages } from './messages'
import { getOfflineMessages, saveOfflineMessage } from '../unused/offlineMessages'

useTestApp()

test('a row learns what is new and forgets nothing', () => {
  const row = {
    conversation_id: 'c1',
    shop_name: '毛球粮铺',
    last_msg: '在的',
    last_msg_at_ms: 20,
    unread_for_buyer: 3,
  }
  saveConversationList([row, { conversation_id: 'c2', last_msg_at_ms: 30 }])
  // Zero unread now holds until a message newer than 20 arrives, so the late row with time 10
  // can't bring the 3 back.
  clearUnreadCount('c1')
  // An older answer of the host comes late.
  saveConversationList([{ ...row, shop_name: '', shop_id: '7', last_msg: '您好', last_msg_at_ms: 10 }])
  expect(getConversationList()).toEqual([
    { conversation_id: 'c2', last_msg_at_ms: 30 },
    { ...row, shop_id: '7', unread_for_buyer: 0 },
  ])
  // 40 is newer than 20, so the text is taken and the count goes from 0 to 1.
  updateConversationWithMessage('c1', { text: '发货了', sender_role: 'shop', msg_time_ms: 40 })
  expect(getConversationList()[0]).toMatchObject({ shop_name: '毛球粮铺', last_msg: '发货了', unread_for_buyer: 1 })
})

test('a message stands once under each of its ids, in the order of time, and the newest thousand stay', () => {
  saveMessages('c1', [{ message_id: 5, text: '一' }])
  // "5" joins the 5 saved before and gives it a time, which puts it after the message of time 1.
  saveMessages('c1', [
    { message_id: '5', msg_time_ms: '2000', status: 'sent' },
    { text: '二', msg_time_ms: 1 },
  ])
  expect(getMessages('c1').map(({ text }) => text)).toEqual(['二', '一'])
  // These make 1002 in all. The two oldest go, those of times 1 and 1000, and "5" with its 2000
  // ends up last, at offset 999.
  saveMessages(
    'c1',
    Array.from({ length: 1000 }, (_, place) => ({ id: `m${place}`, sender_role: 'shop', msg_time_ms: 1000 + place })),
  )
  markAllAsRead('c1')
  expect([getMessages('c1').length, getMessages('c1', { limit: 1, offset: 999 })[0]]).toMatchObject([
    1000,
    { message_id: '5', status: 'read' },
  ])
})

test('what was kept before the phone number was known goes to its person', async () => {
  storage.remove('im_user_phone_number')
  saveMessages('c1', [{ id: 1, msg_time_ms: 1 }])
  saveOfflineMessage('c1', { client_message_id: 2, text: '还没发出去' })
  saveOfflineMessage('c1', { client_message_id: 2 })
  // Written under its full key, since `saveMessages` would still use "unknown" here.
  storage.set('im_messages_13800138000_c1', [{ id: 3, msg_time_ms: 3 }])
  await refreshPhoneNumber()
  expect(getMessages('c1').map(({ id }) => id)).toEqual([1, 3])
  expect(getOfflineMessages('c1')).toMatchObject([{ text: '还没发出去', retry_count: 0 }])
  expect(storage.keys().join()).not.toContain('unknown')
})
