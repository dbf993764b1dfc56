/**
 * A page that closes can't wait for its database, and what is on the way there gets lost. So it leaves that in the one
 * store that a browser fills at once, and the next page brings it home.
 */
const KEY = 'tabiro-unsaved'

/** Without a value, the key was removed. */
export type Change = [key: string, value?: unknown]

export function leaveBehind(changes: Change[]) {
  try {
    localStorage.setItem(KEY, JSON.stringify([...takeLeftBehind(), ...changes]))
  } catch (error) {
    console.warn('[storage] not saved:', error)
  }
}

export function takeLeftBehind(): Change[] {
  try {
    const text = localStorage.getItem(KEY)
    localStorage.removeItem(KEY)
    return text ? JSON.parse(text) : []
  } catch {
    return []
  }
}

/** Another tab has closed and left something. */
export const onLeftBehind = (then: () => void) =>
  addEventListener('storage', event => event.key === KEY && event.newValue && then())
