import { dropClick, follow } from './follow'

/** How long a finger or the mouse has to rest, and how far it may slip meanwhile. */
const LONG = 400
const SLIP = 10

/** Waits whether something is being held, from the `pointerdown` on. The tap with which such a press ends isn't one. */
export function whenHeld(down: PointerEvent, held: (down: PointerEvent) => void) {
  if (!down.isPrimary || down.button) return
  const timer = setTimeout(() => {
    letGo()
    follow(down, () => {}, dropClick)
    held(down)
  }, LONG)
  const letGo = follow(
    down,
    ({ clientX, clientY }) => Math.hypot(clientX - down.clientX, clientY - down.clientY) > SLIP && stop(),
    () => clearTimeout(timer),
  )
  const stop = () => {
    clearTimeout(timer)
    letGo()
  }
}
