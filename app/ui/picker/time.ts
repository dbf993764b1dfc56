/*
 * Holds a time as two numbers that are also the rows of its wheels, which is why `rowsAt` and
 * `turn` convert nothing.
 */
import { twoDigits, upTo, within } from './wheels'

export interface State {
  hour: number
  minute: number
}

/**
 * Starts at 0, so that row 9 is '09'; another start would shift every row.
 */
export const hours = upTo(23, 0).map(twoDigits)
export const minutes = upTo(59, 0).map(twoDigits)

export function preset(value: unknown): State {
  const now = new Date()
  // Only the start has to match: '08:30:15' gives 8 and 30. Anything else gives the present time.
  const given = /^(\d{1,2}):(\d{1,2})/
    .exec(String(value ?? ''))
    ?.slice(1)
    .map(Number)
  const [hour, minute] = given ?? [now.getHours(), now.getMinutes()]
  return { hour: within(hour!, 0, 23), minute: within(minute!, 0, 59) }
}

const both = [
  { name: '小时', rows: hours.map(hour => `${hour}点`) },
  { name: '分钟', rows: minutes.map(minute => `${minute}分`) },
]
export const columns = () => both

export const rowsAt = ({ hour, minute }: State) => [hour, minute]

export function turn(state: State, [hour, minute]: number[]) {
  state.hour = hour!
  state.minute = minute!
}

export const result = ({ hour, minute }: State) => `${twoDigits(hour)}:${twoDigits(minute)}`
