/*
 * Animates a value by requestAnimationFrame, at most one run at a time, until it is full or its
 * scope ends.
 */
import { onScopeDispose, ref } from 'vue'

/** Goes from 0 to 1 each time it is started, fast at first. */
export function useGrowth(ms = 600) {
  const grown = ref(1)
  let frame = 0
  onScopeDispose(() => cancelAnimationFrame(frame))

  function grow() {
    cancelAnimationFrame(frame)
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return
    const start = performance.now()
    const step = () => {
      const left = Math.max(0, 1 - (performance.now() - start) / ms)
      // Halfway, left is 0.5 and grown already 0.875.
      grown.value = 1 - left ** 3
      if (left) frame = requestAnimationFrame(step)
    }
    step()
  }
  return { grown, grow }
}
