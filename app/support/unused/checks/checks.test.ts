/*
 * Pins the errors of the validator, the cleaning of markup, and the finding and masking of private
 * data.
 */
import { expect, test } from 'vitest'
import { hasSensitiveInfo, maskSensitiveData } from './privacy'
import { sanitizeString, validateInput } from './validation'

const length = (max: number) => ['required', 'string', { type: 'length', min: 1, max }]

// In the first case the string rule escapes the bracket into four characters, so three typed
// characters measure six and exceed five.
test.each([
  ['a<b', length(5), ['长度必须在1-5之间']],
  ['', length(5), ['该字段为必填项', '长度必须在1-5之间']],
  [0, 'required', []],
  ['12', ['number', { type: 'range', maxValue: 9 }], ['值必须在-Infinity-9之间']],
  ['x', 'constructor', ['未知的验证规则: constructor']],
])('%j under %j: %j', (value, rules, errors) => expect(validateInput(value, rules).errors).toEqual(errors))

// The last bracket is never closed, so it is no tag and gets escaped instead.
test('no markup comes through', () =>
  expect(sanitizeString(' <img src=x onerror=alert(1)>好 "onclick=alert(1)" <b')).toBe('好 &quot;alert(1)&quot; &lt;b'))

test('what is private is seen, and hidden', () => {
  expect(hasSensitiveInfo('我的Password，身份证 11010120000230456X').types).toEqual(['sensitive_word', 'id_card'])
  const masked = (['phone', 'email', 'token', 'custom'] as const).map(type => maskSensitiveData('13800138000', type))
  expect(masked).toEqual(['138****8000', '13***00', '13***00', '138****8000'])
})
