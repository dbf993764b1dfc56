const MP_CDN_STATIC_PREFIXES = ['appimages', 'assets', 'images', 'drcat', 'icons', 'sounds', 'mxzimages']

export const isMpCdnStaticPath = (path: string) =>
  MP_CDN_STATIC_PREFIXES.some(folder => path.startsWith(`/static/${folder}/`))

/** For a background picture in a style. */
export const resolveStaticUrlForCss = (value: string) => (value.includes('url(') ? value : `url('${value}')`)

/** The path of a picture that came with the app, found inside an address or a style; null when there is none. */
export function normalizeToStaticPath(value: unknown) {
  if (typeof value !== 'string') return null
  const [, inStyle] = /^\s*url\(\s*['"]?(.*?)['"]?\s*\)\s*$/i.exec(value) ?? []
  const [path] = /static\/[^?#]*/.exec(inStyle ?? value) ?? []
  return path ? `/${path}` : null
}
