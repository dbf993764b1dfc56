import { computed, ref, shallowRef, watch } from 'vue'
import { appShown } from '../../platform/lifecycle'
import { getCurrentDate } from './dates'

/** What nobody chose follows the day: at midnight, and when the phone is taken up again, perhaps elsewhere. */

const minute = ref(Date.now())
const look = () => (minute.value = Date.now())
if (typeof document !== 'undefined') setInterval(look, 60_000)
watch(appShown, look, { flush: 'sync' })

/** "YYYY-MM-DD", where the phone is. */
export const today = computed(() => (void minute.value, getCurrentDate()))
/** The time, for whoever counts days otherwise: read in a template or a `computed`, it is read again every minute. */
export const currentTime = () => (void minute.value, Date.now())

/** For a form or a page, which sees for itself what the user has chosen by then. */
export const onNewDay = (follow: () => void) =>
  watch([today, appShown], () => appShown.value && follow(), { flush: 'sync' })

/** Stands for what `now` says until the user chooses something else. */
export function useStanding<Value>(now: () => Value) {
  const value = shallowRef(now())
  watch(
    () => JSON.stringify(now()),
    (_, before) => JSON.stringify(value.value) === before && (value.value = now()),
    { flush: 'sync' },
  )
  return value
}
