/*
 * Writes one record of a known kind by sending it down the same path as records read out of a
 * sentence. Three small factories fix the input type and differ in which fields the caller gives;
 * the results all end in insertSingleRecord. That one wraps the record in a list, has it read and
 * inserted as a batch, and boils the batch's results down to one.
 */
import type { ParsedRecord } from '../../../api/sentences'
import { readRecords } from '../parse/readRecords'
import { batchInsertRecords } from '../parse/recordInput'

type PetId = ParsedRecord['petid']
type Seconds = ParsedRecord['record_ts']
type Day = ParsedRecord['dateymd']

/** Writes a record as the host reads one out of a sentence. A success when all of it is written. */
export async function insertSingleRecord(record: ParsedRecord) {
  const { message, results } = await batchInsertRecords(readRecords([record]))
  // One record may give several results. The first failure speaks for them, then the first
  // success; with no result at all it is a failure with the batch's own message.
  const { success, message: why } = results.find(each => !each.success) ?? results[0] ?? { success: false, message }
  return { success, message: why }
}

// The same kind by kind, for those who know what they write.

const listed = (input_type: string) => (msg_json: unknown, petid: PetId, record_ts?: Seconds) =>
  insertSingleRecord({ input_type, msg_json, petid, record_ts })
/**
 * For kinds told by a list of types and a day instead of a payload and a time in seconds.
 */
const given = (input_type: string) => (irtype_list: string[], petid: PetId, dateymd?: Day) =>
  insertSingleRecord({ input_type, irtype_list, petid, dateymd })
/**
 * The order of the spread matters: a record_ts within the record replaces the argument, while
 * input_type and petid come last and can't be replaced by the record.
 */
const said = (input_type: string) => (record: Partial<ParsedRecord>, petid: PetId, record_ts?: Seconds) =>
  insertSingleRecord({ record_ts, ...record, input_type, petid })

export const insertEatRecord = listed('eat')
export const insertDrinkRecord = listed('drink')
export const insertSupplementRecord = listed('health')
export const insertMedicationRecord = listed('medication')
export const insertPeePooRecord = listed('pupuniao')
export const insertQuchongRecord = listed('insectrepellent')
export const insertVaccinumRecord = listed('vaccinum')
export const insertQuchongRecordNew = given('insectrepellent')
export const insertVaccinumRecordNew = given('vaccinum')
export const insertPlayplayRecord = said('playplay')
export const insertGotoHospitalRecord = said('treatment')
export const insertWeightRecord = said('weight')
export const insertCleaningCareRecord = (
  cleaning_care_type_list: Record<string, string>,
  petid: PetId,
  dateymd?: Day,
) => insertSingleRecord({ input_type: 'cleaningcare', cleaning_care_type_list, petid, dateymd })
export const insertCleaningDisinfRecord = (
  cleaning_disinf_type_list: Record<string, string>,
  petid: PetId,
  dateymd?: Day,
) => insertSingleRecord({ input_type: 'cleaningdisinf', cleaning_disinf_type_list, petid, dateymd })
