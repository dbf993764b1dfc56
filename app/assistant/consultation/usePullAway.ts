import { ref, type Ref } from 'vue'
import { dropClick, follow } from '../../ui/touch/follow'

/** So close to the left edge a pull begins, in pixels. */
const EDGE = 48
/** A quick one needs less than the part of the panel's width that a slow one needs. */
const QUICK = { distance: 80, time: 220 }
const FAR = 0.28

/** Pulls a panel away from its left edge, as it came. Let go too early, it springs back. */
export function usePullAway(panel: Ref<HTMLElement | null>, close: () => unknown) {
  const pulled = ref(0)
  const held = ref(false)

  function pull(down: PointerEvent) {
    const { left, width } = panel.value!.getBoundingClientRect()
    if (!down.isPrimary || down.button || down.clientX - left > EDGE) return
    const letGo = follow(
      down,
      event => {
        const [x, y] = [event.clientX - down.clientX, Math.abs(event.clientY - down.clientY)]
        if (!held.value && y > 6 && x <= 1.1 * y) return letGo()
        if (!held.value && x <= 6) return
        held.value = true
        pulled.value = Math.min(Math.max(0, x), 0.85 * width)
      },
      ({ type, timeStamp }) => {
        if (!held.value) return
        const quick = pulled.value >= QUICK.distance && timeStamp - down.timeStamp < QUICK.time
        held.value = false
        dropClick()
        if (type === 'pointerup' && (quick || pulled.value >= FAR * width)) close()
        else pulled.value = 0
      },
    )
  }
  return { pulled, held, pull }
}
