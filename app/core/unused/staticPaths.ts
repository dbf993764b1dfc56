/** Where a build that can't carry the pictures itself would load them, and which ones. */
export const MP_CDN_ROOT = '/minipro_static'
export const MP_CDN_STATIC_PREFIXES = ['appimages', 'assets', 'images', 'drcat', 'icons', 'sounds', 'mxzimages'].map(
  folder => `/static/${folder}/`,
)

export const isMpCdnStaticPath = (path: string) => MP_CDN_STATIC_PREFIXES.some(prefix => path.startsWith(prefix))

/** The address of a picture, font or sound that came with the app. It lies where its path says. */
export const resolveStaticUrl = (path: string) => path

/** For a background picture in a style. */
export const resolveStaticUrlForCss = (value: string) => (value.includes('url(') ? value : `url('${value}')`)

/** The path of a picture that came with the app, found inside an address or a style; null when there is none. */
export function normalizeToStaticPath(value: unknown) {
  if (typeof value !== 'string') return null
  const text = /^\s*url\(\s*['"]?(.*?)['"]?\s*\)\s*$/i.exec(value)?.[1] ?? value.trim()
  const [path] = /(^|\/)static\/[^?#]*/.exec(text) ?? /static\/[^?#]*/.exec(text) ?? []
  return path ? path.replace(/^\/?/, '/') : null
}

export const resolveStaticPath = resolveStaticUrl

/** A copy of an option table, or whatever holds such paths, with all of them resolved. */
export function mapStaticUrls<T>(value: T): T
export function mapStaticUrls(value: unknown): unknown {
  if (typeof value === 'string') return value.includes('static/') ? resolveStaticUrl(value) : value
  if (Array.isArray(value)) return value.map(mapStaticUrls)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, each]) => [name, mapStaticUrls(each)]))
}
