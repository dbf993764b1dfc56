import { cacheManager, type CacheEntry } from '../core/storage/cacheManager'
import { formatDate, formatDateCompact } from '../core/values/dates'
import { credential, sameAccount } from '../core/session/session'
import { anyStorage, storage } from '../platform/storage'
import { whenIdle } from '../platform/whenIdle'
import type { Span } from './days'
import type { RecordKind } from './kinds'

const MINUTE = 60_000
/** After this long nobody comes back for it. */
const DAY = 24 * 60 * MINUTE

/** For how long an answer is good. */
export const CACHE_EXPIRE_TIME = {
  CALENDAR_MARK: 30 * MINUTE,
  DAILY_SINGLE_TODAY: 10 * MINUTE,
  DAILY_SINGLE_HISTORY: 30 * MINUTE,
  DAILY_RANGE: 5 * MINUTE,
  SINGLE_TYPE: 5 * MINUTE,
  MONTH_SUMMARY_CURRENT: 5 * MINUTE,
  MONTH_SUMMARY_HISTORY: 30 * MINUTE,
}

const meet = (start: string, end: string, span: Span) => start <= span.end && span.start <= end

/** The families of keys, and whether an entry says something about some days. What stands between its colons is given. */
const families = {
  record_daily_single: ([day = '']: string[], span: Span) => meet(day, day, span),
  record_daily_range: ([start = '', end = '']: string[], span: Span) => meet(start, end, span),
  record_single: ([, start = '', end = '']: string[], span: Span) => meet(start, end, span),
  record_calendar_mark: () => true,
  record_month_summary: ([month = '']: string[], span: Span) =>
    meet(`${month.replace('-', '')}01`, `${month.replace('-', '')}31`, span),
}

type Family = keyof typeof families
export const familyNames = Object.keys(families) as Family[]
const prefixOf = (family: Family, petId: number) => `${family}:${credential()}:${petId}:`

/** Where an answer is kept, and for how long it is good. */
export interface Place {
  key: string
  lifetime: number
}

const place = (family: Family, petId: number, kept: string[], lifetime: number): Place => ({
  key: prefixOf(family, petId) + kept.join(':'),
  lifetime,
})

/** The same for the same kinds, in whatever order they are given. */
export const buildTypesKey = (types: readonly string[] = []) => types.filter(Boolean).sort().join(',') || 'all'

export function daysPlace(petId: number, start: string, end: string, types: readonly RecordKind[]) {
  const { DAILY_SINGLE_TODAY, DAILY_SINGLE_HISTORY, DAILY_RANGE } = CACHE_EXPIRE_TIME
  const typesKey = buildTypesKey(types)
  if (start !== end) return place('record_daily_range', petId, [start, end, typesKey], DAILY_RANGE)
  const lifetime = start === formatDateCompact() ? DAILY_SINGLE_TODAY : DAILY_SINGLE_HISTORY
  return place('record_daily_single', petId, [start, typesKey], lifetime)
}

/** Of a month "YYYY-MM". */
export function monthPlace(petId: number, month: string, types: readonly RecordKind[]) {
  const { MONTH_SUMMARY_CURRENT, MONTH_SUMMARY_HISTORY } = CACHE_EXPIRE_TIME
  const lifetime = month === formatDate(new Date(), 'YYYY-MM') ? MONTH_SUMMARY_CURRENT : MONTH_SUMMARY_HISTORY
  return place('record_month_summary', petId, [month, buildTypesKey(types)], lifetime)
}

/** Of one kind, from where a page begins. */
export const pagePlace = (petId: number, kind: RecordKind, start: string, end: string, cursor: object) =>
  place('record_single', petId, [kind, start, end, Object.values(cursor).join()], CACHE_EXPIRE_TIME.SINGLE_TYPE)

export const marksPlace = (petId: number, lastDate: string) =>
  place('record_calendar_mark', petId, [lastDate], CACHE_EXPIRE_TIME.CALENDAR_MARK)

/** What is kept there, however old, and whether it is still good. */
export function lookUp<T>({ key }: Place) {
  const data = cacheManager.get<T>(key, false)
  return data ? { data, fresh: cacheManager.isValid(key) } : undefined
}

/** Each clearing raises it: an answer asked for before may lack what was written, and isn't kept. */
let clearings = 0

/** Asks, and keeps the answer for the next time: a little later, since the screen would wait while much is stored. */
export async function askAndKeep<T>({ key, lifetime }: Place, ask: () => Promise<T>) {
  const before = clearings
  const still = sameAccount()
  const answer = await ask()
  whenIdle(() => still() && before === clearings && cacheManager.set(key, answer, lifetime))
  return answer
}

function clear(says: (key: string) => boolean) {
  clearings++
  storage.keys().filter(says).forEach(storage.remove)
}

/** Whatever is kept that says something about these days of this pet goes; of some families only, if they are named. */
export const clearDays = (petId: number, span: Span, among = familyNames) =>
  clear(key =>
    among.some(family => {
      const prefix = prefixOf(family, petId)
      return key.startsWith(prefix) && families[family](key.slice(prefix.length).split(':'), span)
    }),
  )
export const clearByDate = (petId: number, day: string) => clearDays(petId, { start: day, end: day })

export const clearAllRecordsCache = (petId: number) =>
  clear(key => familyNames.some(family => key.startsWith(prefixOf(family, petId))))

export const ofFamily = (family: Family) => storage.keys().filter(key => key.startsWith(`${family}:`))
export const entryAt = (key: string) => anyStorage.get<Partial<CacheEntry>>(key) ?? {}

/** Last week's days, which will not be asked for again. */
export const clearExpiredCache = () =>
  familyNames
    .flatMap(ofFamily)
    .filter(key => Date.now() - (entryAt(key).timestamp ?? 0) > DAY)
    .forEach(storage.remove)
