import { formatDate } from '../core/values/dates'
import { currentTime } from '../core/values/today'

const DAY = 86_400_000

/** The time of today, then "昨天", the weekday, and the date. */
export function formatTime(time?: number | string) {
  const date = new Date(Number(time ?? 0))
  if (!date.getTime()) return ''
  const now = new Date(currentTime())
  if (formatDate(date) === formatDate(now)) return formatDate(date, 'HH:mm')
  const passed = now.getTime() - date.getTime()
  now.setDate(now.getDate() - 1)
  if (formatDate(date) === formatDate(now)) return '昨天'
  return passed < 7 * DAY ? `周${'日一二三四五六'[date.getDay()]}` : `${date.getMonth() + 1}/${date.getDate()}`
}

/** What the shop's window showed when somebody asked about it. */
const marks = { '[PRODUCT_INFO]': '[商品咨询]', '[PRODUCT_RECOMMEND]': '[商品推荐]' }

export function formatLastMsg(text = '') {
  const marked = Object.entries(marks).find(([mark]) => text.startsWith(mark))
  return marked?.[1] ?? (text || '暂无消息')
}
