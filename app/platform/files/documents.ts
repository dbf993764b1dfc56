import { displayUrl, fileAt } from '.'
import { phone } from '../phone'

/** Opens a document with whatever the device has for it: beside the app, or as a download where nothing may open there. */
export async function openDocument(path: string, name: string) {
  // A shell has no other window, and its own would be lost.
  if (phone.openDocument) return phone.openDocument(fileAt(path)!, name)
  const url = displayUrl(path)
  if (window.open(url, '_blank')) return
  const link = document.createElement('a')
  link.href = url
  link.download = name
  link.click()
}
