import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as date from './date'
import * as shortdate from './shortdate'
import { settings } from './testing'
import * as time from './time'
import { Refusal } from './types'
import * as yearmonth from './yearmonth'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2025, 2, 7, 9, 5) }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['2024-01-31', [14, 1, 30], '2024-02-29'],
  ['2023-01-31', [13, 1, 30], '2023-02-28'],
  ['2024-02-29', [13, 1, 28], '2023-02-28'],
])('from %s, a day that the month lacks becomes its last', (value, rows, result) => {
  const state = date.preset(value, settings())
  date.turn(state, rows)
  expect(date.result(state, settings())).toBe(result)
  expect(date.rowsAt(state)[2]).toBe(date.columns(state, settings())[2]!.rows.length - 1)
})

test('without days ahead today is accepted, and tomorrow refused with the range', () => {
  const options = settings({ maxDaysFromNow: 0 })
  const state = date.preset('', options)
  expect(date.result(state, options)).toBe('2025-03-07')
  date.turn(state, [15, 2, 7])
  expect(date.result(state, options)).toEqual(new Refusal('日期范围：2010年1月1日 至 2025年3月7日'))
})

test('a first and a last day can be given', () => {
  const options = settings({ earliest: '2025-01-20', latest: '2025-02-03' })
  const pick = (day: string) => date.result(date.preset(day, options), options)
  expect([pick('2025-01-20'), pick('2025-02-03')]).toEqual(['2025-01-20', '2025-02-03'])
  const refusal = new Refusal('日期范围：2025年1月20日 至 2025年2月3日')
  expect([pick('2025-01-19'), pick('2025-02-04')]).toEqual([refusal, refusal])
})

test('a day before the years of the list stays what it is, one after them has a place in it', () => {
  expect(date.result(date.preset('2008-05-20', settings()), settings())).toBe('2008-05-20')
  expect(date.rowsAt(date.preset('2099-01-01', settings()))[0]).toBe(15)
})

test('the month written as a day keeps the preset day until a wheel turns', () => {
  const state = shortdate.preset('2024-05-20', settings())
  expect(shortdate.result(state, settings())).toBe('20240520')
  shortdate.turn(state, [14, 5])
  expect(shortdate.result(state, settings())).toBe('20240601')
  expect(shortdate.preset('20240601', settings())).toEqual(state)
})

test('time is the given one, else the present one', () => {
  expect(time.result(time.preset('23:59'))).toBe('23:59')
  expect(time.result(time.preset(''))).toBe('09:05')
})

test('a past month leads back to the present year', () => {
  const state = yearmonth.preset({ year: '2021', month: '5' })
  expect(state.years).toEqual([2018, 2019, 2020, 2021, 2022, 2023, 2024, 2025])
  yearmonth.turn(state, [7, 2])
  expect(yearmonth.result(state)).toEqual({ year: 2025, month: 3 })
  expect(yearmonth.result(yearmonth.preset(''))).toEqual({ year: 2025, month: 3 })
})
