import type { Excretion, Play, RecordKind, Visit } from '../../api/diary'
import type { entries } from '../../api/entries'
import { changesIn } from '../core/changes'
import { Refusal, type Context, type Handlers } from '../core/context'
import { ownPet } from '../pets'
import { isNewest, type Sent } from '../core/sendings'
import { blocks } from './blocks'
import {
  changeRecord,
  findRecord,
  removeRecord,
  saveRecord,
  withdraw,
  type Contents,
  type NewRecord,
  type Which,
} from './records'

type TimedKind = 'eat' | 'drink' | 'health' | 'medication' | 'treatment' | 'playplay' | 'pupuniao'
type CareKind = 'cleaningcare' | 'cleaningdisinf'
type GivenKind = 'insectrepellent' | 'vaccinum'

const play = ({ playtype, playname }: Play): Play => ({ playtype, playname })
const excretion = ({ urinevolume, pupu, notes }: Excretion): Excretion => ({ urinevolume, pupu, notes })
const visit = ({ hospitalname, cat_health_indicators, doctorconclusion, doctortreatment }: Visit): Visit => ({
  hospitalname,
  cat_health_indicators,
  doctorconclusion,
  doctortreatment,
})

/** Writes for pets that the caller may write for, all of it or nothing. */
function write(context: Context, petids: number[], work: (petid: number) => void) {
  for (const petid of petids) ownPet(context, petid)
  context.db.transaction(() => new Set(petids).forEach(work))
  return {}
}

const gone = () => new Refusal('记录不存在或已被删除', 404)

/** Writes what an entry says. Sent again, perhaps for other pets by now, it takes the place of what it said before. */
export function enter(
  context: Context,
  petids: number[],
  kind: RecordKind,
  entry: Sent,
  save: (petid: number) => void,
) {
  const { db, user } = context
  return db.transaction(() => {
    if (!isNewest(db, user.userId, entry)) return {}
    if (entry.entry_id) withdraw(db, user.userId, { kind, entryId: entry.entry_id, petids })
    return write(context, petids, save)
  })
}

/** Changes a record that is there, as its owner wants it now. */
const amend = (context: Context, entry: Sent & { petid: number }, work: (petid: number) => void) =>
  context.db.transaction(() =>
    isNewest(context.db, context.user.userId, entry) ? write(context, [entry.petid], work) : {},
  )

interface Timed extends Sent {
  record_ts: number
  pic_url_list?: string[]
}
function add<K extends TimedKind>(context: Context, petids: number[], kind: K, entry: Timed, content: Contents[K]) {
  const record = {
    kind,
    at: entry.record_ts,
    entryId: entry.entry_id,
    content,
    photos: entry.pic_url_list?.map(context.path),
  }
  return enter(context, petids, kind, entry, petid =>
    saveRecord(context.db, context.now, { petid, ...record } as NewRecord),
  )
}

interface Said<K extends RecordKind> {
  at?: number
  content?: Contents[K]
  photos?: string[]
}
/** Each thing that a record says, so that it can be changed alone. */
function partsOf({ at, content, photos }: Said<RecordKind>): Record<string, unknown> {
  // Some old lists lie in another.
  const said = Array.isArray(content) && Array.isArray(content[0]) ? content[0] : content
  return { at, photos, ...(typeof said === 'object' ? { ...said } : { content: said }) }
}
const labels = { at: '时间', photos: '照片', notes: '备注', doctortreatment: '备注', content: '内容' }

/** Changes a record, but for what the sender left as it was `before`. */
function correct<K extends RecordKind>(
  context: Context,
  record: Which & { kind: K },
  wanted: Said<K>,
  before?: Said<K>,
) {
  const { db, now, address } = context
  const held = findRecord(db, record)
  if (!held) throw gone()
  const page = { records: [held], more: false } as never
  const parts = partsOf(held)
  const changes = changesIn(parts, partsOf(wanted), before && partsOf(before), labels, {
    [record.kind]: blocks[record.kind](page, address),
  })
  const { at, photos, ...said } = { ...parts, ...changes }
  const content = Array.isArray(held.content)
    ? Object.values(said)
    : typeof held.content === 'object'
      ? said
      : said.content
  changeRecord(db, now, record, { at, photos, content } as Said<K>)
}

interface Changed extends Sent {
  petid: number
  ori_record_ts: number
  ori_ts_id: string
  tar_record_ts?: number
  pic_url_list?: string[]
  record_before?: { pic_url_list?: string[] }
}
const change = <K extends TimedKind>(
  context: Context,
  kind: K,
  entry: Changed,
  content: Contents[K],
  before?: Partial<Contents[K]>,
) =>
  amend(context, entry, petid => {
    const wanted = { at: entry.tar_record_ts, content, photos: entry.pic_url_list?.map(context.path) }
    const photos = entry.record_before?.pic_url_list?.map(context.path)
    const taken = entry.record_before && { at: entry.ori_record_ts, content: before as Contents[K], photos }
    correct(context, { petid, kind, id: Number(entry.ori_ts_id) }, wanted, taken)
  })

