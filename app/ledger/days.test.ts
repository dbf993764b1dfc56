import { expect, test, vi } from 'vitest'
import { fenToYuanString, yuanStringToFen } from '../core/values/money'
import { formatDayLabel, formatDayLabelWithWeekday, getMonthStartEnd, periodOf, today } from './days'

test.each([
  ['week', '2025-06-22', '2025-06-16', '2025-06-22'],
  ['week', '2025-06-16', '2025-06-16', '2025-06-22'],
  ['week', '2025-01-01', '2024-12-30', '2025-01-05'],
  ['month', '2024-02-17', '2024-02-01', '2024-02-29'],
  ['year', '2024-02-17', '2024-01-01', '2024-12-31'],
] as const)('the %s of %s', (granularity, day, start, end) => {
  expect(periodOf(granularity, day)).toEqual({ start, end })
})

test('a day begins and ends in Shanghai', () => {
  vi.useFakeTimers({ now: Date.parse('2025-06-15T16:30:00Z') })
  expect(today()).toBe('2025-06-16')
  expect(['2025-06-16', '2025-06-14', '2025-06-13', '未知日期'].map(formatDayLabel)).toEqual([
    '6月16日 今天',
    '6月14日 前天',
    '6月13日',
    '未知日期',
  ])
  expect(['2025-06-16', '未知日期'].map(formatDayLabelWithWeekday)).toEqual(['6月16日 星期一', '未知日期'])
  expect([202506, 20240217].map(getMonthStartEnd)).toEqual([
    { start: 20250601, end: 20250630 },
    { start: 20240201, end: 20240229 },
  ])
  vi.useRealTimers()
})

test('yuan become fen and fen yuan', () => {
  const typed = ['', ' ', '12.5', '0.015', '1.005', '12.345', '19.99', '9999999.99', 'abc', '1.2.3', '1e3', '-5']
  expect(typed.map(yuanStringToFen)).toEqual([0, 0, 1250, 2, 100, 1235, 1999, 999999999, NaN, NaN, NaN, -500])
  // The last may be meant either way.
  expect(['12,50', '12。5', '1,250.00', '1,250'].map(yuanStringToFen)).toEqual([1250, 1250, 125000, NaN])
  expect([undefined, 5, 999999999, -150].map(fenToYuanString)).toEqual(['0.00', '0.05', '9999999.99', '-1.50'])
})
