import { toDate } from '../../core/values/dates'
import { Refusal, type PickerOptions } from './types'
import { monthColumn, twoDigits, upTo, within, yearColumn } from './wheels'

/** The range begins here, or where an older value stands. */
const firstYear = 2010

export interface State {
  years: number[]
  year: number
  month: number
  day: number
}

const daysIn = (year: number, month: number) => new Date(year, month, 0).getDate()

function lastDay({ latest, maxDaysFromNow }: PickerOptions) {
  const given = toDate(latest)
  if (given) return given
  const day = new Date()
  day.setDate(day.getDate() + maxDaysFromNow)
  return day
}

export function preset(value: unknown, options: PickerOptions): State {
  const now = new Date()
  const given = /^(\d{4})-?(\d{1,2})-?(\d{1,2})/
    .exec(String(value ?? ''))
    ?.slice(1)
    .map(Number)
  const [year, month, day] = given ?? [now.getFullYear(), now.getMonth() + 1, now.getDate()]
  const years = upTo(lastDay(options).getFullYear(), Math.min(year!, firstYear))
  const state = { years, year: within(year!, years[0]!, years.at(-1)!), month: within(month!, 1, 12), day: 1 }
  return { ...state, day: within(day!, 1, daysIn(state.year, state.month)) }
}

export function columns({ years, year, month }: State, { fields }: PickerOptions) {
  const days = { name: '日期', rows: upTo(daysIn(year, month)).map(day => `${day}日`) }
  return [yearColumn(years), monthColumn, ...(fields ? [] : [days])]
}

export const rowsAt = ({ years, year, month, day }: State) => [year - years[0]!, month - 1, day - 1]

/** Without a day wheel, any turn goes to the month's first day. */
export function turn(state: State, [year, month, day = 0]: number[]) {
  state.year = state.years[year!]!
  state.month = month! + 1
  state.day = Math.min(day + 1, daysIn(state.year, state.month))
}

const inWords = (day: Date) => `${day.getFullYear()}年${day.getMonth() + 1}月${day.getDate()}日`

export function result({ years, year, month, day }: State, options: PickerOptions) {
  const chosen = new Date(year, month - 1, day)
  const [first, last] = [toDate(options.earliest), lastDay(options)]
  if (chosen <= last && !(first && chosen < first)) return `${year}-${twoDigits(month)}-${twoDigits(day)}`
  return new Refusal(`日期范围：${first ? inWords(first) : `${years[0]}年1月1日`} 至 ${inWords(last)}`)
}
