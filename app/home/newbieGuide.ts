import { computed, ref, watch } from 'vue'
import { apiPost } from '../core/requests/client'
import { credential, isFamilyMode, sameAccount } from '../core/session/session'
import { petStore } from '../pets/petStore'
import { events } from '../platform/events'
import { storage } from '../platform/storage'

declare module '../platform/storage' {
  interface StoredValues {
    'newbie_guide_v1_*': { done: boolean; step: number }
  }
}

/** The first tour of the app: from the first pet to what zor can do. */
export const NEWBIE_GUIDE_STEPS = {
  REGISTER: 1,
  MAILBOX: 2,
  DAILY_RECORD: 3,
  DOCTOR_CAT: 4,
  DOCTOR_MODE_TIP: 5,
  DOCTOR_FEATURE_INTRO: 6,
} as const
const { REGISTER, MAILBOX, DOCTOR_CAT, DOCTOR_FEATURE_INTRO } = NEWBIE_GUIDE_STEPS

const key = () => `newbie_guide_v1_${credential()}` as const
export const getNewbieGuideState = () => storage.get(key())
export const advanceNewbieGuideTo = (step: number) => storage.set(key(), { done: false, step })
const markNewbieGuideDone = () => storage.set(key(), { done: true, step: DOCTOR_FEATURE_INTRO })

/** Somebody did what a step asks for, or doesn't want to. */
export function passNewbieGuideStep(step: number) {
  const state = getNewbieGuideState()
  if (state?.done !== false || state.step !== step) return
  if (step === DOCTOR_FEATURE_INTRO) markNewbieGuideDone()
  else advanceNewbieGuideTo(step + 1)
}

/** "Back" takes the tour away until the app is opened again. */
const putAway = ref(false)
export const putNewbieGuideAway = () => void (putAway.value = true)
events.on('accountChanged', () => (putAway.value = false))

const petless = computed(() => !isFamilyMode() && petStore.known && !petStore.list.length)
/** To a family, for whose pets they may have come alone. Until the host has said who isn't, nobody is led. */
const invited = ref(true)
watch(
  petless,
  async () => {
    invited.value = true
    if (!petless.value) return
    const still = sameAccount()
    const answer = await apiPost('/account_sys/get_family_msgs', {}).catch(error => console.warn('[guide]', error))
    if (answer && still()) invited.value = answer.msg_list.some(({ msg_status }) => msg_status !== '已拒绝')
  },
  { immediate: true },
)

/**
 * The step that somebody needs now. It begins where there is no pet; whoever has had one all along never needs it, nor
 * does a family's guest.
 */
export const newbieGuideStep = computed(() => {
  if (putAway.value || isFamilyMode() || !petStore.known) return
  if (petless.value) return invited.value ? undefined : REGISTER
  const { done = true, step = 0 } = getNewbieGuideState() ?? {}
  if (done) return
  return step > DOCTOR_FEATURE_INTRO ? DOCTOR_CAT : Math.max(MAILBOX, step)
})
