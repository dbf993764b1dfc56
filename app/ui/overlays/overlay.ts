import { computed, nextTick, onUnmounted, ref, shallowReactive, watch, type Ref } from 'vue'
import { takesFocusBack } from '../../platform/focus'
import { openOverlay, useInPage, useOnTop } from '../../platform/pages'

let opened = 0
/** The z-index among overlays of what is shown now: over all that opened before it. */
export const nextOrder = () => ++opened

/** What is open, lowest first. */
const stack = shallowReactive<object[]>([])

/**
 * What everything has in common that lies over a page, teleported to `#overlays`: it is seen only while its page is on
 * top, "back" and Escape close it first, it holds the keyboard's focus while it is open, and what opened last lies
 * highest (`order` is its z-index). What something else lies over is `covered`, and has to be inert: neither the keyboard
 * nor a screen reader gets there. `close` answers false to stay.
 */
export function useOverlay(
  open: Readonly<Ref<boolean>>,
  close: () => boolean | void,
  panel?: Ref<HTMLElement | null>,
  /** It stands inside of something else that is open, which therefore isn't covered by it. */
  inside = false,
) {
  const onTop = useOnTop()
  const inPage = useInPage()
  const order = ref(0)
  const me = {}
  const covered = computed(() => stack.includes(me) && stack.at(-1) !== me)
  let leave: (() => void) | undefined
  let focusedBefore: Element | null = null
  /** The page or panel with it, should it be gone. */
  let around: HTMLElement | null | undefined

  async function enter() {
    focusedBefore = document.activeElement
    around = focusedBefore?.closest<HTMLElement>('[tabindex="-1"]')
    const takeAway = openOverlay(close, !inPage)
    if (!inside) stack.push(me)
    leave = () => {
      takeAway()
      if (!inside) stack.splice(stack.indexOf(me), 1)
    }
    order.value = nextOrder()
    await nextTick()
    const field = panel?.value?.querySelector<HTMLElement>('[autofocus]')
    ;(field ?? panel?.value)?.focus({ preventScroll: true })
  }
  async function exit() {
    leave!()
    leave = undefined
    await nextTick()
    const target = takesFocusBack(focusedBefore) ? focusedBefore : around
    target?.focus({ preventScroll: true })
  }
  /** A page opens from here, and the user comes back to where they were. */
  let left: Element | null = null
  const remember = () => (left = panel?.value?.contains(document.activeElement) ? document.activeElement : null)
  async function comeBack() {
    await nextTick()
    if (!covered.value) (takesFocusBack(left) ? left : panel?.value)?.focus({ preventScroll: true })
  }
  // At once, while what was focused still is.
  watch(
    [open, onTop],
    () => {
      if (open.value && onTop.value && !leave) void enter()
      else if (!open.value && leave) void exit()
      else if (leave) void (onTop.value ? comeBack() : remember())
    },
    { immediate: true, flush: 'sync' },
  )
  onUnmounted(() => leave && void exit())

  return { onTop, order, covered }
}
