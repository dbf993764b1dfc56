import { globalData } from '../requests/globalData'

/** An address from outside, if a browser may open it: never a script, a file or the app's own schemes. */
export function webAddress(address: unknown) {
  try {
    const url = new URL(String(address).trim())
    return /^https?:$/.test(url.protocol) ? url.href : undefined
  } catch {
    return undefined
  }
}

/** Where a file lies that the host names by its address, or by its path on the CDN. */
export const cdnAddress = (path: string) =>
  /^https?:\/\//.test(path) ? path : `${globalData.cdn_prefix}/${path.replace(/^\//, '')}`
