import type { BodyOf, Path, WritePath } from '../../api'
import { generateRequestId } from '../core/requests/globalData'
import { write } from '../core/writing/keeper'
import { isUnanswered } from '../core/writing/edits'
import { credential } from '../core/session/session'
import { dayWritten } from './changes'
import { kinds, type BasicKind, type RecordKind } from './kinds'
import type { NewRecord } from './record'
import { endedSession } from './recordApi'
import { readTime } from './recordTime'
import { excretionFields, playFields, takenFields, visitFields } from './requestFields'

/** A record on its way into the diaries of one or several pets. */
export interface Entry {
  /** The host knows an entry by it: one that is sent again, because an answer got lost, is changed and not doubled. */
  id: string
  petIds: readonly number[]
  record: NewRecord
}

export interface Failure {
  entry: Entry
  error: unknown
}

/** What became of entries that were sent. One that is in neither list was never sent. */
export interface Outcome {
  saved: readonly Entry[]
  failures: readonly Failure[]
}

type AddPath<K extends RecordKind> = (typeof kinds)[K] extends { add: infer P extends Path }
  ? P
  : (typeof kinds)[K] extends { addForPets: infer P extends Path }
    ? P
    : never
type Fields<K extends RecordKind> = Omit<
  BodyOf<AddPath<K>>,
  'userid' | 'petid' | 'petid_list' | 'entry_id' | 'revision'
>
type ToFields<K extends RecordKind> = (record: NewRecord<K>) => Fields<K>

const pictures = ({ photos }: NewRecord) => photos.length > 0 && { pic_url_list: [...photos] }
const timed = (record: NewRecord) => ({ record_ts: record.time, ...pictures(record) })
const taken: ToFields<BasicKind> = record => ({ ...takenFields(record), ...timed(record) })
const cared = ({ time, name, photos }: NewRecord<'cleaningcare' | 'cleaningdisinf'>) => ({
  dateymd: time,
  ...(photos.length > 0 && { key_pic_url_list: { [name]: [...photos] } }),
})

const remarked = ({ name, remark }: { name: string; remark: string }) => ({ [name]: remark.trim() || '无' })

const fields: { [K in RecordKind]: ToFields<K> } = {
  eat: taken,
  drink: taken,
  health: taken,
  medication: taken,
  treatment: record => ({ ...visitFields(record), ...timed(record) }),
  playplay: record => ({ ...playFields(record), ...timed(record) }),
  pupuniao: record => ({ ...excretionFields(record), ...timed(record) }),
  cleaningcare: record => ({ ...cared(record), cleaning_care_type_list: remarked(record) }),
  cleaningdisinf: record => ({ ...cared(record), cleaning_disinf_type_list: remarked(record) }),
  insectrepellent: record => ({
    dateymd: record.time,
    irtype_list: record.names.flatMap(name => (name === '内外同驱' ? ['内驱', '外驱'] : [name])),
    ...pictures(record),
  }),
  vaccinum: record => ({ dateymd: record.time, irtype_list: [...record.names], ...pictures(record) }),
  weight: ({ weight = 0, time }) => ({ weight, record_ts: time }),
}

async function send({ id, petIds, record }: Entry, as: string) {
  const { add, addForPets }: { add?: WritePath; addForPets?: WritePath } = kinds[record.kind]
  const several = addForPets && (petIds.length > 1 || !add)
  if (!several && petIds.length !== 1) throw new Error('请选择一只宠物')
  const body = {
    ...(several ? { petid_list: [...petIds] } : { petid: petIds[0]! }),
    ...(fields[record.kind] as ToFields<RecordKind>)(record),
    entry_id: id,
  }
  await write((several ? addForPets : add)!, body as never, { as })
}

/** A day of a pet's diary, and what was written there. */
interface Place {
  petId: number
  kind: RecordKind
  day: string
}
const placesOf = ({ petIds, record }: Entry): Place[] =>
  petIds.map(petId => ({ petId, kind: record.kind, day: readTime(record.time)?.day ?? '' }))

/** Where each entry stands, or may stand while no answer has told, by its id. */
const known = new Map<string, Place[]>()

/** Each place is told once. An entry that is sent again leaves those that it had before. */
function tell({ saved, failures }: Outcome) {
  const unanswered = failures.filter(({ error }) => isUnanswered(error)).map(({ entry }) => entry)
  const sent = [...saved, ...unanswered]
  for (const entry of sent) known.set(entry.id, [...(known.get(entry.id) ?? []), ...placesOf(entry)])
  const places = new Map(sent.flatMap(({ id }) => known.get(id)!.map(place => [Object.values(place).join(' '), place])))
  for (const entry of saved) known.set(entry.id, placesOf(entry))
  for (const { day, kind, petId } of places.values()) dayWritten(day, kind, [petId])
}

/** All at once, or one after another: every one of them, or only up to the first that fails. */
export type Order = 'together' | 'inTurn' | 'untilFailure'

/** Writes entries into the diaries. It ends when it is known what became of each, and everyone who shows them knows too. */
export async function writeEntries(entries: readonly Entry[], order: Order = 'together'): Promise<Outcome> {
  const outcome = { saved: [] as Entry[], failures: [] as Failure[] }
  const as = credential()
  async function finish(entry: Entry) {
    try {
      await send(entry, as)
      outcome.saved.push(entry)
    } catch (error) {
      outcome.failures.push({ entry, error: endedSession(error) })
    }
  }
  if (order === 'together') await Promise.all(entries.map(finish))
  else
    for (const entry of entries) {
      await finish(entry)
      if (order === 'untilFailure' && outcome.failures.length) break
    }
  tell(outcome)
  return outcome
}

/** Writes one record, for one pet or the same for several. Tried again after a failure, it keeps its id. */
export async function addRecord(petIds: readonly number[], record: NewRecord, id = generateRequestId()) {
  const [failure] = (await writeEntries([{ id, petIds, record }])).failures
  if (failure) throw failure.error
}
