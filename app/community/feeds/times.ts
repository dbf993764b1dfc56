import { formatDate } from '../../core/dates'

/** "12-31 08:12", of milliseconds; empty for none. */
export const formatMs = (ms: number) => (ms ? formatDate(new Date(ms), 'MM-DD HH:mm') : '')
/** The same of seconds. Some hosts give milliseconds. */
export const formatTs = (ts: number) => formatMs(ts < 1e12 ? ts * 1000 : ts)
