import { onMounted, onUnmounted, ref, type Ref } from 'vue'
import { follow } from '../touch/follow'

/** How close to its end a list asks for more, in pixels. */
const NEAR = 120

/**
 * Says when a scrolled area comes near its end, also when new content turns out too short to scroll. It says so once
 * for each length of the content, so a failed load isn't repeated until the user scrolls again.
 */
export function useReachBottom(area: Ref<HTMLElement | null>, reached: () => void) {
  /** What it begins with is no news. It is measured with the first frame: asking earlier would lay out the page twice. */
  let saidAt = Infinity

  function look() {
    const { scrollHeight, scrollTop, clientHeight } = area.value!
    const length = area.value!.firstElementChild!.getBoundingClientRect().height
    if (saidAt === Infinity) saidAt = length
    else if (scrollHeight - scrollTop - clientHeight > NEAR) saidAt = 0
    else if (length > saidAt) {
      saidAt = length
      reached()
    }
  }
  const observer = new ResizeObserver(look)
  onMounted(() => {
    const content = area.value?.firstElementChild
    if (!content) return
    observer.observe(content)
    area.value!.addEventListener('scroll', look, { passive: true })
  })
  onUnmounted(() => observer.disconnect())
}

/** How far an area has to be pulled down for a refresh, in pixels. */
const FAR = 72

/**
 * Pulls an area down past its top, with a finger or the mouse. `pulled` is how far it stands off; `refresh` runs when
 * it is let go far enough, and holds it open until it is done.
 */
export function usePullDown(
  area: Ref<HTMLElement | null>,
  allowed: Ref<boolean>,
  refresh: () => Promise<unknown> | void,
) {
  const pulled = ref(0)
  const held = ref(false)
  const refreshing = ref(false)
  let startX = 0
  let startY = 0

  function start(x: number, y: number) {
    held.value = allowed.value && !refreshing.value && area.value!.scrollTop <= 0 && !isZoomed()
    ;[startX, startY] = [x, y]
  }
  function move(x: number, y: number, event: Event) {
    if (!held.value) return
    const distance = y - startY
    if (!pulled.value && (distance <= 0 || Math.abs(x - startX) > distance)) {
      held.value = distance === 0
      return
    }
    event.preventDefault()
    pulled.value = FAR * 2 * (1 - Math.exp(-Math.max(0, distance) / FAR / 3))
  }
  async function end() {
    if (!held.value) return
    held.value = false
    if (pulled.value >= FAR) {
      refreshing.value = true
      pulled.value = FAR
      await refresh()
      refreshing.value = false
    }
    pulled.value = 0
  }

  /** Then a finger moves what is seen of the page. */
  const isZoomed = () => (visualViewport?.scale ?? 1) > 1.01
  const touch = (event: TouchEvent) => [event.touches[0]!.clientX, event.touches[0]!.clientY] as const
  onMounted(() => {
    const element = area.value
    if (!element) return
    element.addEventListener('touchstart', event => (event.touches[1] ? void end() : start(...touch(event))), {
      passive: true,
    })
    element.addEventListener('touchmove', event => move(...touch(event), event), { passive: false })
    element.addEventListener('touchend', end)
    element.addEventListener('touchcancel', end)
    element.addEventListener('pointerdown', down => {
      if (down.pointerType !== 'mouse' || down.button) return
      start(down.clientX, down.clientY)
      follow(
        down,
        event => move(event.clientX, event.clientY, event),
        () => void end(),
      )
    })
  })
  return { pulled, held, refreshing }
}
