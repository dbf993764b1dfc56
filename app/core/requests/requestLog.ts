import { events } from '../../platform/events'
import type { HttpAnswer } from '../../platform/requests'
import { shouldLogVerbose } from './apiHost'

declare module '../../platform/events' {
  interface AppEvents {
    /** For whoever looks for a fault: what was sent and what came back, as it was. */
    requestAnswered: { method: string; url: string; data: unknown; status: number; body: unknown; ms: number }
  }
}

const secret = /^(x-user-id|userid|.*token.*|.*pwd|.*password.*|.*_code|phone_?number|account|openid)$/i
const receiver = /^(receiver_.*|.*address.*|(city|district|street)_name)$/
/** Some name gifts by their codes, or say on the way where somebody lives. */
const whole = /^(address_list|express_datas|redeem_code_datas)$/
const isSecret = (name: string, value: unknown) =>
  whole.test(name) || (typeof value === 'string' && value !== '' && (secret.test(name) || receiver.test(name)))

/**
 * The same data without what must never be read in a log: credentials, passwords, codes, phone numbers and where somebody
 * lives.
 */
export function masked(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(masked)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, each]) => [name, isSecret(name, each) ? '***' : masked(each)]),
  )
}

/** The address without its query, the status and the time; what was said only while developing. */
export function logAnswer(method: string, url: string, data: unknown, answer: HttpAnswer, ms: number) {
  const line = `[api] ${method} ${url.split('?')[0]} ${answer.status}, ${ms} ms`
  if (shouldLogVerbose()) console.info(line, masked(data), masked(answer.data))
  else console.info(line)
  events.emit('requestAnswered', { method, url, data, status: answer.status, body: answer.data, ms })
}
