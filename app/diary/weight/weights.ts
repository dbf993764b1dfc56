import { formatDate, toDate } from '../../core/values/dates'
import type { Span } from '../days'
import { firstPage, readBlock, type Cursor } from '../recordAdapter'
import { recordApi } from '../recordApi'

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

const MOST_PAGES = 50

/** A pet's weighings of some days, on however many pages they come. */
export async function fetchWeightInRange(petId: number, days: Span) {
  const found = new Map<string, { record_ts: string; weight: number }>()
  let place: Cursor | undefined = firstPage('weight')
  for (let page = 0; place && page < MOST_PAGES; page++) {
    const answer = await recordApi.getWeightRecord(days, place, { petId })
    for (const row of answer.weight_msg_list) found.set(String(row.record_ts), row)
    const next = readBlock('weight', answer).next
    place = next?.last_record_ts === place.last_record_ts ? undefined : next
  }
  return readWeighings([...found.values()])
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
