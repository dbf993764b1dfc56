import { expect, test } from 'vitest'
import { hostTime } from '../../core/time'
import { momentIn } from './clock'

const time = hostTime('Asia/Shanghai')

test.each([
  // Whoever is still up speaks of the day before.
  ['01:25', '早上七点', '01 07:00'],
  ['01:25', '今天早上七点', '01 07:00'],
  ['01:25', '晚上十一点', '01 23:00'],
  ['01:25', '今天', '02 01:25'],
  ['04:30', '早上七点', '01 07:00'],
  ['01:25', '凌晨一点', '02 01:00'],
  ['22:00', '夜里十一点', '01 23:00'],
  // Lunch may be early.
  ['11:10', '中午', '02 11:10'],
  ['21:45', '早上七点', '02 07:00'],
])('at %s, "%s" was %s', (now, said, expected) => {
  const { at } = momentIn(said, Date.parse(`2027-01-02T${now}+08:00`), time)!
  expect(new Date(at + 8 * 3_600_000).toISOString().slice(8, 16).replace('T', ' ')).toBe(expected)
})
