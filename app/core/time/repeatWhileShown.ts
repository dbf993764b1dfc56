import { effectScope, watch } from 'vue'
import { appShown } from '../../platform/lifecycle'
import { getMemoryManager } from './memoryManager'

/** Repeats a job while the app is in front; behind another app it rests. Answers how to end it. */
export function repeatWhileShown(job: () => void, ms: number, name?: string) {
  // It may begin in a page, and goes on without it.
  const scope = effectScope(true)
  scope.run(() =>
    watch(
      appShown,
      (shown, _, onChange) => {
        if (!shown) return
        const timer = setInterval(job, ms)
        onChange(() => clearInterval(timer))
      },
      { immediate: true, flush: 'sync' },
    ),
  )
  const end = () => scope.stop()
  getMemoryManager().registerTimer(end, name)
  return () => {
    getMemoryManager().clearTimer(end)
    end()
  }
}
