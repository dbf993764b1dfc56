/** What the browser's history has to follow. */
export interface Layers {
  /** Pages and overlays that "back" can take away, plus the first page. */
  readonly depth: number
  readonly address: { path: string; url: string } | undefined
  /** Takes the top one away, if it lets itself. */
  back(): boolean
}

interface State {
  depth: number
  /** With the arguments, which stay out of the address bar; a reload opens it again. */
  url: string
}

let layers: Layers
let depth = 1
let following = false
let arrived: (() => void) | undefined

const state = () => history.state as State | null

/** Listens for the browser's own "back". Answers the address to start with. */
export function startHistory(what: Layers) {
  layers = what
  depth = state()?.depth ?? 1
  addEventListener('popstate', () => {
    if (arrived) return arrived()
    const to = state()?.depth ?? 1
    for (let step = depth; step > to; step--) if (!layers.back()) break
    depth = to
    void followHistory()
  })
  return state()?.url ?? location.pathname + location.search
}

/**
 * Brings the browser's history in line with what is open: as many entries as there are layers. Going back takes the
 * browser a moment, during which more may change; so this goes on until both agree.
 */
export async function followHistory() {
  if (following) return
  following = true
  await Promise.resolve()
  while (layers.depth && depth !== layers.depth) {
    if (depth < layers.depth) history.pushState({ depth: ++depth }, '')
    else {
      const steps = layers.depth - depth
      depth = layers.depth
      await new Promise<void>(resolve => {
        arrived = resolve
        history.go(steps)
      })
      arrived = undefined
    }
  }
  const address = layers.address
  if (address) history.replaceState({ depth, url: address.url } satisfies State, '', address.path)
  following = false
}
