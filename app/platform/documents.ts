import { displayUrl } from './files'

/** Opens a document with whatever the device has for it: beside the app, or as a download where nothing may open there. */
export function openDocument(path: string, name: string) {
  const url = displayUrl(path)
  if (window.open(url, '_blank')) return
  const link = document.createElement('a')
  link.href = url
  link.download = name
  link.click()
}
