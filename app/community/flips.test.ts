import { expect, test } from 'vitest'
import { createFlips } from './flips'

test('an answer that was on its way when the user tapped turns nothing back', async () => {
  const likes = createFlips()
  const asked = performance.now()
  let answer = () => {}
  const turned = likes.turn('7', true, () => new Promise<void>(resolve => (answer = resolve)))
  likes.learn(['7'], asked)
  expect(likes.isOn('7', false)).toBe(true)
  // A second tap meanwhile does nothing.
  await likes.turn('7', false, () => Promise.reject(new Error('asked twice')))
  answer()
  await turned
  likes.learn(['7'], asked)
  expect(likes.isOn('7', false)).toBe(true)
  // Taken back on another phone since.
  await new Promise(resolve => setTimeout(resolve, 5))
  likes.learn(['7'], performance.now())
  expect(likes.isOn('7', false)).toBe(false)
})

test('what is refused stands as it stood before, also where it had just been turned', async () => {
  const likes = createFlips()
  const refuse = () => Promise.reject(new Error('稍后再试'))
  await expect(likes.turn('7', true, refuse)).rejects.toThrow('稍后再试')
  expect(likes.isOn('7', false)).toBe(false)
  await likes.turn('7', true, () => Promise.resolve())
  await expect(likes.turn('7', false, refuse)).rejects.toThrow('稍后再试')
  expect(likes.isOn('7', false)).toBe(true)
})
