import { apiPost } from '../core/client'
import { petStore } from '../pets/petStore'
import { dayWritten } from './changes'
import { kinds, type BasicKind, type RecordKind } from './kinds'
import { toSlots, type DiaryRecord } from './record'
import { readTime } from './recordTime'

/** Whoever asks shows what went wrong. */
const quiet = { showNativeToast: false }

/** `before` says which record it is. */
type Edit<K extends RecordKind> = (petid: number, before: DiaryRecord<K>, after: DiaryRecord<K>) => Promise<unknown>
type Removal<K extends RecordKind> = (petid: number, record: DiaryRecord<K>) => Promise<unknown>

const moved = (petid: number, before: DiaryRecord, after: DiaryRecord) => ({
  petid,
  ori_record_ts: before.time,
  ori_ts_id: before.tsId,
  tar_record_ts: after.time,
  pic_url_list: [...after.photos],
})
const renamed = (
  petid: number,
  before: DiaryRecord<'insectrepellent' | 'vaccinum'>,
  after: DiaryRecord<'insectrepellent' | 'vaccinum'>,
) => ({
  petid,
  ori_date: before.time,
  ori_irtype: before.name,
  target_date: after.time,
  target_irtype: after.name,
  pic_url_list: [...after.photos],
})
/** Care stays on its day and under its name. */
const cared = (petid: number, { time, name }: DiaryRecord<'cleaningcare' | 'cleaningdisinf'>, after: DiaryRecord) => ({
  petid,
  dateymd: time,
  key_pic_url_list: { [name]: [...after.photos] },
})

const editTaken: Edit<BasicKind> = (petid, before, after) =>
  apiPost(
    kinds[after.kind].edit,
    { ...moved(petid, before, after), input_type: after.kind, msg_json: toSlots(after.kind, after) },
    quiet,
  )

const edits: { [K in RecordKind]: Edit<K> } = {
  eat: editTaken,
  drink: editTaken,
  health: editTaken,
  medication: editTaken,
  treatment: (petid, before, after) => {
    const { hospitalname, cat_health_indicators, doctorconclusion, doctortreatment } = after
    const visit = { hospitalname, cat_health_indicators, doctorconclusion, doctortreatment }
    return apiPost(kinds.treatment.edit, { ...moved(petid, before, after), ...visit }, quiet)
  },
  playplay: (petid, before, after) => {
    const { playname, playtype } = after
    return apiPost(kinds.playplay.edit, { ...moved(petid, before, after), playname, playtype }, quiet)
  },
  pupuniao: (petid, before, after) => {
    const { urinevolume, pupu, notes } = after
    return apiPost(kinds.pupuniao.edit, { ...moved(petid, before, after), urinevolume, pupu, notes }, quiet)
  },
  cleaningcare: (petid, before, after) =>
    apiPost(
      kinds.cleaningcare.edit,
      { ...cared(petid, before, after), cleaning_care_type_list: { [before.name]: after.remark } },
      quiet,
    ),
  cleaningdisinf: (petid, before, after) =>
    apiPost(
      kinds.cleaningdisinf.edit,
      { ...cared(petid, before, after), cleaning_disinf_type_list: { [before.name]: after.remark } },
      quiet,
    ),
  insectrepellent: (petid, before, after) => apiPost(kinds.insectrepellent.edit, renamed(petid, before, after), quiet),
  vaccinum: (petid, before, after) => apiPost(kinds.vaccinum.edit, renamed(petid, before, after), quiet),
  /** A weight keeps its time. */
  weight: (petid, { time }, { weight = 0 }) => apiPost(kinds.weight.edit, { petid, record_ts: time, weight }, quiet),
}

const timed = (petid: number, { time, tsId }: DiaryRecord) => ({ petid, record_ts: time, ts_id: tsId })
const removeTaken: Removal<BasicKind> = (petid, record) =>
  apiPost(kinds[record.kind].remove, { ...timed(petid, record), input_type: record.kind }, quiet)

const removals: { [K in RecordKind]: Removal<K> } = {
  eat: removeTaken,
  drink: removeTaken,
  health: removeTaken,
  medication: removeTaken,
  treatment: (petid, record) => apiPost(kinds.treatment.remove, timed(petid, record), quiet),
  playplay: (petid, record) => apiPost(kinds.playplay.remove, timed(petid, record), quiet),
  pupuniao: (petid, record) => apiPost(kinds.pupuniao.remove, timed(petid, record), quiet),
  cleaningcare: (petid, { time, name }) =>
    apiPost(kinds.cleaningcare.remove, { petid, dateymd: time, cleaning_care_type: name }, quiet),
  cleaningdisinf: (petid, { time, name }) =>
    apiPost(kinds.cleaningdisinf.remove, { petid, dateymd: time, cleaning_disinf_type: name }, quiet),
  insectrepellent: (petid, { time, name }) =>
    apiPost(kinds.insectrepellent.remove, { petid, dateymd: time, irtype: name }, quiet),
  vaccinum: (petid, { time, name }) => apiPost(kinds.vaccinum.remove, { petid, dateymd: time, irtype: name }, quiet),
  weight: (petid, { time }) => apiPost(kinds.weight.remove, { petid, record_ts: time }, quiet),
}

function written(petId: number, ...records: DiaryRecord[]) {
  const days = new Set(records.map(({ time }) => readTime(time)?.day ?? ''))
  const { kind } = records[0]!
  for (const day of days) dayWritten(day, kind, [petId])
  // The pet's card shows its newest weight.
  if (kind === 'weight') petStore.refresh().catch(error => console.warn('[diary]', error))
}

/** Makes a record of the pet's diary what `after` says, its time included. */
export async function editRecord(petId: number, before: DiaryRecord, after: DiaryRecord) {
  await (edits[before.kind] as Edit<RecordKind>)(petId, before, after)
  written(petId, before, after)
}

/** Takes a record out of the pet's diary. */
export async function deleteRecord(petId: number, record: DiaryRecord) {
  await (removals[record.kind] as Removal<RecordKind>)(petId, record)
  written(petId, record)
}
