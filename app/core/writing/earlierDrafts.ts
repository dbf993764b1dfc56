import { storage } from '../../platform/storage'
import { allDrafts, idIn } from './keptDrafts'

/** How forms are called now that version 2.11 kept under another name, with an id beside what was typed. */
const names: Record<string, string> = {
  address: 'address:',
  item: 'new item',
  reminder: 'reminder:',
  weight: 'weighing',
}

/** Before any form opens: what was left unsaved before an update is found after it, under the id that it may have been sent with. */
export function renewDrafts() {
  for (const key of allDrafts()) {
    const kept = storage.get(key)!
    const { id, entryId, entry_id, record, values, form, ...rest } = (kept.content ?? {}) as Record<string, unknown>
    const before = id ?? entryId ?? entry_id
    if (typeof before !== 'string') continue
    const [kind = '', ...what] = kept.form.split(' ')
    storage.remove(key)
    storage.set(`${key.slice(0, -idIn(key).length)}${before}` as typeof key, {
      ...kept,
      form: record ? `record ${kept.form}` : [names[kind] ?? kind, ...what].join(' '),
      content: record ?? values ?? form ?? rest,
    })
  }
}