const remove = (context: Context, kind: TimedKind, { petid, ts_id }: { petid: number; ts_id: string }) =>
  write(context, [petid], () => removeRecord(context.db, { petid, kind, id: Number(ts_id) }))

type DatedKind = CareKind | GivenKind
const removeNamed = (
  context: Context,
  kind: DatedKind,
  { petid, dateymd, ts_id }: { petid: number; dateymd: string; ts_id?: string },
  name: string,
) =>
  write(
    context,
    [petid],
    () =>
      (ts_id && removeRecord(context.db, { petid, kind, id: Number(ts_id) })) ||
      removeRecord(context.db, { petid, kind, at: Number(dateymd), name }),
  )

/** Treatment inside and outside at once counts as one of each. */
const ways = (name: string) => (name === '内外同驱' ? ['内驱', '外驱'] : [name])

interface Given extends Sent {
  petid_list: number[]
  irtype_list: string[]
  dateymd: string
  pic_url_list?: string[]
}
const give = (context: Context, kind: GivenKind, entry: Given) =>
  enter(context, entry.petid_list, kind, entry, petid => {
    const photos = entry.pic_url_list?.map(context.path)
    const record = { petid, kind, at: Number(entry.dateymd), entryId: entry.entry_id, content: null, photos }
    for (const name of new Set(entry.irtype_list.flatMap(ways)))
      saveRecord(context.db, context.now, { ...record, name })
  })

interface Renamed extends Sent {
  petid: number
  ori_ts_id?: string
  ori_date: string
  ori_irtype: string
  target_date: string
  target_irtype: string
  pic_url_list?: string[]
  record_before?: { pic_url_list?: string[] }
}
const rename = (context: Context, kind: GivenKind, entry: Renamed) =>
  amend(context, entry, petid => {
    const { db, now, address, path } = context
    const called = (day: string, type: string) =>
      ways(type).flatMap(name => findRecord(db, { petid, kind, at: Number(day), name }) ?? [])
    const known = entry.ori_ts_id && findRecord(db, { petid, kind, id: Number(entry.ori_ts_id) })
    const named = known ? [known] : called(entry.ori_date, entry.ori_irtype)
    // Sent again, because an answer got lost, it meets what it has moved already.
    const found = named.length ? named : called(entry.target_date, entry.target_irtype)
    const [first] = found
    if (!first) throw gone()

    const held = { at: String(first.at), name: first.name, photos: first.photos }
    const wanted = { at: entry.target_date, name: entry.target_irtype, photos: entry.pic_url_list?.map(path) }
    const photos = entry.record_before?.pic_url_list?.map(path)
    const taken = known ? { at: entry.ori_date, name: entry.ori_irtype, photos } : undefined
    const page = { records: found, more: false } as never
    const after = { ...held, ...changesIn(held, wanted, taken, labels, { [kind]: blocks[kind](page, address) }) }
    for (const { id } of found) removeRecord(db, { petid, kind, id })
    for (const [index, name] of ways(after.name).entries()) {
      const record = { petid, kind, at: Number(after.at), name, id: found[index]?.id }
      saveRecord(db, now, { ...record, content: null, photos: after.photos })
    }
  })

interface Care extends Sent {
  dateymd: string
  key_pic_url_list?: Record<string, string[]>
}
/** A name may be any word, even one that every object knows. */
const photosOf = (context: Context, { key_pic_url_list: photos = {} }: Partial<Care>, name: string) =>
  Object.hasOwn(photos, name) ? photos[name]!.map(context.path) : undefined

function careFor(context: Context, petids: number[], kind: CareKind, entry: Care, remarks: Record<string, string>) {
  return enter(context, petids, kind, entry, petid => {
    const record = { petid, kind, at: Number(entry.dateymd), entryId: entry.entry_id }
    for (const [name, content] of Object.entries(remarks))
      saveRecord(context.db, context.now, { ...record, name, content, photos: photosOf(context, entry, name) })
  })
}
const changeCare = (
  context: Context,
  kind: CareKind,
  entry: Care & { petid: number; record_before?: Partial<Care> },
  remarks: Record<string, string>,
  before: Record<string, string> = {},
) =>
  amend(context, entry, petid => {
    for (const [name, content] of Object.entries(remarks)) {
      const record = { petid, kind, at: Number(entry.dateymd), name }
      const taken = entry.record_before && {
        content: Object.hasOwn(before, name) ? before[name] : undefined,
        photos: photosOf(context, entry.record_before, name),
      }
      correct(context, record, { content, photos: photosOf(context, entry, name) }, taken)
    }
  })

const weight = (petid: number, at: number) => ({ petid, kind: 'weight' as const, at, name: '' })
/** Work on weights, after which each pet's profile shows the newest, weighed or typed there. */
const weigh = (context: Context, petid: number, work: () => void) =>
  write(context, [petid], () => {
    work()
    context.db.run(
      `UPDATE pet SET weight = coalesce(
        (SELECT CAST(content AS REAL) FROM record WHERE petid = pet.petid AND kind = 'weight'
          AND at >= coalesce(typed_at, 0) ORDER BY at DESC LIMIT 1),
        typed_weight, 0
      ) WHERE owner_id = ?`,
      context.user.userId,
    )
  })

