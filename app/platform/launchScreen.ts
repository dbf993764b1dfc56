/** The picture in index.html that covers the app until there is something to show. */
const LONGEST = 8000

let timer: ReturnType<typeof setTimeout> | undefined
let afterwards: (() => void) | undefined

/** It never stays longer than this, whatever happens behind it. `then` runs once the first screen stands. */
export function startLaunchScreen(then?: () => void) {
  afterwards = then
  timer = setTimeout(closeLaunchScreen, LONGEST)
}

/** Fades it out. A second call does nothing. */
export function closeLaunchScreen() {
  clearTimeout(timer)
  const screen = document.getElementById('launch')
  if (!screen || screen.classList.contains('leaving')) return
  screen.classList.add('leaving')
  setTimeout(() => {
    screen.remove()
    afterwards?.()
  }, 300)
}
