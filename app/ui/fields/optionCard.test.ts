/*
 * Checks what a form row shows for its value and what an edit leaves in a field. An edit case
 * writes text and caret as one string: the marker is taken out before cleanEdit and put back into
 * its result, so one comparison covers both.
 */
import { expect, test } from 'vitest'
import { cleanEdit, hasValue, shownValue } from './optionCard'

// Dots replace dashes or split exactly eight digits; seven stay as they are. 0 and an empty list
// show the placeholder.
test.each([
  ['date', '20240506', '2024.05.06'],
  ['date', '2024-5-6', '2024.5.6'],
  ['date', '2024050', '2024050'],
  ['selector', 0, '请选择'],
  ['multi-selector', [], '请选择'],
  ['multi-selector', ['布丁', '年糕'], '布丁、年糕'],
] as const)('a %s row shows %j as %s', (type, value, shown) => {
  expect(shownValue(type, value, '请选择')).toBe(shown)
})

test('a row without a placeholder of its own', () => {
  // Only 'input' has a text to fall back on.
  expect(shownValue('input', '', '')).toBe('请输入')
  expect(shownValue('selector', '', '')).toBe('')
  expect(hasValue('  ')).toBe(false)
})

const field = { multiline: false, number: undefined, max: 5, mode: 'grapheme' as const }
/**
 * One character to a reader but eight units in raw mode: after two others that makes 10 against a
 * limit of 5, and it goes as a whole.
 */
const family = '👨‍👩‍👧'

// "|" is the caret.
test.each([
  ['takes what fits', '一二三', '一二三四五六|', '一二三四五|', field],
  ['a full one keeps its end', '一二三四五', '一新|二三四五', '一|二三四五', field],
  ['counts an emoji as one and never splits it', '一二三四', `一二三四${family}五|`, `一二三四${family}|`, field],
  ['counts units where that is asked, and still splits none', '', `一二${family}|`, '一二|', { ...field, mode: 'raw' }],
  ['lets a text that was too long shrink', '一二三四五六七八', '一二三|五六七八', '一二三|五六七八', field],
  ['keeps digits, however they are written', '12', '1２a|3', '12|3', { ...field, number: 'whole' }],
  ['ends a whole number at its point', '1.', '1.5|', '1.|', { ...field, number: 'whole' }],
  ['keeps what stands behind a point', '15', '1,|5', '1|5', { ...field, number: 'whole' }],
  ['takes a copied phone number', '', '+86 138 0013 8000|', '13800138000|', { ...field, number: 'phone', max: 11 }],
  [
    'takes a phone number as it is',
    '1380013800',
    '13800138001|',
    '13800138001|',
    { ...field, number: 'phone', max: 11 },
  ],
  ['has a point for any other', '4', '4,|', '4.|', { ...field, number: 'decimal' }],
  ['has no line breaks', '', '一\r\n二\n三|', '一 二 三|', { ...field, multiline: true }],
] as const)('a field %s', (_, before, typed, left, settings) => {
  // The marker's index is also the caret's, since only what follows it moves when it is taken out.
  const caret = typed.indexOf('|')
  const next = cleanEdit({ text: typed.replace('|', ''), caret }, before, settings)
  expect(`${next.text.slice(0, next.caret)}|${next.text.slice(next.caret)}`).toBe(left)
})