export const entryHandlers: Handlers<typeof entries> = {
  '/daily_data/single_eat_and_drink': (body, context) =>
    add(context, [body.petid], body.input_type, body, body.msg_json),
  '/daily_data/batch_single_eat_and_drink': (body, context) =>
    add(context, body.petid_list, body.input_type, body, body.msg_json),
  '/daily_data/playplay': (body, context) => add(context, [body.petid], 'playplay', body, play(body)),
  '/daily_data/batch_playplay': (body, context) => add(context, body.petid_list, 'playplay', body, play(body)),
  '/daily_data/pupuniao_input': (body, context) => add(context, [body.petid], 'pupuniao', body, excretion(body)),
  '/daily_data/batch_pupuniao_input': (body, context) =>
    add(context, body.petid_list, 'pupuniao', body, excretion(body)),
  '/daily_data/goto_hosipital': (body, context) => add(context, [body.petid], 'treatment', body, visit(body)),
  '/daily_data/quchong': (body, context) => give(context, 'insectrepellent', body),
  '/daily_data/vaccinum': (body, context) => give(context, 'vaccinum', body),
  '/daily_data/cleaning_care_input': (body, context) =>
    careFor(context, [body.petid], 'cleaningcare', body, body.cleaning_care_type_list),
  '/daily_data/batch_cleaning_care_input': (body, context) =>
    careFor(context, body.petid_list, 'cleaningcare', body, body.cleaning_care_type_list),
  '/daily_data/cleaning_disinf_input': (body, context) =>
    careFor(context, [body.petid], 'cleaningdisinf', body, body.cleaning_disinf_type_list),
  '/daily_data/batch_cleaning_disinf_input': (body, context) =>
    careFor(context, body.petid_list, 'cleaningdisinf', body, body.cleaning_disinf_type_list),
  '/account_sys/update_pet_weight': (body, context) =>
    weigh(context, body.petid, () =>
      enter(context, [body.petid], 'weight', body, petid => {
        // Each weighing counts, also two of one second.
        let at = body.record_ts
        while (findRecord(context.db, weight(petid, at))) at++
        saveRecord(context.db, context.now, { ...weight(petid, at), entryId: body.entry_id, content: body.weight })
      }),
    ),

  '/daily_data/edit_eat_and_drink': (body, context) =>
    change(context, body.input_type, body, body.msg_json, body.record_before?.msg_json),
  '/daily_data/edit_playplay': (body, context) => change(context, 'playplay', body, play(body), body.record_before),
  '/daily_data/edit_pupuniao': (body, context) =>
    change(context, 'pupuniao', body, excretion(body), body.record_before),
  '/daily_data/edit_goto_hosipital': (body, context) =>
    change(context, 'treatment', body, visit(body), body.record_before),
  '/daily_data/edit_quchong': (body, context) => rename(context, 'insectrepellent', body),
  '/daily_data/edit_vaccinum': (body, context) => rename(context, 'vaccinum', body),
  '/daily_data/edit_cleaning_care': (body, context) =>
    changeCare(
      context,
      'cleaningcare',
      body,
      body.cleaning_care_type_list,
      body.record_before?.cleaning_care_type_list,
    ),
  '/daily_data/edit_cleaning_disinf': (body, context) =>
    changeCare(
      context,
      'cleaningdisinf',
      body,
      body.cleaning_disinf_type_list,
      body.record_before?.cleaning_disinf_type_list,
    ),
  '/account_sys/update_pet_weight_record': (body, context) =>
    weigh(context, body.petid, () => {
      const before = body.record_before && { content: body.record_before.weight }
      amend(context, body, () => correct(context, weight(body.petid, body.record_ts), { content: body.weight }, before))
    }),

  '/daily_data/del_single_eat_and_drink': (body, context) => remove(context, body.input_type, body),
  '/daily_data/del_playplay': (body, context) => remove(context, 'playplay', body),
  '/daily_data/del_pupuniao_input': (body, context) => remove(context, 'pupuniao', body),
  '/daily_data/del_goto_hosipital': (body, context) => remove(context, 'treatment', body),
  '/daily_data/del_quchong': (body, context) => removeNamed(context, 'insectrepellent', body, body.irtype),
  '/daily_data/del_vaccinum': (body, context) => removeNamed(context, 'vaccinum', body, body.irtype),
  '/daily_data/del_cleaning_care': (body, context) =>
    removeNamed(context, 'cleaningcare', body, body.cleaning_care_type),
  '/daily_data/del_cleaning_disinf': (body, context) =>
    removeNamed(context, 'cleaningdisinf', body, body.cleaning_disinf_type),
  '/daily_data/del_pet_weight_record': (body, context) =>
    weigh(context, body.petid, () => removeRecord(context.db, weight(body.petid, body.record_ts))),
}
