import { watch } from 'vue'
import { failureText } from '../core/failure'
import { useAnswer } from '../core/lists/useAnswer'
import { onPageShow } from '../platform/pages'
import { toastOnTop, type ToastControls } from '../ui/overlays/toast'

interface Ways<Answer> {
  get(): Answer | null
  set(answer: Answer): unknown
  /** For a failure without words of its own, which is told by the page. */
  failed: string
  toast: Pick<ToastControls, 'showToast'>
}

/**
 * What the host says: at first what it said a moment ago. Others join, leave and invite meanwhile, so it is asked for again
 * each time the page or the phone is taken up. Without a question there is nothing.
 */
export function useRemembered<Answer>(
  ask: (() => Promise<Answer>) | undefined,
  { get, set, failed, toast }: Ways<Answer>,
) {
  const { answer, loading, failure, load } = useAnswer(
    () => ask,
    async ask => {
      const said = await ask()
      set(said)
      return said
    },
    { stored: () => get() ?? undefined },
  )
  let quietly = false
  onPageShow(async () => {
    if (loading.value) return
    quietly = answer.value !== undefined
    await load()
    quietly = false
  })
  watch(
    failure,
    error => {
      const text = error === undefined || quietly ? '' : failureText(error, { failed })
      // What is being read already has mostly the same reason.
      if (text && toastOnTop.value?.icon !== 'error') toast.showToast(text, 'error', 1500)
    },
    { flush: 'sync' },
  )
  return { answer, loading, failure, load }
}
