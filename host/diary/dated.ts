/*
 * Writes, moves and deletes records that belong to a whole day and are told apart by their name.
 * Additions go through `enter` and changes through `amend`, both of which hand a pet's id to a
 * callback that does the work, while deletions go through `write`. A day arrives as YYYYMMDD text
 * and is looked up and stored as the number it spells, such as 20260520.
 */
import { changesIn } from '../core/changes'
import type { Context } from '../core/context'
import type { Sent } from '../core/sendings'
import { blocks } from './blocks'
import { findRecord, removeRecord, saveRecord } from './records'
import { amend, correct, enter, gone, labels, write } from './writing'

// What has a day and a name, but no time of day: treatments that are given, and care.

type CareKind = 'cleaningcare' | 'cleaningdisinf'
type GivenKind = 'insectrepellent' | 'vaccinum'

/**
 * An id is tried first. Day and name are used where no id was sent or where the removal by id
 * answers nothing truthy.
 */
export const removeNamed = (
  context: Context,
  kind: CareKind | GivenKind,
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
export const give = (context: Context, kind: GivenKind, entry: Given) =>
  enter(context, entry.petid_list, kind, entry, petid => {
    // Without a list this stays undefined, which is not the same as an empty list of photos.
    const photos = entry.pic_url_list?.map(context.path)
    const record = { petid, kind, at: Number(entry.dateymd), entryId: entry.entry_id, content: null, photos }
    // The Set comes after the split, so 内外同驱 sent together with 内驱 still gives two records and not
    // three.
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
export const rename = (context: Context, kind: GivenKind, entry: Renamed) =>
  amend(context, entry, petid => {
    const { db, now, address, path } = context
    // Looks up each half of a combined name and drops those not found, so the answer holds no, one
    // or two records.
    const called = (day: string, type: string) =>
      ways(type).flatMap(name => findRecord(db, { petid, kind, at: Number(day), name }) ?? [])
    // With an id that still exists just that one record is moved, even if the name sent with it is
    // the combined one.
    const known = entry.ori_ts_id && findRecord(db, { petid, kind, id: Number(entry.ori_ts_id) })
    const named = known ? [known] : called(entry.ori_date, entry.ori_irtype)
    // Sent again, because an answer got lost, it meets what it has moved already.
    const found = named.length ? named : called(entry.target_date, entry.target_irtype)
    const [first] = found
    if (!first) throw gone()

    // Where two records were found, the first speaks for both: its day, name and photos are what
    // the wish is compared with.
    const held = { at: String(first.at), name: first.name, photos: first.photos }
    const wanted = { at: entry.target_date, name: entry.target_irtype, photos: entry.pic_url_list?.map(path) }
    const photos = entry.record_before?.pic_url_list?.map(path)
    // What the sender believed to be stored counts only if the id found the record. Otherwise the
    // comparison runs without it.
    const taken = known ? { at: entry.ori_date, name: entry.ori_irtype, photos } : undefined
    const page = { records: found, more: false } as never
    const after = { ...held, ...changesIn(held, wanted, taken, labels, { [kind]: blocks[kind](page, address) }) }
    // All found records go before any is saved. When 内驱 and 外驱 become a single name, the second
    // would otherwise stay behind under its old one.
    for (const { id } of found) removeRecord(db, { petid, kind, id })
    // New records take over the found ids in order. Two names made from one record leave the
    // second without an id to reuse.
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

export function careFor(
  context: Context,
  petids: number[],
  kind: CareKind,
  entry: Care,
  remarks: Record<string, string>,
) {
  // `remarks` decides which names are saved. Photos under a name that has no remark are not looked
  // at.
  return enter(context, petids, kind, entry, petid => {
    const record = { petid, kind, at: Number(entry.dateymd), entryId: entry.entry_id }
    for (const [name, content] of Object.entries(remarks))
      saveRecord(context.db, context.now, { ...record, name, content, photos: photosOf(context, entry, name) })
  })
}
export const changeCare = (
  context: Context,
  kind: CareKind,
  entry: Care & { petid: number; record_before?: Partial<Care> },
  remarks: Record<string, string>,
  before: Record<string, string> = {},
) =>
  amend(context, entry, petid => {
    // Names that are not among the remarks are left as they are, so one care can change without
    // touching the others of its day.
    for (const [name, content] of Object.entries(remarks)) {
      const record = { petid, kind, at: Number(entry.dateymd), name }
      // Without `record_before` there is nothing to compare with, and `correct` gets undefined
      // instead of an object with empty fields.
      const taken = entry.record_before && {
        content: Object.hasOwn(before, name) ? before[name] : undefined,
        photos: photosOf(context, entry.record_before, name),
      }
      correct(context, record, { content, photos: photosOf(context, entry, name) }, taken)
    }
  })
