/** Without a setting, the app talks to the host that it came from. */
const host = import.meta.env.VITE_API_HOST ?? (typeof location === 'undefined' ? '' : location.origin)

/** Where the app's data lives. Neither address ends with a slash. */
export const globalData = {
  host_http: host,
  /** The maker's web host: policies, and links into the app. */
  site: import.meta.env.VITE_SITE ?? host,
  cdn_prefix: import.meta.env.VITE_CDN ?? `${host}/cdn`,
  requestIdCharPool: 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789',
}

/** Sixteen letters and digits, each as likely as any other. */
export function generateRequestId() {
  const { requestIdCharPool: pool } = globalData
  return Array.from({ length: 16 }, () => pool[Math.floor(Math.random() * pool.length)]).join('')
}
