import { dayWritten } from './changes'
import { kinds, type BasicKind, type RecordKind } from './kinds'
import type { DiaryRecord } from './record'
import { recordApi, request, type RecordRequest } from './recordApi'
import { readTime } from './recordTime'
import { excretionFields, playFields, takenFields, visitFields } from './requestFields'

/** `before` says which record it is. */
type Edit<K extends RecordKind> = (before: DiaryRecord<K>, after: DiaryRecord<K>, of: RecordRequest) => Promise<unknown>
type Removal<K extends RecordKind> = (record: DiaryRecord<K>, of: RecordRequest) => Promise<unknown>

const moved = (before: DiaryRecord, after: DiaryRecord) => ({
  ori_record_ts: before.time,
  ori_ts_id: before.tsId,
  tar_record_ts: after.time,
  pic_url_list: [...after.photos],
})
type Given = DiaryRecord<'insectrepellent' | 'vaccinum'>
const renamed = (before: Given, after: Given) => ({
  ori_date: before.time,
  ori_irtype: before.name,
  target_date: after.time,
  target_irtype: after.name,
  pic_url_list: [...after.photos],
})
/** Care stays on its day and under its name. */
const cared = ({ time, name }: DiaryRecord<'cleaningcare' | 'cleaningdisinf'>, after: DiaryRecord) => ({
  dateymd: time,
  key_pic_url_list: { [name]: [...after.photos] },
})

const editTaken: Edit<BasicKind> = (before, after, of) =>
  recordApi.editEatAndDrink({ ...moved(before, after), ...takenFields(after) }, of)

const edits: { [K in RecordKind]: Edit<K> } = {
  eat: editTaken,
  drink: editTaken,
  health: editTaken,
  medication: editTaken,
  treatment: (before, after, of) => recordApi.editGotoHospital({ ...moved(before, after), ...visitFields(after) }, of),
  playplay: (before, after, of) => recordApi.editPlayplay({ ...moved(before, after), ...playFields(after) }, of),
  pupuniao: (before, after, of) => recordApi.editPupuniao({ ...moved(before, after), ...excretionFields(after) }, of),
  cleaningcare: (before, after, of) =>
    recordApi.editCleaningCare(
      { ...cared(before, after), cleaning_care_type_list: { [before.name]: after.remark } },
      of,
    ),
  cleaningdisinf: (before, after, of) =>
    recordApi.editCleaningDisinf(
      { ...cared(before, after), cleaning_disinf_type_list: { [before.name]: after.remark } },
      of,
    ),
  insectrepellent: (before, after, of) => recordApi.editQuchong(renamed(before, after), of),
  vaccinum: (before, after, of) => recordApi.editVaccinum(renamed(before, after), of),
  /** A weight keeps its time. */
  weight: ({ time }, { weight = 0 }, of) => request(kinds.weight.edit, { record_ts: time, weight }, of),
}

const timed = ({ time, tsId }: DiaryRecord) => ({ record_ts: time, ts_id: tsId })
const removeTaken: Removal<BasicKind> = (record, of) =>
  request(kinds.eat.remove, { ...timed(record), input_type: record.kind }, of)

const removals: { [K in RecordKind]: Removal<K> } = {
  eat: removeTaken,
  drink: removeTaken,
  health: removeTaken,
  medication: removeTaken,
  treatment: (record, of) => request(kinds.treatment.remove, timed(record), of),
  playplay: (record, of) => request(kinds.playplay.remove, timed(record), of),
  pupuniao: (record, of) => request(kinds.pupuniao.remove, timed(record), of),
  cleaningcare: ({ time, name }, of) =>
    request(kinds.cleaningcare.remove, { dateymd: time, cleaning_care_type: name }, of),
  cleaningdisinf: ({ time, name }, of) =>
    request(kinds.cleaningdisinf.remove, { dateymd: time, cleaning_disinf_type: name }, of),
  insectrepellent: ({ time, name }, of) => request(kinds.insectrepellent.remove, { dateymd: time, irtype: name }, of),
  vaccinum: ({ time, name }, of) => request(kinds.vaccinum.remove, { dateymd: time, irtype: name }, of),
  weight: ({ time }, of) => request(kinds.weight.remove, { record_ts: time }, of),
}

function written(petId: number, ...records: DiaryRecord[]) {
  const days = new Set(records.map(({ time }) => readTime(time)?.day ?? ''))
  const { kind } = records[0]!
  for (const day of days) dayWritten(day, kind, [petId])
}

/** Makes a record of the pet's diary what `after` says, its time included. */
export async function editRecord(petId: number, before: DiaryRecord, after: DiaryRecord) {
  await (edits[before.kind] as Edit<RecordKind>)(before, after, { petId })
  written(petId, before, after)
}

/** Takes a record out of the pet's diary. */
export async function deleteRecord(petId: number, record: DiaryRecord) {
  await (removals[record.kind] as Removal<RecordKind>)(record, { petId })
  written(petId, record)
}
