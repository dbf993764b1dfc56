import { globalData } from './globalData'

/** The host that the published app talks to. */
export const OFFICIAL_API_HOST = normalizeApiHost(import.meta.env.VITE_API_HOST ?? '')
/** The log of the published app stays on. */
export const KEEP_CONSOLE_ON_OFFICIAL = true

/** Bodies are logged only while developing, and never their secrets. */
export const shouldLogVerbose = () => import.meta.env.MODE === 'development'

export const getHostHttp = () => globalData.host_http

/** Two ways of writing the same host compare equal. */
export function normalizeApiHost(host: string) {
  return host.trim().replace(/\/+$/, '').toLowerCase()
}

export const isOfficialHttpsHost = (host: string) =>
  OFFICIAL_API_HOST.startsWith('https://') && normalizeApiHost(host) === OFFICIAL_API_HOST

export const isAppProduction = (host?: string | null) => isOfficialHttpsHost(host || getHostHttp())

export function silenceConsole() {
  for (const name of Object.keys(console) as (keyof Console)[])
    if (typeof console[name] === 'function') Object.assign(console, { [name]: () => {} })
}

export function maybeSilenceConsoleForOfficialHost(host: string) {
  if (!KEEP_CONSOLE_ON_OFFICIAL && isOfficialHttpsHost(host)) silenceConsole()
}
