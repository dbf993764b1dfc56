import type { BasicKind, Slot } from '../../../api/diary'
import { debounce } from '../../core/time/debounce'
import { kinds } from '../kinds'
import { change } from '../recordApi'

type Done = (error: unknown, reply?: object) => void

/** Writes one record of this moment for the current pet. Of several calls in a row only the last is sent. */
export const uploadEatDrink = debounce(async (input_type: BasicKind, msg_json: Slot[], done: Done) => {
  const record = { input_type, msg_json, record_ts: String(Math.floor(Date.now() / 1000)) }
  const [answer] = await Promise.allSettled([change(kinds[input_type].add, record)])
  if (answer.status === 'fulfilled') done(undefined, answer.value)
  else done(answer.reason)
}, 200)
