import { shallowRef } from 'vue'
import { apiPost } from '../../core/requests/client'
import { generateRequestId } from '../../core/globalData'
import { dayWritten } from '../changes'
import { kinds, type BasicKind } from '../kinds'
import { toSlots, type EntryValues } from '../slots'
import { isUnanswered, sendInTurn, sendTogether, type Target } from './saving'

export interface Entry<K extends BasicKind> extends Readonly<EntryValues<K>> {
  /** The host knows an entry by it: one that is sent again, because an answer got lost, is not doubled. */
  id: string
  /** Keeps the entries of one minute apart, in the order in which they were added. */
  second: number
}

/** The entries that wait in a form until they are saved. An entry never changes; a new one takes its place. */
export function useWorkingList<K extends BasicKind>(kind: K, inTurn = false) {
  const entries = shallowRef<readonly Entry<K>[]>([])
  let added = 0
  /** Pets by day whose diaries may hold something that no answer has told of. */
  const touched = new Map<string, Set<number>>()

  /** One that was saved while it was changed comes back, and is changed on the host too when it is sent again. */
  function put(values: EntryValues<K>, before?: Entry<K>) {
    const known = before ?? { id: generateRequestId(), second: added++ % 60 }
    const entry: Entry<K> = { ...values, id: known.id, second: known.second }
    entries.value = entries.value.some(each => each.id === entry.id)
      ? entries.value.map(each => (each.id === entry.id ? entry : each))
      : [...entries.value, entry]
  }

  const remove = (entry: Entry<K>) => void (entries.value = entries.value.filter(each => each !== entry))

  function send({ id, time, second, content, photos }: Entry<K>, { petIds, day }: Target) {
    const at = new Date(`${day}T${time}:${String(second).padStart(2, '0')}`)
    const record = {
      input_type: kind,
      msg_json: toSlots(kind, content),
      record_ts: String(at.getTime() / 1000),
      entry_id: id,
      ...(photos.length && { pic_url_list: [...photos] }),
    }
    const { add, addForPets } = kinds[kind]
    return petIds.length > 1
      ? apiPost(addForPets, { petid_list: [...petIds], ...record }, { showNativeToast: false })
      : apiPost(add, { petid: petIds[0]!, ...record }, { showNativeToast: false })
  }

  /** What was saved leaves the list, unless it was changed meanwhile; what failed stays. */
  async function save(target: Target) {
    const outcome = await (inTurn ? sendInTurn : sendTogether)(entries.value, entry => send(entry, target))
    entries.value = entries.value.filter(entry => !outcome.saved.includes(entry))
    const unsure = outcome.failures.some(isUnanswered)
    if (!outcome.saved.length && !unsure) return outcome

    // Sent again for another day or pet, an entry leaves the first one. So both have changed.
    touched.set(target.day, new Set([...(touched.get(target.day) ?? []), ...target.petIds]))
    for (const [day, petIds] of touched) dayWritten(day, kind, [...petIds])
    if (!unsure) touched.clear()
    return outcome
  }

  return { entries, put, remove, save }
}
