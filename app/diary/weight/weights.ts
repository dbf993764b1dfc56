import { apiPost } from '../../core/requests/client'
import { formatDate, formatDateCompact, toDate } from '../../core/dates'

/** One weighing: seconds and kilograms. */
export interface Weighing {
  ts: number
  w: number
}

/** Whatever is no weight is left out; the newest stands last. */
export const readWeighings = (points: readonly { record_ts: number | string; weight: number | string }[]): Weighing[] =>
  points
    .map(({ record_ts, weight }) => ({ ts: Number(record_ts), w: Number(weight) }))
    .filter(({ ts, w }) => Number.isFinite(ts) && Number.isFinite(w) && w > 0)
    .sort((one, other) => one.ts - other.ts)

/** A pet's weighings of some days "YYYYMMDD", both ends among them. The host gives all of them at once. */
export async function fetchWeightInRange(petid: number, [start_date, end_date]: readonly [string, string]) {
  const days = { petid, start_date, end_date }
  const answer = await apiPost('/daily_data/get_weight_record', days, { showNativeToast: false, repeatable: true })
  return readWeighings(answer.weight_msg_list)
}

/** The last days, today among them. */
export function getRecentNDaysRange(days: number): [string, string] {
  const start = new Date()
  start.setDate(start.getDate() - days + 1)
  return [formatDateCompact(start), formatDateCompact()]
}

const kilograms = (weight: number) => `${weight.toFixed(1)}kg`

/** What a curve says in a few words. Where there is too little to say it, two dashes. */
export function summarize(weighings: readonly Weighing[]) {
  const first = weighings[0]
  const last = weighings.at(-1)
  const weights = weighings.map(({ w }) => w)
  // Each of them has one decimal: what lies beyond is the computer's.
  const change = last ? Math.round((last.w - first!.w) * 10) / 10 : 0
  const days = new Set(weighings.map(({ ts }) => formatDate(ts * 1000)))
  const said = (text: string) => (last ? text : '--')
  return [
    {
      title: '体重变化',
      icon: change > 0 ? 'stat-change-up' : 'stat-change-down',
      value: weighings.length > 1 ? (change > 0 ? '+' : '') + kilograms(change) : '--',
      tone: change > 0 ? 'up' : change < 0 ? 'down' : '',
    },
    { title: '最高体重', icon: 'stat-max', value: said(kilograms(Math.max(...weights))) },
    { title: '最低体重', icon: 'stat-min', value: said(kilograms(Math.min(...weights))) },
    { title: '记录天数', icon: 'stat-days', value: said(`${days.size}天`) },
    {
      title: '平均体重',
      icon: 'stat-avg',
      value: said(kilograms(weights.reduce((sum, each) => sum + each, 0) / weights.length)),
    },
    { title: '最近称重', icon: 'stat-latest', value: said(formatDate(toDate((last?.ts ?? 0) * 1000), 'YYYY.MM.DD')) },
  ]
}
