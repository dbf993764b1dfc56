/*
 * Checks single values, cleans texts, and runs lists of rules over a value. The rules form a
 * chain: one that passes may replace the value, and the next one sees the replacement, so their
 * order changes the outcome. Errors are gathered and don't stop the chain.
 */
import { escapeAll } from './escaping'

/**
 * These three are anchored at both ends, so the whole text has to match.
 */
export const isValidEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)
export const isValidPhone = (text: string) => /^1[3-9]\d{9}$/.test(text)
export const isValidIdCard = (text: string) => /^(\d{15}|\d{18}|\d{17}[Xx])$/.test(text)

/** A text without markup and scripts, escaped. */
export function sanitizeString(
  value: unknown,
  { removeHtml = true, removeScript = true, trimWhitespace = true, maxLength = Infinity } = {},
) {
  if (typeof value !== 'string') return ''
  let text = value
  if (removeHtml) text = text.replace(/<[^>]*>/g, '')
  if (removeScript)
    text = text
      .replace(/<script\b[^>]*>[\s\S]*?<\/script>/gi, '')
      .replace(/javascript:/gi, '')
      .replace(/on\w+\s*=/gi, '')
  // Escaping has to come after the removals, whose patterns look for bare brackets.
  text = escapeAll(text)
  // The length counts escaped characters: an apostrophe takes six.
  return (trimWhitespace ? text.trim() : text).slice(0, maxLength)
}

export interface ValidationRule {
  type: string
  min?: number
  max?: number
  minValue?: number
  maxValue?: number
  pattern?: RegExp
  message?: string
  values?: readonly unknown[]
}

const within = (value: number, min = 0, max = Infinity) => value >= min && value <= max

/** Each answers what is wrong, or gives the value as it is from then on. */
const checks: Record<string, (value: unknown, rule: ValidationRule) => { error?: string; value?: unknown }> = {
  // 0 and false count as given.
  required: value => ({ error: value === undefined || value === null || value === '' ? '该字段为必填项' : undefined }),
  string: value => (typeof value === 'string' ? { value: sanitizeString(value) } : { error: '该字段必须是字符串' }),
  // An empty text and null become 0 and pass; put `required` before this rule to refuse them.
  number: value => (isNaN(Number(value)) ? { error: '该字段必须是数字' } : { value: Number(value) }),
  email: value => ({ error: isValidEmail(String(value)) ? undefined : '邮箱格式不正确' }),
  phone: value => ({ error: isValidPhone(String(value)) ? undefined : '手机号格式不正确' }),
  length: (value, { min = 0, max = Infinity }) => ({
    error: within(String(value ?? '').length, min, max) ? undefined : `长度必须在${min}-${max}之间`,
  }),
  // What is no number passes here, and is left to the `number` rule to report.
  range: (value, { minValue = -Infinity, maxValue = Infinity }) => ({
    error:
      isNaN(Number(value)) || within(Number(value), minValue, maxValue)
        ? undefined
        : `值必须在${minValue}-${maxValue}之间`,
  }),
  pattern: (value, { pattern, message = '格式不正确' }) => ({
    error: pattern?.test(String(value)) ? undefined : message,
  }),
  // Compared without conversion: "1" is not 1 unless `number` ran before.
  enum: (value, { values = [] }) => ({
    error: values.includes(value) ? undefined : `值必须是: ${values.join(', ')}`,
  }),
  json(value) {
    try {
      return { value: JSON.parse(String(value)) }
    } catch {
      return { error: 'JSON格式不正确' }
    }
  },
}

/** Tries all rules in their order, each on what the ones before it made of the value. */
export function validateInput(value: unknown, rules: string | ValidationRule | readonly (string | ValidationRule)[]) {
  const errors: string[] = []
  let sanitized = value
  for (const each of [rules].flat() as (string | ValidationRule)[]) {
    const rule = typeof each === 'string' ? { type: each } : each
    // Only own names count, or "constructor" would find what every object inherits.
    const result = Object.hasOwn(checks, rule.type)
      ? checks[rule.type]!(sanitized, rule)
      : { error: `未知的验证规则: ${rule.type}` }
    // After an error the value stays as it was for the next rule. Asking whether `value` is there,
    // not whether it is truthy, lets 0, '' and a parsed null through.
    if (result.error) errors.push(result.error)
    else if ('value' in result) sanitized = result.value
  }
  return errors.length ? { valid: false, errors } : { valid: true, errors, sanitized }
}
