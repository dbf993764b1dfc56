import { expect, test } from 'vitest'
import { switchAccount } from '../../core/session/session'
import { useTestApp } from '../../testing'
import { messageLists } from '../conversation'
import { sendStorageMessage, storing } from './storing'

const app = useTestApp()

test('what one person bought is never proposed to the next who signs in', async () => {
  const sent = sendStorageMessage('两袋猫粮')
  switchAccount(app.host.signUp('13900139000'))
  await sent
  expect(storing.showStorageInsertPanel).toBe(false)
  await sendStorageMessage('两袋猫粮')
  expect(storing.showStorageInsertPanel).toBe(true)
})

test('where nothing is found, zor says what that means', async () => {
  await sendStorageMessage('有没有什么快过期的')
  expect(messageLists.storage.at(-1)).toMatchObject({ content: '家里的东西一个月内都不会过期。' })
})
