import { expect, test } from 'vitest'
import { accountOf } from '../../../host/account/accounts'
import { credential, switchAccount } from '../../core/session/session'
import { unanswered, useTestApp } from '../../testing'
import { applyCheckpointList } from './checkpoint'
import { communityDmStore as store } from './communityDmStore'
import { keyOf } from './mailbox'

const app = useTestApp()

function person(phonenumber: string) {
  const token = app.host.signUp(phonenumber)
  return { token, id: accountOf(app.host.db, app.host.now, phonenumber).unique_random_id }
}
const hear = () => store.fetchCheckpointOnce({ force: true })
const write = (by: ReturnType<typeof person>, to: string, text: string) =>
  app.host.post('/community/send_dm', { unique_id: by.id, target_unique_id: to, text, pic_url_list: [] }, by.token)
const texts = (peer: string) => store.getMessagesForPeer(peer).map(({ text }) => text)

test('what was written and read on one phone is so on the other', async () => {
  const [me, friend] = [person('13800138000'), person('13900139000')]
  await write(friend, me.id, '在吗')
  await write(friend, me.id, '看图')
  await hear()
  expect(store.getSession(friend.id)).toMatchObject({ unread_count: 2, last_preview: '看图' })
  await store.callDmRead(me.id, friend.id)
  await store.sendOutgoing(me.id, friend.id, 'a', '在的')
  await write(friend, me.id, '还在吗')

  // Another phone begins with nothing.
  const phone = credential()
  switchAccount()
  switchAccount(phone)
  expect(store.getSnapshot().sessions).toEqual([])
  await hear()
  expect(texts(friend.id)).toEqual(['在吗', '看图', '在的', '还在吗'])
  expect(store.getSnapshot()).toMatchObject({ dmUnread: 1, totalUnread: 1 })
})

test('a new phone hears of years, in pieces that let others have their turn', async () => {
  const [me, friend] = [person('13800138000'), person('13900139000')]
  await write(friend, me.id, '很久以前')
  const [account, actor] = ['13800138000', '13900139000'].map(number => accountOf(app.host.db, app.host.now, number).id)
  for (let id = 0; id < 1200; id++)
    app.host.db.run(
      `INSERT INTO community_event (account_id, actor_id, type, payload, create_ts) VALUES (?, ?, 'new_feed_like', '{}', 1)`,
      account!,
      actor!,
    )
  await write(friend, me.id, '刚刚')
  const checkpoint = '/community/update_personal_checkpoint'
  const first = await app.host.post(checkpoint, {}, me.token)
  expect(first.checkpoint_list.length).toBeLessThan(1000)
  await hear()
  expect(texts(friend.id)).toEqual(['很久以前', '刚刚'])
})

test('a message whose answer got lost stands once, also when it is sent again', async () => {
  const [me, friend] = [person('13800138000'), person('13900139000')]
  app.host.faults.add(unanswered('/community/send_dm'))
  const sending = store.sendOutgoing(me.id, friend.id, 'a', '周六见')
  expect(texts(friend.id)).toEqual(['周六见'])
  await expect(sending).rejects.toThrow()
  expect(texts(friend.id)).toEqual([])
  await store.sendOutgoing(me.id, friend.id, 'a', '周六见')
  await hear()
  expect(texts(friend.id)).toEqual(['周六见'])
})

test('what is told twice counts once, and a host that rests is left alone', async () => {
  const dm = (id: number, more = {}) => ({
    checkpoint: String(id),
    create_ts: 1000 + id,
    receive_msg: { new_dm: { user_unique_id: '7', text: `${id}`, message_id: `m${id}`, ...more } as never },
  })
  const read = { checkpoint: '2', create_ts: 1002, receive_msg: { dm_read: { target_unique_id: '7' } as never } }
  const like = { user_unique_id: '7', user_nickname: '花卷', feed_id: '3', create_ts: 5 }
  const liked = { checkpoint: '4', create_ts: 5, receive_msg: { new_feed_like: like as never, strange: {} } }
  const told = [liked, dm(3), read, dm(1)]
  applyCheckpointList(told)
  applyCheckpointList(told)
  const { sessions, notifyUnread, notifyList } = store.getSnapshot()
  expect(sessions).toMatchObject([{ unread_count: 1, last_preview: '3' }])
  expect(notifyUnread).toEqual({ likeCollect: 1, follow: 0, commentAt: 1 })
  expect(notifyList.map(({ title }) => title).sort()).toEqual(['暂未支持的互动类型', '花卷 赞了你的动态'])
  store.markNotifyCategorySeen('likeCollect')
  expect(store.getSnapshot().notifyUnread.likeCollect).toBe(0)
  expect(keyOf(store.getMessagesForPeer('7')[0]!)).toBe('m1')

  const [me, friend] = [person('13800138000'), person('13900139000')]
  await write(friend, me.id, '在吗')
  app.host.faults.add({ path: '/community/update_personal_checkpoint', answer: { status: 500, body: {} }, times: 3 })
  for (let times = 0; times < 3; times++) await hear()
  await hear()
  expect(store.getSession(friend.id)).toBeNull()
  // But not by whoever pulls.
  await store.refresh()
  expect(store.getSession(friend.id)).toMatchObject({ unread_count: 1 })
})
