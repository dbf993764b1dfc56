import { keepPage } from '../../core/start/pendingPage'
import type { LaunchOptions } from '../../platform/lifecycle'
import { pageUrl } from '../../platform/pages'

/** The link on a gift's card: its code will stand in the form. */
export function keepGift({ path, query }: LaunchOptions) {
  if (!path.startsWith('/qy/redeem')) return false
  keepPage(pageUrl('/pages/redeem-gifts/redeem-gifts', { redeem_code: query.code || query.redeem_code }))
  return true
}
