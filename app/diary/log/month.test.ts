import { expect, test } from 'vitest'
import { monthCells } from './month'

test.each([
  // Begins on a Sunday and fills four weeks; two of March follow.
  [{ year: 2026, month: 2 }, '20260201', '20260314', 28],
  // Begins on a Saturday: all six weeks are needed.
  [{ year: 2026, month: 8 }, '20260726', '20260905', 31],
  [{ year: 2026, month: 1 }, '20251228', '20260207', 31],
])('%o goes from %s to %s', (month, first, last, days) => {
  const cells = monthCells(month)
  expect([cells.length, cells[0]!.dateYmd, cells.at(-1)!.dateYmd]).toEqual([42, first, last])
  expect(cells.filter(cell => cell.isCurrentMonth)).toHaveLength(days)
})
