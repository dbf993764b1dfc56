import { ref } from 'vue'
import { showNotice } from '../platform/notices'
import { failureText, type FailureTexts } from './failure'

export interface Action<Args extends unknown[]> {
  /** True once the job is done; false when it failed or was running already. */
  (...args: Args): Promise<boolean>
  /** For the button: reactive, also in templates. */
  readonly busy: boolean
}

export interface Telling extends FailureTexts {
  /** Where the user reads it; a toast above whatever page is open, if not said otherwise. */
  tell?: (text: string) => void
}

/** Makes a job run once at a time, however often it is tapped, and tells the user when it fails. */
export function useAction<Args extends unknown[]>(
  job: (...args: Args) => unknown,
  { tell = say, ...texts }: Telling = {},
): Action<Args> {
  const busy = ref(false)
  async function run(...args: Args) {
    if (busy.value) return false
    busy.value = true
    try {
      await job(...args)
      return true
    } catch (error) {
      const text = failureText(error, texts)
      if (text) tell(text)
      return false
    } finally {
      busy.value = false
    }
  }
  return Object.defineProperty(run, 'busy', { get: () => busy.value }) as Action<Args>
}

const say = (title: string) => showNotice({ title, icon: 'error', duration: 2000 })

/** Shows why something failed that nobody tapped for. */
export function tellFailure(error: unknown, failed?: string) {
  const text = failureText(error, { failed })
  if (text) say(text)
}
