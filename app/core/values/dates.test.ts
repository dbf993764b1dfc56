/*
 * Checks ages, days, stamps and day formats against a clock frozen at 5 January 2024, 12:30, since
 * ages and 今天 depend on the current time.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as dates from './dates'
import { formatDateDisplay } from '../unused/dates'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 0, 5, 12, 30) }))
afterEach(() => void vi.useRealTimers())

// From March 2022 to January 2024 is 22 months; the 5th comes before the 15th, so 21 remain:
// 1岁9个月.
test.each([
  ['20220315', '1岁9个月'],
  ['2023-01-05', '1岁'],
  ['2023-01-06', '11个月'],
  ['2023-12-20', '未满1个月'],
  ['2024-05-01', '未满1个月'],
  ['2024-02-30', ''],
  [undefined, ''],
])('a pet born on %s is %s old', (birthday, age) => expect(dates.calculateAge(birthday)).toBe(age))

test.each(['America/Los_Angeles', 'Asia/Shanghai'])('a day stays the same day in %s', zone => {
  vi.stubEnv('TZ', zone)
  // Set again because the parts are now read in the stubbed zone. At 23:30 Los Angeles is already
  // a day further in UTC.
  vi.setSystemTime(new Date(2024, 0, 5, 23, 30))
  expect(dates.formatDate('2024-01-05')).toBe('2024-01-05')
  expect(formatDateDisplay('20240105')).toBe('今天')
  expect(dates.getCurrentDate()).toBe('2024-01-05')
  vi.unstubAllEnvs()
})

// 12345 fits neither as seconds nor as milliseconds between 2000 and 2100, so it comes back as
// text.
test.each([
  [1704429000, dates.formatDate(1704429000_000, 'YYYY-MM-DD HH:mm')],
  ['1704429000000', dates.formatDate(1704429000_000, 'YYYY-MM-DD HH:mm')],
  ['20240105', '2024-01-05'],
  ['202401051230', '2024-01-05 12:30'],
  [12345, '12345'],
  ['', ''],
])('the stamp %s reads %s', (stamp, text) => expect(dates.formatTimeFromStamp(stamp)).toBe(text))

test.each([
  ['20240229', true],
  ['20230229', false],
  ['20241301', false],
  ['2024-02-29', false],
])('%s is a day: %s', (text, real) => expect(dates.validateDateFormat(text)).toBe(real))
