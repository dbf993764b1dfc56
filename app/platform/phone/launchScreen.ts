import { phone } from '.'
import { whenIdle } from '../whenIdle'

/** The picture in index.html that covers the app until there is something to show. */
const LONGEST = 8000

let timer: ReturnType<typeof setTimeout> | undefined
let stand: () => void

/** Done when the first screen has been drawn. Whatever isn't seen on it waits for this. */
export const launched = new Promise<void>(resolve => (stand = resolve))

/** It never stays longer than this, whatever happens behind it. */
export function startLaunchScreen() {
  timer = setTimeout(closeLaunchScreen, LONGEST)
}

/** Fades it out. A second call does nothing. */
export function closeLaunchScreen() {
  clearTimeout(timer)
  phone.closeLaunchScreen?.()
  const screen = document.getElementById('launch')
  if (!screen || screen.classList.contains('leaving')) return
  screen.classList.add('leaving')
  setTimeout(() => screen.remove(), 300)
  whenIdle(stand)
}
