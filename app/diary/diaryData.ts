import { events } from '../platform/events'
import {
  askAndKeep,
  clearAllRecordsCache,
  clearDays,
  clearExpiredCache,
  daysPlace,
  lookUp,
  monthPlace,
  type Place,
} from './diaryCache'
import type { Span } from './days'
import { RECORD_TYPE_LIST, type RecordKind } from './kinds'
import { firstPage, readBlock, type Cursor, type DayMap, type KindPage, type RecordsByType } from './recordAdapter'
import { recordApi } from './recordApi'

export interface Days extends Span {
  petId: number
  /** All, if not said otherwise. */
  types?: readonly RecordKind[]
}

export interface ReadOptions {
  /** Asks the host, whatever is kept. */
  forceRefresh?: boolean
}

/** What is kept serves while it is good. Otherwise the host is asked, and its answer kept. */
export async function read<T>(place: Place, ask: () => Promise<T>, { forceRefresh = false }: ReadOptions = {}) {
  const kept = forceRefresh ? undefined : lookUp<T>(place)
  return kept?.fresh ? kept.data : askAndKeep(place, ask)
}

const placeOf = ({ petId, start, end, types = RECORD_TYPE_LIST }: Days) => daysPlace(petId, start, end, types)

/** What is kept of these days, also when it isn't good any more, to be shown until the host has answered. */
export const storedRecords = (days: Days) => lookUp<RecordsByType>(placeOf(days))

/** The newest records of each kind. */
export function getDateRecords(days: Days, options?: ReadOptions) {
  clearExpiredCache()
  const cursors = Object.fromEntries((days.types ?? RECORD_TYPE_LIST).map(kind => [kind, firstPage(kind)]))
  return read(placeOf(days), () => recordApi.getDateMsg(days, cursors, { petId: days.petId }), options)
}

/** The same as the host knows it now. What counts the records of these days will be asked for anew too. */
export async function onRefresh(days: Days) {
  const records = await getDateRecords(days, { forceRefresh: true })
  clearDays(days.petId, days, ['record_month_summary', 'record_calendar_mark'])
  return records
}

const pages = {
  eat: recordApi.getDateSingleEatAndDrink,
  drink: recordApi.getDateSingleEatAndDrink,
  health: recordApi.getDateSingleEatAndDrink,
  medication: recordApi.getDateSingleEatAndDrink,
  treatment: recordApi.getDateGotoHospital,
  playplay: recordApi.getDatePlayplay,
  pupuniao: recordApi.getDatePupuniao,
  cleaningcare: recordApi.getDateCleaningCare,
  cleaningdisinf: recordApi.getDateCleaningDisinf,
  insectrepellent: recordApi.getDateQuchong,
  vaccinum: recordApi.getDateVaccinum,
  weight: () => Promise.reject(new Error('不支持的记录类型: weight')),
} satisfies Record<RecordKind, unknown>

/** Records of one kind from the host, from where the page before ended. Weights always come all at once. */
export const getMoreRecords = async (kind: RecordKind, days: Days, cursor: Cursor): Promise<KindPage> =>
  readBlock(kind, await pages[kind](days, cursor, { petId: days.petId }))

/** What is kept of a month "YYYY-MM", however old. */
export const storedMonth = (petId: number, month: string, types = RECORD_TYPE_LIST) =>
  lookUp<DayMap>(monthPlace(petId, month, types))?.data

/** Which kinds the days of a month "YYYY-MM" hold. */
export const getMonthSummary = (petId: number, month: string, types = RECORD_TYPE_LIST, options?: ReadOptions) =>
  read<DayMap>(
    monthPlace(petId, month, types),
    () => recordApi.searchMonthRecordSummary(month, types, { petId }),
    options,
  )

export const onPetDeleted = clearAllRecordsCache
events.on('petListUpdated', update => update && onPetDeleted(update.petId))
