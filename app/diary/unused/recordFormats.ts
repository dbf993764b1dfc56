/*
 * Turns a block of one kind into lists for display or passing on, and tells whether such a list
 * has photos. `formatter` binds a kind once, and the exported functions differ only in that kind.
 */
import type { Blocks, RecordKind } from '../../../api/diary'
import { readBlock } from '../recordAdapter'
import { RECORD_PIC_SLOT_INDEX, toTuple } from '../recordTuples'

export function recordHasPhotos(tuple: unknown, kind: RecordKind | '') {
  // An empty kind or a value that is no list gives undefined. A weight has no index, so place -1
  // is read, which is undefined too.
  const photos: unknown = kind && Array.isArray(tuple) ? tuple[RECORD_PIC_SLOT_INDEX[kind] ?? -1] : undefined
  return Array.isArray(photos) && photos.length > 0
}

/** What the host sent of one kind, as lists. */
const formatter =
  <K extends RecordKind>(type: K) =>
  (block: Blocks[K]) => {
    const { records, next } = readBlock(type, block)
    // `total` counts the records of this block alone; further pages show only in `hasNext`.
    return { type, records: records.map(toTuple), metadata: { hasNext: next !== undefined, total: records.length } }
  }

export const formatEatRecords = formatter('eat')
export const formatDrinkRecords = formatter('drink')
export const formatHealthRecords = formatter('health')
export const formatMedicationRecords = formatter('medication')
export const formatInsectRepellentRecords = formatter('insectrepellent')
export const formatVaccinumRecords = formatter('vaccinum')
export const formatPlayplayRecords = formatter('playplay')
export const formatTreatmentRecords = formatter('treatment')
export const formatPupuniaoRecords = formatter('pupuniao')
export const formatCleaningCareRecords = formatter('cleaningcare')
export const formatCleaningDisinfRecords = formatter('cleaningdisinf')
export const formatWeightRecords = formatter('weight')
