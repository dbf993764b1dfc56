/*
 * Changes and deletes single diary records. `editRecord` and `deleteRecord` give `write` a
 * function that looks up the record's kind in a table, `edits` or `removals`, and sends the
 * request built for that kind. `write` waits for the outcome, reports the days concerned through
 * `dayWritten` and passes a failure on. An edit carries the new values next to `record_before`,
 * which holds the old ones, so both are built from the same pair of records. `heldRecord` works on
 * the error of such a change and reads a record out of it.
 */
import type { Blocks } from '../../api/diary'
import { ApiError } from '../core/requests/client'
import { heldNow } from '../core/writing/edits'
import { dayWritten } from './changes'
import { kinds, type BasicKind, type RecordKind } from './kinds'
import type { DiaryRecord } from './record'
import { adaptNewApiResponse } from './recordAdapter'
import { change, recordApi, type RecordRequest } from './recordApi'
import { readTime } from './recordTime'
import { excretionFields, playFields, visitFields } from './requestFields'
import { changedSlots } from './slots'

/** `before` says which record it is. */
type Edit<K extends RecordKind> = (before: DiaryRecord<K>, after: DiaryRecord<K>, of: RecordRequest) => Promise<unknown>
type Removal<K extends RecordKind> = (record: DiaryRecord<K>, of: RecordRequest) => Promise<unknown>

/** Photos that aren't sent stay as they are. */
const photos = (before: DiaryRecord, { photos }: DiaryRecord) =>
  photos.join() !== before.photos.join() && { pic_url_list: [...photos] }
/** `said`: what the record said before, in the fields of the request. */
const moved = <Said extends object>(before: DiaryRecord, after: DiaryRecord, said: Said) => ({
  ori_record_ts: before.time,
  ori_ts_id: before.tsId,
  tar_record_ts: after.time,
  ...photos(before, after),
  record_before: { ...said, ...(photos(before, after) && { pic_url_list: [...before.photos] }) },
})
type Given = DiaryRecord<'insectrepellent' | 'vaccinum'>
/**
 * Day and name may both change here, so the old ones go along to say which record is meant.
 * `ori_ts_id` is left out when the record has none, and `record_before` stays empty unless the
 * photos differ.
 */
const renamed = (before: Given, after: Given) => ({
  ...(before.tsId && { ori_ts_id: before.tsId }),
  ori_date: before.time,
  ori_irtype: before.name,
  target_date: after.time,
  target_irtype: after.name,
  ...photos(before, after),
  record_before: { ...(photos(before, after) && { pic_url_list: [...before.photos] }) },
})
/** Care stays on its day and under its name. */
function cared(before: DiaryRecord<'cleaningcare' | 'cleaningdisinf'>, after: DiaryRecord) {
  // False when the photos are the same, in number and order. When the last one was taken away this
  // is an object with an empty list, which is still sent: leaving the field out would mean that
  // nothing changed.
  const changed = photos(before, after)
  return { dateymd: before.time, ...(changed && { key_pic_url_list: { [before.name]: changed.pic_url_list } }) }
}
/**
 * Nested under the name just as `cared` nests the new photos. Unchanged photos give false, and
 * spreading that adds no field.
 */
const photosBefore = (before: DiaryRecord<'cleaningcare' | 'cleaningdisinf'>, after: DiaryRecord) =>
  photos(before, after) && { key_pic_url_list: { [before.name]: [...before.photos] } }

const editTaken: Edit<BasicKind> = (before, after, of) => {
  const { kind } = before
  const record = { input_type: kind, msg_json: changedSlots(kind, before, after) }
  // Comparing `before` with itself finds no difference, so this is the list as it came, if `slots`
  // kept it, or else one made from the fields. A quantity that came as "5" and was read as 5
  // stands here as "5" again.
  const said = { msg_json: changedSlots(kind, before, before) }
  return recordApi.editEatAndDrink({ ...moved(before, after, said), ...record }, of)
}

/**
 * The mapped type demands an entry for each kind. `editRecord` chooses by `before.kind` and casts,
 * so `after` must be of the same kind without the compiler checking it.
 */
