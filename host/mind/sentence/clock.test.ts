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
  ['21:45', '晌午', '02 12:00'],
  ['21:45', '后晌', '02 15:00'],
])('at %s, "%s" was %s', (now, said, expected) => {
  const { at } = momentIn(said, Date.parse(`2027-01-02T${now}+08:00`), time)!
  expect(new Date(at + 8 * 3_600_000).toISOString().slice(8, 16).replace('T', ' ')).toBe(expected)
})

test.each([
  // Clocks go forward at two in the morning, and back at two or three.
  ['America/New_York', '2027-03-14T20:00:00-04:00', '早上七点', '2027-03-14T11:00:00.000Z'],
  ['America/New_York', '2026-11-01T20:00:00-05:00', '下午三点半', '2026-11-01T20:30:00.000Z'],
  ['Europe/Berlin', '2027-03-28T20:00:00+02:00', '中午', '2027-03-28T10:00:00.000Z'],
  ['Europe/Berlin', '2026-10-25T20:00:00+01:00', '早上八点', '2026-10-25T07:00:00.000Z'],
  // The evening before such a day.
  ['Europe/Berlin', '2026-10-25T09:00:00+01:00', '晚上十点', '2026-10-24T20:00:00.000Z'],
])('in %s at %s, %s is what clocks showed', (zone, now, said, expected) => {
  const place = hostTime(zone)
  const { at } = momentIn(said, Date.parse(now), place)!
  expect(new Date(at).toISOString()).toBe(expected)
  expect(place.clock(at)).toMatch(/^(?:07:00|15:30|12:00|08:00|22:00)$/)
})
