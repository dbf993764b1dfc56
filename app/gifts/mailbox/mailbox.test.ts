/*
 * Runs the mailbox against the test app's host, with letters that `receive` puts straight into its
 * database. `useMailbox` loads them in pages, and reading, removing and claiming change both the
 * host and the loaded rows. The unread count follows those rows. Two mailboxes side by side play
 * two phones of one account.
 */
import { expect, test } from 'vitest'
import { sendMail } from '../../../host/mail'
import { useTestApp } from '../../testing'
import { unreadMails } from './unread'
import { holdsGift, useMailbox } from './useMailbox'

const app = useTestApp()

/** So many letters and no others, the first one the oldest; some with biscuits. */
function receive(count: number, coins = 0) {
  app.host.db.run('DELETE FROM mail')
  // Takes whichever account comes first, so call `receive` before a second one signs up.
  const { account_id } = app.host.db.get<{ account_id: number }>('SELECT id AS account_id FROM account')!
  for (let number = 1; number <= count; number++)
    sendMail(app.host.db, app.host.now, account_id, { title: `第${number}封`, content: '喵', sender: 'Tabiro', coins })
}
/**
 * Counts payments to all accounts, so a gift paid twice would show as an extra entry.
 */
const paid = () => app.host.db.all<{ coins: number }>('SELECT coins FROM mail_reward').map(({ coins }) => coins)
const titles = ({ mails }: ReturnType<typeof useMailbox>) => mails.rows.value.map(({ title }) => title)

test('letters that are read and deleted between two pages make none come twice, and none stay away', async () => {
  receive(45)
  const box = useMailbox()
  await box.mails.reload()
  const [first, second] = box.mails.rows.value
  await box.read([first!])
  // Removes 第44封 and 第26封, the last of the first 20. The next page is asked for from that last
  // letter, which is gone by then.
  await box.remove([second!, box.mails.rows.value.at(-1)!])
  await box.mails.loadMore()
  await box.mails.loadMore()
  expect(box.mails.finished.value).toBe(true)
  expect(titles(box)).toEqual(
    Array.from({ length: 45 }, (_, at) => `第${45 - at}封`).filter((_, at) => at !== 1 && at !== 19),
  )
  // 45 letters less two removed and one read.
  expect(unreadMails.value).toBe(42)
})

test('no gift is denied that wasn’t looked for: not before an answer, nor after a failure, nor on a later page', async () => {
  receive(21, 30)
  // Only the oldest letter keeps its biscuits. As number 21 it stands alone on the second page.
  app.host.db.run(`UPDATE mail SET coins = 0 WHERE title != '第1封'`)
  const { mails } = useMailbox()
  app.host.faults.add({ path: '/account_sys/get_user_mails', answer: { status: 500, body: '' } })
  // Not awaited, so that `seek` starts before there is any answer.
  void mails.reload()
  await expect(mails.seek(holdsGift)).rejects.toThrow()
  app.host.faults.clear()
  expect((await mails.seek(holdsGift)).map(({ title }) => title)).toEqual(['第1封'])
  expect(await mails.seek(({ status }) => status === 2)).toEqual([])
})

test('what the host can’t be told is unread again', async () => {
  receive(2)
  const box = useMailbox()
  await box.mails.reload()
  app.host.faults.add({ path: '/account_sys/read_user_mails', answer: { body: { code: 500, status: 'FAILED' } } })
  const reading = box.read(box.mails.rows.value.slice(0, 1))
  // Vue runs the watcher that counts only after this synchronous stretch, so 2 is still the count
  // from the reload.
  expect(unreadMails.value).toBe(2)
  await expect(reading).rejects.toThrow()
  expect(box.mails.rows.value.map(({ status }) => status)).toEqual([0, 0])
})

test('biscuits are paid once, from two phones and after a lost answer, and stay when their letter goes', async () => {
  receive(2, 30)
  const [here, there] = [useMailbox(), useMailbox()]
  await Promise.all([here.mails.reload(), there.mails.reload()])
  const letters = here.mails.rows.value
  app.host.faults.add({ path: '/account_sys/get_reward_user_mails', loseAnswer: true, times: 1 })
  const won = await Promise.all([here.claim(letters), there.claim(there.mails.rows.value)])
  // Two phones with two letters each get four answers, though only two payments are made: a
  // repeated claim is told 'ok' again.
  expect(won.flat()).toEqual([1, 2, 3, 4].map(() => ({ coins: 30 })))
  // Read late: it stays taken.
  await app.host.post('/account_sys/read_user_mails', { mail_id_list: [letters[0]!.mail_id] }, app.host.signUp())
  await here.mails.reload()
  expect(here.mails.rows.value.map(({ status }) => status)).toEqual([2, 2])

  await here.remove(here.mails.rows.value)
  expect(await there.claim(letters)).toHaveLength(2)
  expect(paid()).toEqual([30, 30])
  const other = app.host.signUp('13900139000')
  const mail_id_list = [letters[0]!.mail_id]
  const { success_reward } = await app.host.post('/account_sys/get_reward_user_mails', { mail_id_list }, other)
  // A refusal comes in the same field as 'ok', so `claim` takes any other text for a failure.
  expect(Object.values(success_reward)).toEqual([{ coins: '邮件不存在或已被删除' }])
})
