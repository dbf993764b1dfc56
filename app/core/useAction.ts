import { ref } from 'vue'
import { showToast } from '../platform/notices'
import { ApiError } from './requests/client'

export interface Action<Args extends unknown[]> {
  /** True once the job is done; false when it failed or was running already. */
  (...args: Args): Promise<boolean>
  /** For the button: reactive, also in templates. */
  readonly busy: boolean
}

/** Makes a job run once at a time, however often it is tapped, and tells the user when it fails. */
export function useAction<Args extends unknown[]>(job: (...args: Args) => unknown): Action<Args> {
  const busy = ref(false)
  async function run(...args: Args) {
    if (busy.value) return false
    busy.value = true
    try {
      await job(...args)
      return true
    } catch (error) {
      tellFailure(error)
      return false
    } finally {
      busy.value = false
    }
  }
  return Object.defineProperty(run, 'busy', { get: () => busy.value }) as Action<Args>
}

/** Shows why something failed, unless the user has read it already or nobody waits for it any more. */
export function tellFailure(error: unknown, fallback = '操作失败，请稍后重试') {
  if (error instanceof ApiError && (error.shown || error.kind === 'dropped')) return
  // A plain error says something to the user. Any other is a fault of the app's own.
  const meant = error instanceof ApiError || (error instanceof Error && error.constructor === Error)
  if (!meant) console.error(error)
  showToast({ title: (meant && error.message) || fallback, duration: 2000 })
}
