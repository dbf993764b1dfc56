import { shallowRef, watch } from 'vue'
import { useOnTop } from '../../platform/pages'
import type { Box } from './tips'

/** For so many milliseconds an element stands still before it counts as having arrived. */
const REST = 100

/** Its own size, wherever it stands: one that swells and shrinks keeps its box. */
function boxOf(element: HTMLElement | null): Box | undefined {
  if (!element?.offsetWidth || getComputedStyle(element).visibility === 'hidden') return
  const { left, top, width, height } = element.getBoundingClientRect()
  const { offsetWidth, offsetHeight } = element
  return {
    left: left + (width - offsetWidth) / 2,
    top: top + (height - offsetHeight) / 2,
    width: offsetWidth,
    height: offsetHeight,
  }
}

const isSame = (one?: Box, other?: Box) =>
  one === other ||
  (one && other && (['left', 'top', 'width', 'height'] as const).every(side => Math.abs(one[side] - other[side]) < 0.5))

/**
 * Where the element with that id stands in the window, from when it has come to rest there; nothing while it can't be
 * seen. Late pictures and letters, larger type or a turned phone move it, and the box goes with it.
 */
export function useBoxOf(id: () => string | undefined) {
  const box = shallowRef<Box>()
  const onTop = useOnTop()
  function follow(
    [target, seen]: [string | undefined, boolean],
    [before]: unknown[],
    onCleanup: (end: () => void) => void,
  ) {
    if (target !== before) box.value = undefined
    if (!target || !seen) return
    let last: Box | undefined
    let since = 0
    let frame = requestAnimationFrame(function look(now) {
      const next = boxOf(document.getElementById(target))
      if (!isSame(next, last)) [last, since] = [next, now]
      if (!isSame(next, box.value) && (box.value || now - since >= REST)) box.value = next
      frame = requestAnimationFrame(look)
    })
    onCleanup(() => cancelAnimationFrame(frame))
  }
  watch([id, onTop], follow, { immediate: true })
  return box
}
