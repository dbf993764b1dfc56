import { formatDate, isToday } from '../../core/values/dates'

/** "12-31 08:12", of milliseconds; empty for none. */
export const formatMs = (ms: number) => (ms ? formatDate(new Date(ms), 'MM-DD HH:mm') : '')
/** The same of seconds. Some hosts give milliseconds. */
export const formatTs = (ts: number) => formatMs(ts < 1e12 ? ts * 1000 : ts)

/** "09:12" of today, else "12/30"; of seconds, and empty for none. */
export function timeOrDay(ts: number) {
  const date = new Date(ts * 1000)
  if (!ts) return ''
  return isToday(date) ? formatDate(date, 'HH:mm') : `${date.getMonth() + 1}/${date.getDate()}`
}
