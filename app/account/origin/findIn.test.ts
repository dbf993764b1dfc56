/*
 * Checks how a named value is dug out of links, objects and JSON text, and that a longer name
 * doesn't match.
 */
import { expect, test } from 'vitest'
import { findIn } from './findIn'

test.each([
  [{ channel_code: ' abc ' }, 'abc'],
  [{ paramData: 'channel_code=abc&x=1' }, 'abc'],
  [{ data: JSON.stringify({ appData: { pr: '?x=1&channel_code=a%62c' } }) }, 'abc'],
  ['https://host/a?channel_code=abc#b', 'abc'],
  [{ paramData: { other: 1 } }, ''],
  ['not channel_codes=abc', ''],
  [undefined, ''],
])('the code in %j is “%s”', (data, code) => expect(findIn(data, 'channel_code')).toBe(code))