const edits: { [K in RecordKind]: Edit<K> } = {
  eat: editTaken,
  drink: editTaken,
  health: editTaken,
  medication: editTaken,
  // `visitFields` runs twice: on `before` for what goes into `record_before`, on `after` for the
  // new values beside it.
  treatment: (before, after, of) =>
    recordApi.editGotoHospital({ ...moved(before, after, visitFields(before)), ...visitFields(after) }, of),
  playplay: (before, after, of) =>
    recordApi.editPlayplay({ ...moved(before, after, playFields(before)), ...playFields(after) }, of),
  pupuniao(before, after, of) {
    const { urinevolume, pupu, notes } = before
    const said = { urinevolume, pupu, notes }
    // `excretionFields` trims the notes and fits them to 200. Notes nobody touched must not change
    // that way, so the original is spread last and wins: " soft " stays " soft " when only `pupu`
    // was edited.
    const kept = after.notes === notes && { notes }
    return recordApi.editPupuniao({ ...moved(before, after, said), ...excretionFields(after), ...kept }, of)
  },
  // Of `after` only the remark and the photos count. Its time and name are not read, as both sides
  // are filed under `before.name`.
  cleaningcare: (before, after, of) =>
    recordApi.editCleaningCare(
      {
        ...cared(before, after),
        cleaning_care_type_list: { [before.name]: after.remark },
        record_before: { ...photosBefore(before, after), cleaning_care_type_list: { [before.name]: before.remark } },
      },
      of,
    ),
  cleaningdisinf: (before, after, of) =>
    recordApi.editCleaningDisinf(
      {
        ...cared(before, after),
        cleaning_disinf_type_list: { [before.name]: after.remark },
        record_before: { ...photosBefore(before, after), cleaning_disinf_type_list: { [before.name]: before.remark } },
      },
      of,
    ),
  insectrepellent: (before, after, of) => recordApi.editQuchong(renamed(before, after), of),
  vaccinum: (before, after, of) => recordApi.editVaccinum(renamed(before, after), of),
  /** A weight keeps its time. */
  weight: ({ time, weight: before = 0 }, { weight = 0 }, of) =>
    change(kinds.weight.edit, { record_ts: time, weight, record_before: before ? { weight: before } : {} }, of),
}

const timed = ({ time, tsId }: DiaryRecord) => ({ record_ts: time, ts_id: tsId })
/**
 * The four kinds share the removal listed under `eat`; `input_type` tells them apart.
 */
const removeTaken: Removal<BasicKind> = (record, of) =>
  change(kinds.eat.remove, { ...timed(record), input_type: record.kind }, of)

/**
 * A removal sends only what identifies the record, none of its other contents.
 */
const removals: { [K in RecordKind]: Removal<K> } = {
  eat: removeTaken,
  drink: removeTaken,
  health: removeTaken,
  medication: removeTaken,
  treatment: (record, of) => change(kinds.treatment.remove, timed(record), of),
  playplay: (record, of) => change(kinds.playplay.remove, timed(record), of),
  pupuniao: (record, of) => change(kinds.pupuniao.remove, timed(record), of),
  // Day and name are enough to find a care record, so no `ts_id` is sent.
  cleaningcare: ({ time, name }, of) =>
    change(kinds.cleaningcare.remove, { dateymd: time, cleaning_care_type: name }, of),
  cleaningdisinf: ({ time, name }, of) =>
    change(kinds.cleaningdisinf.remove, { dateymd: time, cleaning_disinf_type: name }, of),
  // A host that keeps both treatments of a day as one knows them by the first.
  insectrepellent: ({ time, name, tsId }, of) =>
    change(
      kinds.insectrepellent.remove,
      { dateymd: time, irtype: name === '内外同驱' ? '内驱' : name, ...(tsId && { ts_id: tsId }) },
      of,
    ),
  vaccinum: ({ time, name, tsId }, of) =>
    change(kinds.vaccinum.remove, { dateymd: time, irtype: name, ...(tsId && { ts_id: tsId }) }, of),
  weight: ({ time }, of) => change(kinds.weight.remove, { record_ts: time }, of),
}

function written(petId: number, ...records: DiaryRecord[]) {
  // A record moved from 20260305 to 20260306 touches two days, and both must be reported; moved
  // within one day, the set reports it once. A time that can't be read counts as the day "".
  const days = new Set(records.map(({ time }) => readTime(time)?.day ?? ''))
  // Needs at least one record. For an edit this is `before`, whose kind also chose the request.
  const { kind } = records[0]!
  for (const day of days) dayWritten(day, kind, [petId])
}

/** Those who show the days look again, also after a failure: it may have arrived, or the record was gone already. */
async function write(petId: number, records: DiaryRecord[], send: () => Promise<unknown>) {
  // `allSettled` doesn't throw, so the days can be reported before the failure goes on. A
  // fulfilled result has no `reason`, which leaves it undefined.
  const [{ reason }] = (await Promise.allSettled([send()])) as [{ reason?: unknown }]
  if (!(reason instanceof ApiError && reason.kind === 'offline')) written(petId, ...records)
  if (reason) throw reason
}

/**
 * Makes a record of the pet's diary what `after` says, its time included. Under the same `changeId`, what is sent last
 * counts, whatever arrives last.
 */
export const editRecord = (petId: number, before: DiaryRecord, after: DiaryRecord, changeId?: string) =>
  write(petId, [before, after], () => (edits[before.kind] as Edit<RecordKind>)(before, after, { petId, changeId }))

/** How a record is now that couldn't be changed, because somebody else was faster. */
export function heldRecord(error: unknown) {
  const blocks = heldNow<Partial<Blocks>>(error)
  const [kind] = Object.keys(blocks ?? {}) as RecordKind[]
  // Undefined when the error yields no blocks. Otherwise the first record of the first kind in
  // them.
  return kind && adaptNewApiResponse(blocks!, [kind])[kind]?.records[0]
}

/** Takes a record out of the pet's diary. */
export const deleteRecord = (petId: number, record: DiaryRecord) =>
  write(petId, [record], () => (removals[record.kind] as Removal<RecordKind>)(record, { petId }))
