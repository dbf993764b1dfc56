import { expect, test } from 'vitest'
import { parseHashtagTags } from './hashtags'
import { coverLines } from './textCover'

test('a cover breaks no emoji, keeps empty lines and leaves out what has no room', () => {
  const family = '👨‍👩‍👧‍👦'
  expect(coverLines(`${family.repeat(3)}\r\n\n猫`, 2, 10)).toEqual([family.repeat(2), family, '', '猫'])
  expect(coverLines('一二三四五六七', 2, 3)).toEqual(['一二', '三四', '五六'])
})

test.each([
  ['早上好 #猫 #狗　#猫', ['猫', '狗']],
  ['#半夜跑酷#年糕 # 空的 ＃全角', ['半夜跑酷', '年糕']],
  ['#吃饭，睡觉 打豆豆', ['吃饭，睡觉']],
])('finds the tags of %s', (text, tags) => expect(parseHashtagTags(text)).toEqual(tags))
