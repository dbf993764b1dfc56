import { ref } from 'vue'
import { isLoggedIn } from '../core/session/session'
import { onPageShow, onPageUnload } from '../platform/pages'
import { getNewbieGuideState } from './newbieGuide'

const SHOWN = 10_000
let said = false

/** What zor's button says once in a run of the app, to whoever doesn't need the first tour any more. */
export function useGuideBubble() {
  const shown = ref(false)
  const hide = () => void (shown.value = false)
  let timer: ReturnType<typeof setTimeout> | undefined

  onPageShow(() => {
    if (said || !isLoggedIn.value || getNewbieGuideState()?.done === false) return
    shown.value = said = true
    timer = setTimeout(hide, SHOWN)
  })
  onPageUnload(() => clearTimeout(timer))
  return { shown, hide }
}
