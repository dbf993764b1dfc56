import { ref, watch } from 'vue'

/** For the rows of fold.css: one that comes or goes alone unfolds or folds up. Whole lists are simply there. */
export function useFold(count: () => number) {
  const one = ref(false)
  watch(count, (now, before) => (one.value = Math.abs(now - before) === 1), { flush: 'sync' })
  return one
}
