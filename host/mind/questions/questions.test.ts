import { expect, test } from 'vitest'
import { exactAnswer, readEntries } from '.'

test('every question has its answer', () => {
  const broken = readEntries().filter(({ answer, ways }) => !answer || !ways.length || ways.includes(answer))
  expect(broken).toEqual([])
})

test.each([
  ['成年的短毛猫要多久给它洗一回澡啊', /一年洗一两次/],
  // So short, and still all of a question
  ['猫会吃醋么', /吃醋/],
  // Words of such a question, and yet another
  ['它刚才吃了只蟑螂要紧吗', /没有毒/],
  ['昨天一直在吐，今天不吃东西了', undefined],
  ['今天天气怎么样', undefined],
])('%s', (text, expected) => {
  if (expected) expect(exactAnswer(text)).toMatch(expected)
  else expect(exactAnswer(text)).toBeUndefined()
})
