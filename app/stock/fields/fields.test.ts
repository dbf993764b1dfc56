/*
 * Checks the conversions between what the host stores and what the forms show: days, prices,
 * classes and details. The functions are called directly with literal values, so the cases depend
 * on no shared state or order.
 */
import { expect, test } from 'vitest'
import { buildClassTagsFromItems, getItemClassPickerRange, normalizeItemClassForServer } from './classes'
import { calculateDateMinusDays, calculateDaysBetweenDates, formatApiDateYmd, toServerOverdueDate } from './days'
import { buildDetailsMsgForUpdate, parseDetailsMsgForForm } from './details'
import { typedPrice } from '../../ui/text/price'
import { convertYuanToFen, formatDisplayYuanFromFen } from './price'

test('days go to the host and back, also over the ends of months and where there is none', () => {
  expect(calculateDateMinusDays(20250305, 7)).toBe(20250226)
  // 2024 is a leap year, so the day before 1 March is the 29th.
  expect(calculateDateMinusDays(20240301, 1)).toBe(20240229)
  expect(calculateDateMinusDays(-1, 7)).toBe(-1)
  expect(calculateDaysBetweenDates(20250226, 20250305)).toBe(7)
  // Only a later day counts: a distance of 0 gives -1, the same as a missing day.
  expect(calculateDaysBetweenDates(20250305, 20250305)).toBe(-1)
  // The last six are blank for different reasons: 30010101 means for ever, 0 and "" fall back to
  // -1, "x" is no number, and 2025030 passes `normalizeApiDate` but has only seven digits.
  expect([20250305, '20250305', 30010101, -1, 0, '', 'x', 2025030].map(formatApiDateYmd)).toEqual(
    ['2025-03-05', '2025-03-05'].concat(Array(6).fill('')),
  )
  expect([20250305, -1, undefined].map(toServerOverdueDate)).toEqual([20250305, 30010101, 30010101])
})

test.each([
  ['1.234', '1.23', 123],
  ['1.2.3', '1.2', 120],
  ['.5', '0.5', 50],
  ['007', '7', 700],
  ['12.', '12.', 1200],
  ['19。99', '19.99', 1999],
  ['-3', '3', 300],
  ['', '', 0],
])('a typed price %s is %s, in fen %i', (text, shown, fen) => {
  // The rounding matters: 19.99 * 100 is slightly below 1999 in floating point, and cutting it off
  // would lose a fen. "12." keeps its dot so that typing can go on, and still parses as 12.
  expect([typedPrice(text), convertYuanToFen(typedPrice(text))]).toEqual([shown, fen])
})

test('prices are read without needless zeros', () => {
  // 0 is a price and is shown, while -1 stands for none and leaves the field blank.
  expect([1250, 1200, 5, 0, -1, '-1'].map(formatDisplayYuanFromFen)).toEqual(['12.5', '12', '0.05', '0', '', ''])
})

test('classes are offered once, without those that stand for none', () => {
  const items = [
    ['A', 'y'],
    ['A', 'x'],
    ['A', '默认标签'],
    ['默认', 'z'],
    [' B ', ''],
  ].map(([itembigclass = '', itemclass = '']) => ({ itembigclass, itemclass }))
  // The tag "z" is missing here because its item has no class of its own, yet the picker below
  // offers it, since that one gathers tags whatever the class.
  expect(buildClassTagsFromItems(items)).toEqual({ A: ['x', 'y'], B: [] })
  expect(getItemClassPickerRange(items)).toEqual(['默认标签', 'x', 'y', 'z'])
  expect(['默认标签', ' ', '罐头 '].map(normalizeItemClassForServer)).toEqual(['默认', '默认', '罐头'])
})

test('a cleared detail goes, and what the host added stays', () => {
  const stored = { spec: '85g', eatmeatlist: ['鸡肉'] }
  const form = { ...parseDetailsMsgForForm(stored), spec: ' ', note: ' 冷藏 ' }
  // The blank `spec` is deleted and `note` is trimmed, while `eatmeatlist` survives because the
  // form has no such key.
  expect(buildDetailsMsgForUpdate(stored, form)).toEqual({ note: '冷藏', eatmeatlist: ['鸡肉'] })
  expect(buildDetailsMsgForUpdate({ spec: '85g' }, { ...form, note: '' })).toEqual({})
  expect(buildDetailsMsgForUpdate(undefined, { ...form, note: '' })).toBeUndefined()
})
