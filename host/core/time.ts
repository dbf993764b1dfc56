import type { HostTime } from './context'

const places = new Map<string, HostTime>()
/** As many as there are names; some can also be written as an offset, of which there are thousands. */
const MOST_PLACES = 600

/** The days of a place, or of another where it isn't known. */
export function timeIn(timeZone: string | undefined, otherwise: HostTime) {
  if (!timeZone) return otherwise
  try {
    // "Asia/Shanghai" is the same place, and so is each other way to write it.
    const name = timeZone.toLowerCase()
    const time = places.get(name) ?? hostTime(name)
    if (places.size >= MOST_PLACES) places.clear()
    places.set(name, time)
    return time
  } catch {
    return otherwise
  }
}

/** Cuts days in one named time zone, summer time included. */
export function hostTime(timeZone: string): HostTime {
  const format = new Intl.DateTimeFormat('en-CA', {
    timeZone,
    hourCycle: 'h23',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    second: '2-digit',
  })
  /** Minutes and seconds that clocks there show ahead of UTC. */
  const ahead = (ms: number) => {
    const parts = Object.fromEntries(format.formatToParts(ms).map(part => [part.type, Number(part.value)]))
    const shown = Date.UTC(parts.year!, parts.month! - 1, parts.day!, parts.hour!, parts.minute!, parts.second!)
    return shown - Math.floor(ms / 1000) * 1000
  }
  const shown = (ms: number) => new Date(ms + ahead(ms)).toISOString()
  function at(day: string, hours: number) {
    const midnight = Date.UTC(Number(day.slice(0, 4)), Number(day.slice(4, 6)) - 1, Number(day.slice(6, 8)))
    const clock = midnight + hours * 3_600_000
    const guess = clock - ahead(clock)
    return clock - ahead(guess)
  }
  return {
    day: ms => shown(ms).slice(0, 10).replaceAll('-', ''),
    start: day => at(day, 0),
    at,
    clock: ms => shown(ms).slice(11, 16),
  }
}

/** The day after "YYYYMMDD". */
export function dayAfter(day: string, days = 1) {
  const date = new Date(Date.UTC(Number(day.slice(0, 4)), Number(day.slice(4, 6)) - 1, Number(day.slice(6, 8)) + days))
  return date.toISOString().slice(0, 10).replaceAll('-', '')
}

/** "12月3日". */
export const shortDay = (day: string) => `${Number(day.slice(4, 6))}月${Number(day.slice(6))}日`
