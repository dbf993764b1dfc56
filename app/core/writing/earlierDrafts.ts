import { storage } from '../../platform/storage'
import { allDrafts } from './keptDrafts'

/** How forms are called now that version 2.11 kept under another name, with an id beside what was typed. */
const names: Record<string, string> = {
  address: 'address:',
  item: 'new item',
  reminder: 'reminder:',
  weight: 'weighing',
}

/** Before any form opens: what was left unsaved before an update is found after it. */
export function renewDrafts() {
  for (const key of allDrafts()) {
    const kept = storage.get(key)!
    const { id, entryId, record, values, form } = (kept.content ?? {}) as Record<string, unknown>
    if (!id && !entryId) continue
    const [kind = '', ...rest] = kept.form.split(' ')
    if (record) storage.set(key, { ...kept, form: `record ${kept.form}`, content: record })
    else if (names[kind]) storage.set(key, { ...kept, form: [names[kind], ...rest].join(' '), content: values ?? form })
  }
}
