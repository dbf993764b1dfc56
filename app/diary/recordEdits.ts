import { apiPost } from '../core/client'
import { dayWritten } from './changes'
import { kinds, type RecordKind } from './kinds'
import type { DiaryRecord } from './record'
import { readTime } from './recordTime'

/** Whoever asks shows what went wrong. */
const quiet = { showNativeToast: false }

type Removal<K extends RecordKind> = (petid: number, record: DiaryRecord<K>) => Promise<unknown>

const timed = (petid: number, { time, tsId }: DiaryRecord) => ({ petid, record_ts: time, ts_id: tsId })
const taken: Removal<'eat' | 'drink' | 'health' | 'medication'> = (petid, record) =>
  apiPost(kinds[record.kind].remove, { ...timed(petid, record), input_type: record.kind }, quiet)

const removals: { [K in RecordKind]: Removal<K> } = {
  eat: taken,
  drink: taken,
  health: taken,
  medication: taken,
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

/** Takes a record out of the pet's diary. */
export async function deleteRecord(petId: number, record: DiaryRecord) {
  await (removals[record.kind] as Removal<RecordKind>)(petId, record)
  dayWritten(readTime(record.time)?.day ?? '', record.kind, [petId])
}
