import { expect, test } from 'vitest'
import { unanswered, useTestApp } from '../../testing'
import { allWritten, isWriting, write } from './keeper'
import { apiPost } from '../requests/client'
import { credential, switchAccount } from '../session/session'

const app = useTestApp()
const CREATE = '/account_sys/create_family'
const families = async () => {
  const { family_msg_list } = await apiPost('/account_sys/search_family', {})
  return family_msg_list.map(family => family.family_name)
}

test('what was begun is finished for whoever began it, whatever account opens meanwhile', async () => {
  const mine = credential()
  app.host.faults.add({ path: CREATE, delay: 50, times: 1 }, { path: CREATE, loseAnswer: true, times: 1 })
  const creating = write(CREATE, { family_name: '布丁家' })
  switchAccount(app.host.signUp('13700137000'))
  expect(isWriting()).toBe(true)
  expect(await allWritten(1)).toBe(false)
  expect(await allWritten(5000)).toBe(true)
  expect(await creating).toMatchObject({ code: 200 })
  expect(await families()).toEqual([])
  switchAccount(mine)
  expect(await families()).toEqual(['布丁家'])
})

test('saved once more after every answer got lost, it is still the first', async () => {
  app.host.faults.add(unanswered(CREATE))
  const create = () => write(CREATE, { family_name: '布丁家' })
  await expect(create()).rejects.toMatchObject({ kind: 'network' })
  await expect(create()).resolves.toMatchObject({ code: 200 })
  // Answered, the next is another one.
  await expect(create()).rejects.toThrow('当前用户只能创建 1 个家庭')
  expect(await families()).toEqual(['布丁家'])
})

test('what was changed back meanwhile isn’t taken for the same', async () => {
  const remind = (open_ornot: '0' | '1') =>
    write('/account_sys/open_remind', { remind_func: 'item_remind', open_ornot })
  app.host.faults.add(unanswered('/account_sys/open_remind'))
  await expect(remind('1')).rejects.toThrow()
  await remind('0')
  await remind('1')
  const { check_result } = await apiPost('/account_sys/check_remind_open', { remind_func: 'item_remind' })
  expect(check_result).toBe(1)
})
