/*
 * Checks whom whomIn picks for an exclusion, a sex with a count, a bare count that stays open, and
 * owners who speak of themselves.
 */
import { expect, test } from 'vitest'
import { whomIn } from './pets'

const pets = [
  { petname: '布丁', gender: '女' },
  { petname: '年糕', gender: '男' },
  { petname: '小黑', gender: '男' },
]

test.each([
  ['除了小黑都吃了猫粮', ['布丁', '年糕'], undefined],
  ['俩公的都洗了澡', ['年糕', '小黑'], undefined],
  ['俩猫洗了澡', [], 2],
  // Their owners aren't meant.
  ['我俩都不记得了', undefined, undefined],
])('%s', (said, names, open) => {
  const whom = whomIn(said, pets)
  expect(whom?.pets.map(({ petname }) => petname)).toEqual(names)
  expect(whom?.open).toBe(open)
})
