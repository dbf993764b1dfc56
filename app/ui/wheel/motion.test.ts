/*
 * Checks that the row foretold for a flung wheel is where its motion ends, within the list.
 */
import { expect, test } from 'vitest'
import { fling, placeAfter, restingRow } from './motion'

test('a flung wheel stops on the row that was foretold', () => {
  // 10.3 + 0.02 × 320 is 16.7, so row 17.
  const row = restingRow(10.3, 0.02, 100)
  expect(row).toBe(17)
  expect(placeAfter(fling * 10, 10.3, row, fling)).toBe(row)
  expect(restingRow(97, 0.05, 100)).toBe(99)
  expect(restingRow(-2, -0.05, 100)).toBe(0)
  expect(restingRow(0, 1, 0)).toBe(0)
})
