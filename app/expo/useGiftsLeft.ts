import { computed, onUnmounted, ref, watch } from 'vue'
import { usePage } from '../platform/pages'
import { connected } from '../platform/system'
import { getFinalGiftLeft } from './expoApi'

const FINAL_GIFT_POLL_NORMAL_MS = 30_000
const FINAL_GIFT_POLL_LOW_MS = 10_000
const FINAL_GIFT_LOW_THRESHOLD = 10
const FINAL_GIFT_FAIL_BACKOFF_THRESHOLD = 3
const FINAL_GIFT_POLL_BACKOFF_MS = 60_000

/** How many last gifts are left, asked again and again while the page shows: more often when few are, less without answers. */
export function useGiftsLeft() {
  const { shown } = usePage()
  const left = ref<number>()
  const failures = ref(0)
  const weak = computed(() => failures.value >= FINAL_GIFT_FAIL_BACKOFF_THRESHOLD)
  const pause = computed(() => {
    if (weak.value) return FINAL_GIFT_POLL_BACKOFF_MS
    return (left.value ?? Infinity) < FINAL_GIFT_LOW_THRESHOLD ? FINAL_GIFT_POLL_LOW_MS : FINAL_GIFT_POLL_NORMAL_MS
  })
  let asking: Promise<void> | undefined

  async function read() {
    try {
      const { left_count } = await getFinalGiftLeft()
      left.value = Number(left_count)
      failures.value = 0
    } catch (error) {
      failures.value++
      throw error
    } finally {
      asking = undefined
    }
  }
  /** Fails as its request does. */
  const refresh = () => (asking ??= read())

  // One question at a time: on a full network an answer takes longer than the pause.
  const ask = () => void (asking ?? refresh().catch(error => console.warn('[yachong-expo]', error)))
  watch(connected, back => {
    if (!back) return
    failures.value = 0
    ask()
  })
  let timer: ReturnType<typeof setInterval> | undefined
  watch(
    () => shown.value && connected.value && pause.value,
    every => {
      clearInterval(timer)
      if (every) timer = setInterval(ask, every)
    },
    { immediate: true },
  )
  onUnmounted(() => clearInterval(timer))
  ask()

  return { left, weak, refresh }
}
