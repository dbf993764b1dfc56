import type { RecordKind } from '../../api/diary'
import { changesIn } from '../core/changes'
import { Refusal, type Context } from '../core/context'
import { isNewest, type Sent } from '../core/sendings'
import { ownPet } from '../pets'
import { blocks } from './blocks'
import { changeRecord, findRecord, withdraw, type Contents, type Which } from './records'

// How anything gets into the diary: once, and without losing what others wrote.

/** Writes for pets that the caller may write for, all of it or nothing. */
export function write(context: Context, petids: number[], work: (petid: number) => void) {
  for (const petid of petids) ownPet(context, petid)
  context.db.transaction(() => new Set(petids).forEach(work))
  return {}
}

export const gone = () => new Refusal('记录不存在或已被删除', 404)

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
export const amend = (context: Context, entry: Sent & { petid: number }, work: (petid: number) => void) =>
  context.db.transaction(() =>
    isNewest(context.db, context.user.userId, entry) ? write(context, [entry.petid], work) : {},
  )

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
export const labels = { at: '时间', photos: '照片', notes: '备注', doctortreatment: '备注', content: '内容' }

/** Changes a record, but for what the sender left as it was `before`. */
export function correct<K extends RecordKind>(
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
