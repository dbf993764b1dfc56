/*
 * Checks the validators by the message they return, mostly at the edges of what they accept, and
 * the length of shortened texts.
 */
import { expect, test } from 'vitest'
import * as pictures from '../pictureChecks'
import * as check from './validators'

/**
 * Exactly as long as a message may be, so one more character is too many.
 */
const long = '喵'.repeat(500)
// The first row has 502 characters but passes, as blanks at both ends, the ideographic one too,
// are trimmed before counting. 20230229 has the right shape but is no day of the calendar.
test.each([
  [check.validateMessageInput(` ${long}　`), '验证通过'],
  [check.validateMessageInput(`${long}喵`), '输入内容过长（最多500个字符）'],
  [check.validateMessageInput('　\n'), '请输入内容'],
  [check.validateMessageInput(5), '请输入内容'],
  [check.validateFeedbackContent(long), '反馈内容不能超过200个字符'],
  [pictures.validateImageFormat('a/b.JPG'), '格式验证通过'],
  [pictures.validateImageFormat('a.b/c.png?v=1'), '不支持的图片格式，支持格式：jpg, jpeg, png, gif'],
  [pictures.validateImageSize(5 * 1024 * 1024), '大小验证通过'],
  [pictures.validateImageSize(-1), '无效的文件大小'],
  [check.validateDateFormat('20240229'), '日期验证通过'],
  [check.validateDateFormat('20230229'), '日期无效'],
  [check.validateDateFormat('2024-2-9', 'YYYY-MM-DD'), '日期格式应为YYYY-MM-DD'],
  [check.validateDateFormat('2024/02/09', 'YYYY/MM/DD'), '不支持的日期格式'],
  [check.validateDailyQuestions(99), '提问次数验证通过'],
  [check.validateDailyQuestions(100), '今日提问次数已用完'],
  [check.validateApiConfig({ host_http: 'host' }), 'API地址格式无效'],
])('%o', (result, message) => expect(result.message).toBe(message))

test('shortened texts are as long as they may be', () => {
  expect(['一二三四五六七八', '一二三四五'].map(text => check.safeTruncate(text, 5))).toEqual(['一二...', '一二三四五'])
})
