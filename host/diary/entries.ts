/*
 * Answers the requests that add, change or delete diary records of pets. The table at the end maps
 * routes to a few helpers: kinds with a time of day go through add, change and remove, kinds kept
 * by day and name go to the functions from dated, and weights are wrapped in weigh. Where add is
 * used, single and batch routes share one path, a single pet being passed as a list of one. The
 * row work happens in callbacks handed to enter, amend and write.
 */
import type { Excretion, Play, Visit } from '../../api/diary'
import type { entries } from '../../api/entries'
import type { Context, Handlers } from '../core/context'
import type { Sent } from '../core/sendings'
import { careFor, changeCare, give, removeNamed, rename } from './dated'
import { findRecord, removeRecord, saveRecord, type Contents, type NewRecord } from './records'
import { amend, correct, enter, write } from './writing'

/**
 * These kinds are saved without a name, so a pet can have several of one kind in the same second.
 * Only the entry id tells a repeated one from a new one.
 */
type TimedKind = 'eat' | 'drink' | 'health' | 'medication' | 'treatment' | 'playplay' | 'pupuniao'

/**
 * Picks the content fields out of a whole request body. Passing the body itself would store its
 * other fields, such as the pet ids, in the record's content.
 */
const play = ({ playtype, playname }: Play): Play => ({ playtype, playname })
const excretion = ({ urinevolume, pupu, notes }: Excretion): Excretion => ({ urinevolume, pupu, notes })
const visit = ({ hospitalname, cat_health_indicators, doctorconclusion, doctortreatment }: Visit): Visit => ({
  hospitalname,
  cat_health_indicators,
  doctorconclusion,
  doctortreatment,
})

interface Timed extends Sent {
  record_ts: number
  pic_url_list?: string[]
}
/**
 * Builds the record once and saves a copy for every pet that enter hands to the callback. Since
 * the entry id goes along, saveRecord updates the row that already has this id, pet and kind
 * instead of adding a second one. Without a photo list, photos stays undefined and is stored as an
 * empty list.
 */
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

interface Changed extends Sent {
  petid: number
  ori_record_ts: number
  ori_ts_id: string
  /**
   * The time to move the record to; ori_record_ts is the one it had.
   */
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
    // Time and photos stay undefined when the body has none, which is different from an empty
    // photo list.
    const wanted = { at: entry.tar_record_ts, content, photos: entry.pic_url_list?.map(context.path) }
    const photos = entry.record_before?.pic_url_list?.map(context.path)
    // What the caller says the record held before. It is undefined without record_before, and its
    // time comes from ori_record_ts, which lies outside that object. The cast hides that the
    // earlier content may lack fields.
    const taken = entry.record_before && { at: entry.ori_record_ts, content: before as Contents[K], photos }
    correct(context, { petid, kind, id: Number(entry.ori_ts_id) }, wanted, taken)
  })

/**
 * The id arrives as text and is compared as a number. Pet and kind must match as well, so an id
 * that belongs to another pet or kind deletes nothing.
 */
const remove = (context: Context, kind: TimedKind, { petid, ts_id }: { petid: number; ts_id: string }) =>
  write(context, [petid], () => removeRecord(context.db, { petid, kind, id: Number(ts_id) }))

/**
 * The key of a weighing. The empty name matters: it makes saveRecord look for an existing record
 * and brings the row under the unique index on pet, kind, time and name, so a pet has at most one
 * weight a second.
 */
const weight = (petid: number, at: number) => ({ petid, kind: 'weight' as const, at, name: '' })
/** Work on weights, after which each pet's profile shows the newest, weighed or typed there. */
const weigh = (context: Context, petid: number, work: () => void) =>
  write(context, [petid], () => {
    // Has to come first, as the update below reads the records this leaves behind.
    work()
    // A weighing counts if it is no older than the typed weight. With 4.5 typed at second 1000 and
    // 4.2 weighed at 900, the profile shows 4.5; another weighing of 4.3 at 1000 or later makes it
    // 4.3, and deleting that one brings back 4.5. With neither, it is 0. Every pet of the owner is
    // recomputed, which changes nothing for those whose records stayed the same.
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
        // Moves on to the first free second: with weights at 100 and 101, a new one for 100 lands
        // on 102. Without this, saveRecord would treat it as a repeat and join it with the weight
        // already there.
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
      // Wraps the bare number in the shape that correct is given for other kinds; there is no
      // earlier time or photo list to pass.
      const before = body.record_before && { content: body.record_before.weight }
      // Weights are found by their time and empty name, not by an id. This runs inside weigh, so
      // correcting the newest weight also reaches the profile.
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
