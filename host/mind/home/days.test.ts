/*
 * Checks how nameOfSpan words whole years, months and weeks around New Year, with today fixed at 2
 * January 2027.
 */
import { expect, test } from 'vitest'
import { nameOfSpan } from './days'

test.each([
  ['20270101', '20271231', '今年'],
  ['20270101', '20270131', '1月'],
  ['20261228', '20270103', '2026年12月28日到今天'],
  ['20270102', '20270108', '今天'],
  ['20260101', '20261231', '2026年'],
])('on the second day of a year, %s to %s is %s', (first, last, name) => {
  expect(nameOfSpan({ first, last }, '20270102')).toBe(name)
})
