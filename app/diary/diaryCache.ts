import { cacheManager } from '../core/cacheManager'
import { formatDate, formatDateCompact } from '../core/dates'
import { credential } from '../core/session'
import { events } from '../platform/events'
import { storage } from '../platform/storage'
import type { RecordKind } from './kinds'

const MINUTE = 60_000
/** After this long nobody comes back for it. */
const DAY = 24 * 60 * MINUTE

export const CACHE_EXPIRE_TIME = {
  DAILY_SINGLE_TODAY: 10 * MINUTE,
  DAILY_SINGLE_HISTORY: 30 * MINUTE,
  DAILY_RANGE: 5 * MINUTE,
  MONTH_SUMMARY_CURRENT: 5 * MINUTE,
  MONTH_SUMMARY_HISTORY: 30 * MINUTE,
}

/** A family of keys, and whether an entry says something about a day. What stands between its colons is given. */
const families = {
  record_daily_single: ([kept]: string[], day: string) => kept === day,
  record_daily_range: ([start, end]: string[], day: string) => start! <= day && day <= end!,
  record_month_summary: ([month]: string[], day: string) => month!.replace('-', '') === day.slice(0, 6),
}

type Family = keyof typeof families
const familyNames = Object.keys(families) as Family[]
const prefixOf = (family: Family, petId: number) => `${family}:${credential()}:${petId}:`

/** Where an answer is kept, and for how long it is good. */
export interface Place {
  key: string
  lifetime: number
}

/** The same for the same kinds, in whatever order they are given. */
const place = (family: Family, petId: number, period: string, types: readonly RecordKind[], lifetime: number) => ({
  key: `${prefixOf(family, petId)}${period}:${types.toSorted().join(',')}`,
  lifetime,
})

export function daysPlace(petId: number, start: string, end: string, types: readonly RecordKind[]): Place {
  const { DAILY_SINGLE_TODAY, DAILY_SINGLE_HISTORY, DAILY_RANGE } = CACHE_EXPIRE_TIME
  if (start !== end) return place('record_daily_range', petId, `${start}:${end}`, types, DAILY_RANGE)
  const lifetime = start === formatDateCompact() ? DAILY_SINGLE_TODAY : DAILY_SINGLE_HISTORY
  return place('record_daily_single', petId, start, types, lifetime)
}

/** Of a month "YYYY-MM". */
export function monthPlace(petId: number, month: string, types: readonly RecordKind[]): Place {
  const { MONTH_SUMMARY_CURRENT, MONTH_SUMMARY_HISTORY } = CACHE_EXPIRE_TIME
  const lifetime = month === formatDate(new Date(), 'YYYY-MM') ? MONTH_SUMMARY_CURRENT : MONTH_SUMMARY_HISTORY
  return place('record_month_summary', petId, month, types, lifetime)
}

/** What is kept there, however old, and whether it is still good. */
export function lookUp<T>({ key }: Place) {
  const data = cacheManager.get<T>(key, false)
  return data ? { data, fresh: cacheManager.isValid(key) } : undefined
}

/** Each clearing raises it: an answer asked for before may lack what was written, and isn't kept. */
let clearings = 0

/** Asks, and keeps the answer for the next time. */
export async function askAndKeep<T>({ key, lifetime }: Place, ask: () => Promise<T>) {
  const before = clearings
  const answer = await ask()
  if (before === clearings) cacheManager.set(key, answer, lifetime)
  return answer
}

function clear(says: (key: string) => boolean) {
  clearings++
  storage.keys().filter(says).forEach(storage.remove)
}

/** A day of this pet changed: whatever is kept that says something about it goes. */
export const clearByDate = (petId: number, day: string) =>
  clear(key =>
    familyNames.some(family => {
      const prefix = prefixOf(family, petId)
      return key.startsWith(prefix) && families[family](key.slice(prefix.length).split(':'), day)
    }),
  )

export const clearAllRecordsCache = (petId: number) =>
  clear(key => familyNames.some(family => key.startsWith(prefixOf(family, petId))))

/** Last week's days, which will not be asked for again. */
export function clearExpiredCache() {
  const isOld = (key: string) => Date.now() - (storage.get<{ timestamp?: number }>(key)?.timestamp ?? 0) > DAY
  const isOurs = (key: string) => familyNames.some(family => key.startsWith(`${family}:`))
  storage
    .keys()
    .filter(key => isOurs(key) && isOld(key))
    .forEach(storage.remove)
}

events.on('petListUpdated', update => update && clearAllRecordsCache(update.petId))
