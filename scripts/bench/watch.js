// Runs in every page before its own scripts.

/**
 * When something can be seen: it is there, the launch picture gives way to it, and the browser has laid out the frame
 * with it. Whatever waits for the frame's end waits for pictures, too.
 */
globalThis.seen = selector =>
  new Promise(resolve => {
    const observer = new MutationObserver(look)
    observer.observe(document, { subtree: true, childList: true, attributeFilter: ['class', 'aria-label'] })
    look()

    function look() {
      if (!document.querySelector(selector) || document.querySelector('#launch:not(.leaving)')) return
      observer.disconnect()
      requestAnimationFrame(() => {
        document.body.getBoundingClientRect()
        resolve(performance.mark('seen').startTime)
      })
    }
  })

addEventListener('click', event => (globalThis.tappedAt = event.timeStamp), true)

/** Answers how to learn the times of all frames drawn since. */
globalThis.watchFrames = () => {
  const times = []
  let next = requestAnimationFrame(function note(time) {
    times.push(time)
    next = requestAnimationFrame(note)
  })
  globalThis.framesDrawn = () => {
    cancelAnimationFrame(next)
    return times
  }
}
