import { keepPage } from '../../core/start/pendingPage'
import type { LaunchOptions } from '../../platform/lifecycle'

/** The link on a gift's card: its code will stand in the form. */
export function keepGift({ path, query }: LaunchOptions) {
  if (!path.startsWith('/qy/redeem')) return false
  const code = query.code || query.redeem_code
  const page = '/pages/redeem-gifts/redeem-gifts'
  keepPage(code ? `${page}?redeem_code=${encodeURIComponent(code)}` : page)
  return true
}
