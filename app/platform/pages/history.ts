/** What the browser's history has to follow. */
export interface Layers {
  /** Pages and overlays that "back" can take away, plus the first page. */
  readonly depth: number
  readonly address: { path: string; url: string } | undefined
  /** Takes the top one away, if it lets itself. False: there is nothing left but to leave. */
  back(slid: boolean): boolean
  /** Opens the app's entry in place of the last page. False: it is open. */
  leadHome(): boolean
}

interface State {
  depth: number
  /** With the arguments, which stay out of the address bar; a reload opens it again. */
  url: string
}

/** A browser that had no entry to go to says nothing; after this long we stop waiting for it. */
const LONGEST_WAY = 3000

/** Tests run the pages without a browser. */
const browser = typeof history !== 'undefined'

let layers: Layers | undefined
let depth = 1
/**
 * Entries from before a reload that lie below the first page. Nobody notices when a phone reloads a tab, so "back" leads
 * home from there, and passes over the rest. Going there at once wouldn't do: a browser that was asked to reload while
 * something opened miscounts, and would leave the app.
 */
let below = 0
let following = false
let arrived: (() => void) | undefined
let start: string | undefined

const state = () => history.state as State | null
const currentDepth = () => state()?.depth ?? 1

/** The address to start with, arguments included. */
export const startAddress = () => (start ??= browser ? (state()?.url ?? location.pathname + location.search) : '/')

/** Listens for the browser's own "back" and "forward". */
export function startHistory(what: Layers) {
  startAddress()
  if (!browser) return
  layers = what
  depth = currentDepth()
  below = depth - 1
  addEventListener('popstate', event => {
    if (arrived) return arrived()
    const from = depth
    depth = currentDepth()
    for (let step = from; step > depth; step--) {
      const before = what.depth
      if (!what.back(event.hasUAVisualTransition)) {
        below = depth - 1
        if (!what.leadHome()) history.back()
        break
      }
      if (what.depth === before) break
    }
    void followHistory()
  })
}

/**
 * Brings the browser's history in line with what is open: as many entries as there are layers. Going back takes the
 * browser a moment, during which more may change; so this goes on until both agree. "Forward" is undone the same way.
 */
export async function followHistory() {
  const open = layers
  if (following || !open) return
  following = true
  await Promise.resolve()
  try {
    const wanted = () => below + open.depth
    while (open.depth && depth !== wanted()) {
      if (depth < wanted()) history.pushState({ depth: ++depth }, '')
      else depth = (await travel(wanted() - depth)) ? currentDepth() : wanted()
    }
    const address = open.address
    if (address) history.replaceState({ depth, url: address.url } satisfies State, '', address.path)
  } catch (error) {
    // Some browsers refuse too many changes in a short time.
    console.warn('[pages]', error)
  } finally {
    following = false
  }
}

/** False: the browser didn't move. */
function travel(steps: number) {
  return new Promise<boolean>(resolve => {
    const end = (moved: boolean) => {
      clearTimeout(timer)
      arrived = undefined
      resolve(moved)
    }
    const timer = setTimeout(end, LONGEST_WAY, false)
    arrived = () => end(true)
    history.go(steps)
  })
}
