import { cdnAddress } from '../../core/files/webAddress'
import { displayUrl, fileAt } from '../../platform/files'

/** Of an item without a picture, or whose picture can't be had. */
export const NO_PICTURE = '/static/images/noImage.jpg'

/** The host writes an address, or a path where the option lists lie. A picture that was just taken is a file here. */
export function pictureUrl(picture = '') {
  return !picture || fileAt(picture) ? displayUrl(picture) : cdnAddress(picture)
}
