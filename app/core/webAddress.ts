/** An address from outside, if a browser may open it: never a script, a file or the app's own schemes. */
export function webAddress(address: unknown) {
  try {
    const url = new URL(String(address).trim())
    return /^https?:$/.test(url.protocol) ? url.href : undefined
  } catch {
    return undefined
  }
}
