import { watch } from 'vue'
import { appShown } from '../platform/lifecycle'

/** Repeats a job while the app is in front; behind another app it rests. Answers how to end it. */
export function repeatWhileShown(job: () => void, ms: number) {
  return watch(
    appShown,
    (shown, _, onChange) => {
      if (!shown) return
      const timer = setInterval(job, ms)
      onChange(() => clearInterval(timer))
    },
    { immediate: true, flush: 'sync' },
  )
}
