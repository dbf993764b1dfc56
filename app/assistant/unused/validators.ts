/*
 * Checks input, dates, quotas and configuration, and answers with a result that carries a message
 * instead of throwing. The functions take unknown values where callers may hold anything, and test
 * the type before the content. batchValidate runs several such checks and picks out the first
 * failure.
 */
import { validateDateFormat as isDate } from '../../core/values/dates'
import { LIMITS } from '../constants'
import { fails, isCount, isText, passes, type Check } from '../pictureChecks'

const written = (text: unknown, most: number, tooLong: string) => {
  // Blanks at both ends don't count, and what isn't text has length 0, so it gets the same message
  // as an empty input.
  const length = isText(text) ? text.trim().length : 0
  return length === 0 ? fails('请输入内容') : length > most ? fails(tooLong) : passes('验证通过')
}
export const validateMessageInput = (text: unknown, most = LIMITS.MAX_MESSAGE_INPUT_LENGTH) =>
  written(text, most, `输入内容过长（最多${most}个字符）`)
export const validateFeedbackContent = (text: unknown, most = LIMITS.MAX_FEEDBACK_LENGTH) =>
  written(text, most, `反馈内容不能超过${most}个字符`)

const dateFormats = { YYYYMMDD: /^\d{8}$/, 'YYYY-MM-DD': /^\d{4}-\d\d-\d\d$/ }
export function validateDateFormat(text: unknown, format = 'YYYYMMDD') {
  if (!isText(text)) return fails('日期格式无效')
  // Asks for own keys, so that an inherited name such as "toString" isn't taken for a format.
  if (!Object.hasOwn(dateFormats, format)) return fails('不支持的日期格式')
  const known = format as keyof typeof dateFormats
  // Shape comes before calendar: "2024-2-9" is told the format, while "20230229" passes here and
  // is refused by isDate.
  if (!dateFormats[known].test(text)) return fails(`日期格式应为${format}`)
  return isDate(text, known) ? passes('日期验证通过') : fails('日期无效')
}

export function validateDailyQuestions(asked: unknown): Check & { remaining?: number } {
  if (!isCount(asked)) return fails('提问次数无效')
  // With a limit of 100, 99 questions asked leave 1 and pass; 100 leave 0 and fail.
  const remaining = LIMITS.MAX_DAILY_QUESTIONS - asked
  return remaining > 0 ? { ...passes('提问次数验证通过'), remaining } : fails('今日提问次数已用完')
}

export const validateNetworkStatus = (type?: string) =>
  type && type !== 'none' ? passes('网络连接正常') : fails('网络连接异常，请检查网络设置')

export function validateUserId(userid: unknown) {
  if (!isText(userid)) return fails('用户ID无效')
  return userid.trim() ? passes('用户ID验证通过') : fails('用户ID不能为空')
}

export function validateApiConfig(config: unknown) {
  if (typeof config !== 'object' || !config) return fails('API配置无效')
  const { host_http } = config as { host_http?: unknown }
  if (!isText(host_http)) return fails('系统配置异常，请重启应用')
  // Needs an absolute address: "host" has no scheme and can't be parsed.
  return URL.canParse(host_http) ? passes('API配置验证通过') : fails('API地址格式无效')
}

/** Runs all checks, also after one that failed. */
export function batchValidate(checks: readonly (() => Check)[]) {
  // Results keep the order of the checks, so firstError belongs to the earliest failure. An empty
  // list is valid.
  const results = checks.map(check => check())
  const failed = results.find(({ valid }) => !valid)
  return { valid: !failed, results, firstError: failed?.message || null }
}

/** Nothing, blanks, or a list or object without anything in it. */
export function isEmpty(value: unknown) {
  if (value === undefined || value === null) return true
  if (typeof value === 'string') return !value.trim()
  return typeof value === 'object' && Object.keys(value).length === 0
}

/** Shortens a text to a length that includes what stands for the rest. */
export function safeTruncate(text: unknown, most: number, suffix = '...') {
  if (!isText(text)) return ''
  // The lower bound of 0 matters because slice would count a negative end from the back. With 5
  // and "...", two characters of the text are kept.
  return text.length <= most ? text : text.slice(0, Math.max(0, most - suffix.length)) + suffix
}
