import { formatDateCompact } from '../../core/values/dates'
import { rules } from '../fields/rules'
import type { RecordKind } from '../kinds'
import type { NewRecord } from '../record'

/** A record of this moment, for the editor to begin with. `names`: what is done or given, where that is known. */
export function newRecord(kind: RecordKind, names: readonly string[] = []) {
  const [name] = names
  const content = rules[kind].blank()
  const known = {
    ...('remark' in content && name && { name }),
    ...('names' in content && { names: [...names] }),
    // One choice stands for both treatments.
    ...(kind === 'insectrepellent' && { names: [names.length > 1 ? '内外同驱' : (name ?? '内驱')] }),
  }
  const timed = rules[kind].timeLabel || kind === 'weight'
  const time = timed ? String(Math.floor(Date.now() / 1000)) : formatDateCompact()
  return { kind, ...content, ...known, time, photos: [] } as NewRecord
}
