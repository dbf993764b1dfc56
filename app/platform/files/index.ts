/**
 * Picked, cropped and recorded files have a path of our own, `_file/12.jpg`: it shows what the file is, is never taken
 * for an address, and can be kept in a list like any text. The file itself lives as long as the app runs.
 */
const files = new Map<string, { file: Blob; url?: string }>()
/** Higher than in any run before: a path that was kept longer than that belongs to no other file. */
let last = Date.now()

const extensions: Record<string, string> = {
  'image/jpeg': 'jpg',
  'image/svg+xml': 'svg',
  'video/quicktime': 'mov',
  'audio/mpeg': 'mp3',
}

export function keepFile(file: Blob) {
  const kind = file.type.split(';')[0]!
  const path = `_file/${++last}.${extensions[kind] ?? (kind.split('/')[1] || 'bin')}`
  files.set(path, { file })
  return path
}

export const fileAt = (path: string) => files.get(path)?.file

/** The files whose paths stand in something that is kept longer than the app runs. */
export function filesNamedIn(content: unknown) {
  const text = JSON.stringify(content) ?? ''
  return [...files].filter(([path]) => text.includes(path)).map(([path, { file }]) => [path, file] as const)
}

/** What was kept of a file `asText` has its path again. */
export function bringBackFile(path: string, text: string) {
  const [, type, data] = /^data:([^;,]*)[^,]*,(.*)$/s.exec(text) ?? []
  if (data === undefined || files.has(path)) return
  files.set(path, { file: new Blob([Uint8Array.from(atob(data), each => each.charCodeAt(0))], { type }) })
}

/** Turns any path or address into one that an image or a video can show. */
export function displayUrl(path: string) {
  const entry = files.get(path)
  return entry ? (entry.url ??= URL.createObjectURL(entry.file)) : path
}

/** Frees a file that nothing shows any more. */
export function dropFile(path: string) {
  const url = files.get(path)?.url
  if (url) URL.revokeObjectURL(url)
  files.delete(path)
}

/** A picture as a text, for those few that have to outlive the app. */
export const asText = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error))
    reader.readAsDataURL(file)
  })
