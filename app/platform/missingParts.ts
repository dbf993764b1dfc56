/** An app that was loaded just now gets no better by loading it again. */
const JUST_NOW = 3000

const hostAnswers = () =>
  fetch('/', { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  )

/**
 * Parts of the app are fetched when they are first wanted. A browser may remember that it couldn't get one, and not ask
 * again until the app is loaded anew; so that happens at the second attempt, if there is a host to load it from.
 */
export function mendMissingParts() {
  let missed = false
  addEventListener('vite:preloadError', async () => {
    const again = missed
    missed = true
    if (again && performance.now() > JUST_NOW && (await hostAnswers())) location.reload()
  })
}
