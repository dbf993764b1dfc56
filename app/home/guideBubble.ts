import { ref, watch } from 'vue'
import { petStore } from '../pets/petStore'
import { onPageUnload, usePage } from '../platform/pages'
import { getNewbieGuideState } from './newbieGuide'

const SHOWN = 10_000
let said = false

/** What zor's button says once in a run of the app, to whoever doesn't need the first tour any more. */
export function useGuideBubble() {
  const shown = ref(false)
  const hide = () => void (shown.value = false)
  let timer: ReturnType<typeof setTimeout> | undefined

  const { shown: pageShown } = usePage()
  function offer() {
    if (said || !pageShown.value || !petStore.list.length || getNewbieGuideState()?.done === false) return
    shown.value = said = true
    timer = setTimeout(hide, SHOWN)
  }
  watch([pageShown, () => petStore.loaded], offer, { immediate: true })
  onPageUnload(() => clearTimeout(timer))
  return { shown, hide }
}
