/** An app that was loaded just now gets no better by loading it again. */
const JUST_NOW = 3000
const PATIENCE = 3000

/** The host's start page as it is now, if there is a host. */
const startPage = () =>
  Promise.race([
    fetch('/', { cache: 'no-store' }).then(
      answer => (answer.ok ? answer.text() : undefined),
      () => undefined,
    ),
    new Promise<undefined>(resolve => setTimeout(resolve, PATIENCE)),
  ])

/** Names files that this page doesn't know. */
function isOfAnotherVersion(page: string) {
  const here = document.documentElement.outerHTML
  return (page.match(/\/assets\/[\w.-]+/g) ?? []).some(name => !here.includes(name))
}

const somethingIsTyped = () =>
  [...document.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')].some(
    field => field.value !== field.defaultValue,
  )

let mending = Promise.resolve(false)
/** Whether the app is about to be loaded anew, because a part of it couldn't be fetched. */
export const isReloading = () => mending

/**
 * Parts of the app are fetched when they are first wanted. The host may have a new version by then, and that part no
 * more. Or a browser remembers that it couldn't get one, and doesn't ask again until the app is loaded anew; so that
 * happens at the second attempt.
 */
export function mendMissingParts() {
  let missed = false
  async function mend() {
    const again = missed
    missed = true
    const page = performance.now() > JUST_NOW ? await startPage() : undefined
    const reloads = page !== undefined && (again || (isOfAnotherVersion(page) && !somethingIsTyped()))
    if (reloads) location.reload()
    return reloads
  }
  addEventListener('vite:preloadError', () => (mending = mend()))
}
