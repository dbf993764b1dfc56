/*
 * Checks what waysOf has learnt from the text files: which headings the word lists don't know, and
 * to which heading a sentence leads.
 */
import { expect, test } from 'vitest'
import { isWorry } from '../sentence/marks'
import { waysOf } from '.'

test('a heading is a worry, or one of those that only tell others apart', () => {
  // Even an empty text has to yield each topic here, or headings would be missing.
  const strange = waysOf('').flatMap(({ label }) => label.worries.filter(worry => !isWorry(worry)))
  expect(strange.filter(heading => !heading.startsWith('查')).sort()).toEqual(
    ['人的药', '价钱', '能不能吃', '都不是'].sort(),
  )
})

test.each([
  ['公猫蹲在浴室地漏那边一上午了 什么也没下来', '尿不出'],
  ['出门前还好好的 回来就看见它拖着后半身爬', '后腿瘫'],
  ['闻完快递盒子嘴巴咧着愣住了 过几秒又没事', '裂唇嗅'],
  ['婆婆知道我有了 天天催着把猫送人', '孕妇养猫'],
])('%s', (said, worry) => {
  expect(waysOf(said)[0]!.label.worries).toContain(worry)
})
