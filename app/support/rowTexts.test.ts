/*
 * Pins what a row shows for its time and last message, with the clock held at 00:06 on 20 May
 * 2026.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { formatLastMsg, formatTime } from './rowTexts'

afterEach(() => void vi.useRealTimers())

// 13 May at 00:04 is seven days and two minutes back, so it gets the date.
test.each([
  ['2026-05-20T00:05', '00:05'],
  ['2026-05-19T00:10', '昨天'],
  ['2026-05-16T09:00', '周六'],
  ['2026-05-13T00:04', '5/13'],
  [0, ''],
  ['x', ''],
])('a message of %s, seen shortly after midnight, says "%s"', (time, text) => {
  vi.useFakeTimers({ now: new Date('2026-05-20T00:06') })
  expect(formatTime(typeof time === 'string' ? new Date(time).getTime() : time)).toBe(text)
})

test.each([
  ['', '暂无消息'],
  ['[PRODUCT_INFO]{"sku":1}', '[商品咨询]'],
  ['在的', '在的'],
])('%j reads %s', (said, text) => expect(formatLastMsg(said)).toBe(text))
