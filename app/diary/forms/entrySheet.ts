import { computed, reactive, ref, shallowRef } from 'vue'
import { getCurrentTime } from '../../core/values/dates'
import { usePhotos, type Photos } from '../fields/photos'
import type { BasicKind } from '../kinds'
import type { BasicContents } from '../record'
import type { EntryValues } from '../slots'
import type { Entry } from './workingList'

interface Draft<K extends BasicKind> {
  /** Each opening of the sheet is a new one. */
  opening: number
  /** Which entry is changed, if it isn't a new one. */
  before?: Entry<K>
  day: string
  values: Omit<EntryValues<K>, 'photos'>
  photos: Photos
}

/** What is kept of it while it is written. */
export type KeptDraft<K extends BasicKind> = EntryValues<K> & Pick<Draft<K>, 'before' | 'day'>

/** The entry that is being written in a form's sheet. */
export function useEntrySheet<K extends BasicKind>(blank: () => BasicContents[K]) {
  const draft = shallowRef<Draft<K>>()
  const open = ref(false)
  let openings = 0
  let untouched = ''

  function begin({ before, day, ...held }: KeptDraft<K>) {
    const { time, content, photos } = held
    const values = reactive({ time, content: { ...content } }) as Draft<K>['values']
    draft.value = { opening: ++openings, before, day, values, photos: usePhotos(photos) }
    open.value = true
  }

  /** Opens the sheet for an entry, or for a new one of a day. */
  function write(day: string, before?: Entry<K>) {
    const { time, content, photos } = before ?? { time: getCurrentTime(), content: blank(), photos: [] }
    begin({ before, day: before?.day ?? day, time, content, photos })
    untouched = JSON.stringify(valuesOf(draft.value!))
  }

  const valuesOf = ({ values, photos }: Draft<K>): EntryValues<K> => ({ ...values, photos: photos.list })
  /** Something was typed that isn't in the list yet. */
  const unsaved = computed((): KeptDraft<K> | undefined => {
    if (!open.value || !draft.value) return
    const now = JSON.stringify(valuesOf(draft.value))
    const { before, day } = draft.value
    return now === untouched ? undefined : { ...(JSON.parse(now) as EntryValues<K>), before, day }
  })

  return { draft, open, write, goOn: begin, unsaved }
}
