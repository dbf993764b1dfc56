import { createApp, watch } from 'vue'
import { generateRequestId } from '../../core/requests/globalData'
import { editsOf } from '../../core/writing/edits'
import { tellFailure } from '../../core/useAction'
import { openPages, providePage, topPage } from '../../platform/pages'
import { addRecord } from '../diaryWriter'
import type { DiaryRecord, NewRecord } from '../record'
import { editRecord, heldRecord } from '../recordEdits'

export interface Editing {
  /** What is being written, whenever it is opened again. */
  name: string
  /** What the editor shows at first. */
  record: NewRecord
  isNew: boolean
  /** Sent again under the same id, it stands once. */
  write: (record: NewRecord, id: string) => Promise<unknown>
  /** How the record is now that somebody else was faster, from what `write` failed with. */
  heldIn?: (error: unknown) => NewRecord | undefined
}

let opening = false

/** Lays the editor over the page that is on top. Answers what was saved, or nothing when its owner left it. */
async function open(editing: Editing) {
  const page = topPage.value
  if (!page || opening) return
  opening = true
  try {
    const { default: RecordEditor } = await import('./RecordEditor.vue')
    if (topPage.value !== page) return
    return new Promise<NewRecord | undefined>(resolve => {
      // Somebody may be sent to sign in, for example.
      const unwatch = watch(openPages, pages => pages.includes(page) || onAnswer())
      function onAnswer(saved?: NewRecord) {
        unwatch()
        resolve(saved)
        // The sheet slides away first.
        setTimeout(() => app.unmount(), 1000)
      }
      const app = createApp(RecordEditor, { ...editing, onAnswer })
      providePage(page, app)
      app.mount(document.createElement('div'))
    })
  } catch (error) {
    tellFailure(error, '页面加载失败，请检查网络后重试')
  } finally {
    opening = false
  }
}

/** What is given on one day stands in a record each, where a form takes several names. */
const toNew = (record: DiaryRecord) =>
  (record.kind === 'insectrepellent' || record.kind === 'vaccinum'
    ? { ...record, names: [record.name] }
    : record) as NewRecord
const toChanged = (before: DiaryRecord, now: NewRecord) =>
  ({ ...before, ...now, ...('names' in now && { name: now.names[0] }) }) as DiaryRecord

/** Lets the user change a record of a pet's diary. */
export function changeRecord(petId: number, record: DiaryRecord) {
  const id = generateRequestId()
  const change = editsOf<DiaryRecord, unknown>(
    record,
    (fields, before) => editRecord(petId, before, { ...before, ...fields } as DiaryRecord, id),
    heldRecord,
  )
  const write = (now: NewRecord) => change(toChanged(record, now))
  function heldIn(error: unknown) {
    const held = heldRecord(error)
    return held && toNew((record = held))
  }
  return open({ name: JSON.stringify([petId, record]), record: toNew(record), isNew: false, write, heldIn })
}

/**
 * Lets the user write down a record for a pet. Whoever has more to do with it passes an `add` of their own, and a `name`
 * where another one may look the same.
 */
export function createRecord(
  petId: number,
  record: NewRecord,
  add = addRecord,
  name = JSON.stringify([petId, { ...record, time: undefined }]),
) {
  return open({ name, record, isNew: true, write: (now, id) => add([petId], now, id) })
}
