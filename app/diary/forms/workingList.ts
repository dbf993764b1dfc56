import { shallowRef } from 'vue'
import { generateRequestId } from '../../core/requests/globalData'
import { writeEntries } from '../diaryWriter'
import type { BasicKind } from '../kinds'
import type { NewRecord } from '../record'
import type { EntryValues } from '../slots'
import type { Target } from './saving'

export interface Entry<K extends BasicKind> extends Readonly<EntryValues<K>> {
  /** The host knows an entry by it: one that is sent again, because an answer got lost, is not doubled. */
  id: string
  /** "YYYY-MM-DD" */
  day: string
  /** Keeps the entries of one minute apart, in the order in which they were added. */
  second: number
}

/** The entries that wait in a form until they are saved. An entry never changes; a new one takes its place. */
export function useWorkingList<K extends BasicKind>(kind: K, inTurn = false) {
  const entries = shallowRef<readonly Entry<K>[]>([])
  let added = 0

  /** One that was saved while it was changed comes back, and is changed on the host too when it is sent again. */
  function put(values: EntryValues<K> & Pick<Entry<K>, 'day'>, before?: Pick<Entry<K>, 'id' | 'second'>) {
    const known = before ?? { id: generateRequestId(), second: added++ % 60 }
    const entry: Entry<K> = { ...values, id: known.id, second: known.second }
    entries.value = entries.value.some(each => each.id === entry.id)
      ? entries.value.map(each => (each.id === entry.id ? entry : each))
      : [...entries.value, entry]
  }

  const moveTo = (day: string) => void (entries.value = entries.value.map(entry => ({ ...entry, day })))
  const remove = (entry: Entry<K>) => void (entries.value = entries.value.filter(each => each !== entry))

  /** What was saved leaves the list, unless it was changed meanwhile; what failed stays. */
  async function save({ petIds }: Pick<Target, 'petIds'>) {
    const sent = entries.value
    const written = sent.map(({ id, day, time, second, content, photos }) => {
      const at = new Date(`${day}T${time}:${String(second).padStart(2, '0')}`)
      return { id, petIds, record: { kind, ...content, time: String(at.getTime() / 1000), photos } as NewRecord }
    })
    const outcome = await writeEntries(written, inTurn ? 'untilFailure' : 'together')
    const saved = new Set(outcome.saved.map(({ id }) => id))
    entries.value = entries.value.filter(entry => !saved.has(entry.id) || !sent.includes(entry))
    return outcome
  }

  return { entries, put, moveTo, remove, save }
}
