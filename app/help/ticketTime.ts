import { formatDate } from '../core/values/dates'

const MINUTE = 60_000

/** When a ticket was written, from Unix seconds: the closer, the plainer. */
export function formatTime(seconds: unknown, now = Date.now()) {
  const ms = Number(seconds) * 1000
  if (!Number.isFinite(ms) || ms <= 0) return ''
  const age = now - ms
  if (age < MINUTE) return '刚刚'
  if (age < 60 * MINUTE) return `${Math.floor(age / MINUTE)}分钟前`
  const yesterday = new Date(now)
  yesterday.setDate(yesterday.getDate() - 1)
  const day = formatDate(ms)
  const name = day === formatDate(now) ? '今天' : day === formatDate(yesterday) ? '昨天' : day
  return `${name} ${formatDate(ms, 'HH:mm')}`
}
