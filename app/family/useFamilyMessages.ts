import { computed } from 'vue'
import { isFamilyMode } from '../core/session/session'
import type { ToastControls } from '../ui/overlays/toast'
import { familyApi } from './familyApi'
import { getFamilyMsgsCache, setFamilyMsgsCache } from './familyCaches'
import { splitFamilyMsgs } from './familyMessages'
import { useRemembered } from './useRemembered'

/** What was sent to the person who is signed in. On a visit to a family nobody reads it. */
export function useFamilyMessages(toast: Pick<ToastControls, 'showToast'>, failed: string) {
  const ask = async () => (await familyApi.getFamilyMsgs()).msg_list
  const { answer, ...state } = useRemembered(isFamilyMode() ? undefined : ask, {
    get: getFamilyMsgsCache,
    set: setFamilyMsgsCache,
    failed,
    toast,
  })
  return { messages: computed(() => answer.value && splitFamilyMsgs(answer.value)), ...state }
}
