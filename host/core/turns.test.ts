import { setTimeout as sleep } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { takeTurns } from './turns'

test('whoever asks for little waits for one thought of whoever asks for much', async () => {
  const inTurn = takeTurns()
  const done: string[] = []
  const think = (who: string, milliseconds: number) =>
    inTurn(who, () => {
      for (const end = performance.now() + milliseconds; performance.now() < end;);
      done.push(who)
    })
  const much = Array.from({ length: 30 }, () => think('much', 5))
  await Promise.all([think('little', 1), think('little', 1)])
  expect(done.length).toBeLessThan(6)
  await sleep(30)
  await think('another', 1)
  expect(done.length).toBeLessThan(20)
  await Promise.all(much)
})

test('what waits for something slow holds up only more of the same person’s', async () => {
  const inTurn = takeTurns()
  let end = () => {}
  const slow = new Promise<void>(resolve => (end = resolve))
  const waiting = Array.from({ length: 2 }, () => inTurn('one', () => slow))
  let third = false
  waiting.push(inTurn('one', async () => void (third = true)))
  expect(await inTurn('other', () => 'answer')).toBe('answer')
  expect(third).toBe(false)
  end()
  await Promise.all(waiting)
  expect(third).toBe(true)
  await expect(inTurn('one', () => Promise.reject(new Error('no')))).rejects.toThrow('no')
  expect(await inTurn('one', () => 'again')).toBe('again')
})
