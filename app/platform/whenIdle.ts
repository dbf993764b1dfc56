/** Does a job once the screen has nothing to draw, for whatever nobody waits for. */
export function whenIdle(job: () => void) {
  // Safari doesn't tell.
  if ('requestIdleCallback' in globalThis) requestIdleCallback(job, { timeout: 2000 })
  else setTimeout(job, 100)
}
