/**
 * Follows a pointer from where it went down, wherever it goes. A mouse may leave the element with its first move. Answers
 * how to let go of it early, without an `end`.
 */
export function follow(down: PointerEvent, move: (event: PointerEvent) => void, end: (event: PointerEvent) => void) {
  const listening = new AbortController()
  const hear = (type: 'pointermove' | 'pointerup' | 'pointercancel', listener: typeof move) =>
    addEventListener(type, event => event.pointerId === down.pointerId && listener(event), { signal: listening.signal })
  const stop = (event: PointerEvent) => {
    listening.abort()
    end(event)
  }
  hear('pointermove', move)
  hear('pointerup', stop)
  hear('pointercancel', stop)
  return () => listening.abort()
}

/** The click that a browser may make of the end of a drag or a long press isn't meant for what lies there by now. */
export function dropClick() {
  const stop = (event: Event) => {
    event.stopPropagation()
    event.preventDefault()
  }
  addEventListener('click', stop, { capture: true, once: true })
  setTimeout(() => removeEventListener('click', stop, true), 100)
}
