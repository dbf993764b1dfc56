import { formatDate } from '../core/values/dates'

/**
 * The day "YYYYMMDD" and the time of day "HH:mm" of a record, in the device's zone: of seconds, of milliseconds, or of
 * digits that spell it out. Kinds that only know the day have no time. Nothing for what is no time at all.
 */
export function readTime(time: string | number) {
  const text = String(time)
  if (/^\d{10}(\d{3})?$/.test(text)) {
    const date = new Date(Number(text.padEnd(13, '0')))
    return { day: formatDate(date, 'YYYYMMDD'), clock: formatDate(date, 'HH:mm') }
  }
  const [, day, hours, minutes] = /^(\d{8})(?:(\d\d)(\d\d)\d\d)?$/.exec(text) ?? []
  return day ? { day, clock: hours ? `${hours}:${minutes}` : '' } : undefined
}

export function shownTime(time: string | number) {
  const read = readTime(time)
  return read ? `${formatDate(read.day)} ${read.clock}`.trim() : ''
}

/** A record's time on the day "YYYY-MM-DD" at "HH:mm". What nobody changed stays, to the second. */
export function moveTime(time: string, day: string, clock: string) {
  const before = readTime(time)
  const digits = day.replaceAll('-', '')
  if (before?.day === digits && before.clock === clock) return time
  return clock ? String(new Date(`${day}T${clock}`).getTime() / 1000) : digits
}
